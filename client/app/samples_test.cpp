#include "client/app/samples.h"

#include "client/testing/client_stage.h"

TEST_CASE("every sample opens, lives and closes without complaint") {
    const client::Samples samples;
    for (const auto& sample : samples.All()) {
        CAPTURE(sample.name);
        ClientStage stage;
        sample.show(stage.screen.Root(), {});
        stage.Frames(60);
        for (const auto& child : stage.screen.Root().Children()) child->Destroy();
        stage.Frames(2);
    }
}
