#pragma once

#include <future>

#include "client/figure/person.h"
#include "engine/signal.h"

namespace client {

// Keeps the Figure on its object in the wanted cuts. Parts that nobody has worn yet are built on workers; the old ones
// stay until all are there.
class Outfit : public engine::Component {
public:
    bool hasCoarseLevels = true;
    engine::Signal worn;  // the figure has all that was wanted

    void Wear(const models::Cuts& cuts);
    void Reshape(const models::FaceShape& shape);  // shows in this frame, unless other parts are on their way
    const models::Cuts& Wanted() const { return wanted_; }
    bool IsWaiting() const { return isWaiting_; }

    void OnLateUpdate(const engine::Frame&) override;

private:
    using Meshes = std::array<std::shared_ptr<const engine::FigureMesh>, 6>;  // the finest first
    using Piece = std::shared_ptr<const std::shared_future<Meshes>>;
    static Meshes MeshesOf(const models::Part& part, bool atOnce);
    static Piece PieceFor(const models::Part& part, bool atOnce);

    models::Cuts wanted_;
    std::array<Piece, models::Part::kKinds> pieces_;
    bool isWaiting_ = false, isReshaped_ = false;
};

}  // namespace client
