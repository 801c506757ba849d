#include "client/app/samples.h"
#include "client/map/drops/drop_pictures.h"
#include "client/net/data_controller.h"
#include "client/net/sample_data.h"
#include "design/designs.h"

namespace client {

void AddDropSamples(Samples& samples) {
    samples.Add("DropPicture", [](engine::Object& parent, const SampleTexts&) {
        const game::Designs& designs = UseSampleData().GetDesigns();
        engine::Object& layer = parent.AddChild("pictures");
        float height = 480;
        for (const char* icon : {"item_cash", "item_silverspoon", "item_sofa", "spirit_haggleowl"}) {
            for (const auto& [x, zoom] : {std::pair(120.f, 1.f), {240.f, .7f}})
                DropPicture::Make(layer, designs.assets.FindById(icon)).Advance({x, height}, zoom, true, 1);
            height -= 90;
        }
    });
}

}  // namespace client
