#include "client/map/city/ground_component.h"

namespace client {

using namespace engine;

GroundMesh GroundComponent::BuildGround() const {
    GroundMesh mesh;
    const auto count = static_cast<std::uint32_t>(segments);
    for (std::uint32_t i = 0; i <= count; ++i)
        for (std::uint32_t j = 0; j <= count; ++j)
            mesh.vertices.push_back({{width / static_cast<float>(count) * static_cast<float>(j) - width / 2,
                                      depth / static_cast<float>(count) * static_cast<float>(i) - depth / 2},
                                     groundMaterial,
                                     0});
    for (std::uint32_t row = 0; row < count; ++row)
        for (std::uint32_t column = 0; column < count; ++column) {
            const std::uint32_t c = row * (count + 1) + column;
            for (const std::uint32_t i : {c, c + count + 1, c + 1, c + 1, c + count + 1, c + count + 2})
                mesh.indices[0].push_back(i);
        }
    mesh.radius = glm::length(glm::vec2(width, depth)) / 2;
    return mesh;
}

glm::vec2 GroundComponent::Place() const {
    const Vec3 at = WorldPosition(GetObject()) - Space::Of(GetObject()).shift;
    return {at.x, at.z};
}

void GroundComponent::Lay() {
    laidAt_ = Place();
    GroundMesh mesh = BuildGround();
    for (GroundMesh::Vertex& vertex : mesh.vertices) vertex.position += laidAt_;
    mesh.middle = laidAt_;
    if (plane_) plane_->Destroy();
    plane_ = GetObject().AddChild("Plane");
    plane_->Add<Ground>(std::make_shared<const GroundMesh>(std::move(mesh)));
}

// One cannot see that grass moves along, only that it ends.
void GroundComponent::OnUpdate(const Frame&) {
    if (glm::distance(Place(), laidAt_) > width / 10) Lay();
}

}  // namespace client
