#include "client/figure/outfit.h"

#include "client/figure/body/sculpt.h"
#include "engine/workers.h"

namespace client {

using namespace engine;
using models::Detail, models::Part;

namespace {

// How far legs and skirts come forward when hips and knees are half bent, by the height.
const models::Curve kForward{{.3f, .2f}, {.4f, .16f}, {.52f, .04f}, {.62f, 0}};
Vec3 HalfSeated(Vec3 at) { return at + Vec3(0, 0, kForward(at.y)); }

}  // namespace

Outfit::Meshes Outfit::MeshesOf(const Part& part, bool atOnce) {
    constexpr float kUnseen = .0011f;  // metres
    const float unseenOnMap = part.kind == Part::kHair ? .003f : part.kind == Part::kHead ? .0006f : .0017f;
    const auto middle = MakePart(part, Detail::kMiddle), coarse = MakePart(part, Detail::kCoarse);
    auto fine = MakePart(part, Detail::kFine);
    if (part.kind == Part::kHead) {
        const auto onMap = atOnce ? fine : Simplified(*fine, unseenOnMap), inStreet = Thinned(*coarse, .5f);
        return {fine, onMap, middle, inStreet, inStreet, Thinned(*coarse, .35f)};
    }
    const auto bent = part.kind == Part::kHair || part.isBaby ? nullptr : HalfSeated;
    fine = Simplified(*fine, kUnseen, bent);
    const auto onMap = Simplified(*fine, unseenOnMap, bent);
    // Of people in the street only the hair still shows its form.
    if (part.kind == Part::kHair) return {fine, onMap, middle, Thinned(*middle, .4f), coarse, coarse};
    const auto inStreet = Simplified(*coarse, .005f), beyond = Simplified(*coarse, .01f);
    return {fine, onMap, middle, inStreet, beyond, Thinned(*coarse, .4f)};
}

// A head is kept while somebody has it, of clothes and hair also the last ones that nobody wears any more: each takes
// half a megabyte, with its copy on the graphics side.
Outfit::Piece Outfit::PieceFor(const Part& part, bool atOnce) {
    // Not the map's: a tap must not wait behind the city. At the program's end they are joined before the measures of
    // body/ go; the tables of cuts, which are made later, never go.
    static Workers workers(2);
    static std::vector<std::pair<Part, Piece>> known;  // the one that was asked for last at the end
    if (const auto found = std::ranges::find(known, part, &std::pair<Part, Piece>::first); found != known.end()) {
        std::rotate(found, found + 1, known.end());
        return known.back().second;
    }
    constexpr int kSpare = 12;
    int spare = 0;
    for (std::size_t i = known.size(); i-- > 0;)
        if (known[i].second.use_count() == 1 && (known[i].first.kind == Part::kHead || ++spare > kSpare))
            known.erase(known.begin() + static_cast<std::ptrdiff_t>(i));
    const auto task = std::make_shared<std::packaged_task<Meshes()>>([part, atOnce] { return MeshesOf(part, atOnce); });
    const Piece piece = std::make_shared<std::shared_future<Meshes>>(task->get_future());
    atOnce ? (*task)() : workers.Add([task] { (*task)(); });
    return known.emplace_back(part, piece).second;
}

void Outfit::Wear(const models::Cuts& cuts) {
    wanted_ = cuts;
    std::ranges::transform(PartsOf(wanted_), pieces_.begin(), [](const Part& part) { return PieceFor(part, false); });
    isWaiting_ = true;
    isReshaped_ = false;
}

void Outfit::Reshape(const models::FaceShape& shape) {
    if (std::exchange(wanted_.shape, shape) != shape && pieces_[Part::kHead]) isWaiting_ = isReshaped_ = true;
}

void Outfit::OnLateUpdate(const Frame&) {
    constexpr float kFrom[] = {450, 170, 105, 46, 27, 4};  // pixels to the metre, by the level
    constexpr std::size_t kInStreet = 3;  // from here on many are in sight, and a call costs as much as its corners
    if (!isWaiting_) return;
    if (std::exchange(isReshaped_, false)) pieces_[Part::kHead] = PieceFor(PartsOf(wanted_)[Part::kHead], true);
    for (const Piece& piece : pieces_)
        if (piece->wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    Figure& figure = *GetObject().Find<Figure>();
    figure.bones = BonesOf(wanted_);
    figure.levels.assign(hasCoarseLevels ? std::size(kFrom) : 1, {});
    for (std::size_t level = 0; level < figure.levels.size(); ++level) {
        figure.levels[level].from = hasCoarseLevels ? kFrom[level] : 0;
        auto& parts = figure.levels[level].parts;
        for (const Piece& piece : pieces_) parts.push_back(piece->get()[level]);
        if (level >= kInStreet) parts = {Joined(parts)};
    }
    isWaiting_ = false;
    worn.Raise();
}

}  // namespace client
