#include "client/app/samples.h"
#include "client/frame/widgets/live_view.h"
#include "client/map/trees/tree_shapes.h"

using namespace engine;

namespace client {

void AddTreeSamples(Samples& samples) {
    samples.Add("Scythe", [](Object& parent, const SampleTexts&) {
        parent.GetRect()->GetScreen().templates.Create("Scythe", parent);
    });
    samples.Add("Fruit trees", [](Object& parent, const SampleTexts&) {
        Object& view = parent.AddChild("view");
        Studio& studio = view.Add<LiveView>().GetStudio();
        float x = -7;
        for (const FruitTree& kind : FruitTrees()) {
            Object& tree = studio.subject->AddChild("tree");
            tree.position.x = x;
            tree.Add<Model>(kind.levels.front().shape);
            tree.AddChild("fruit").Add<Model>(kind.fruit.front().shape);
            x += 7;
        }
        studio.Frame({0, 4, 0}, 34, 0, 25);
    });
}

}  // namespace client
