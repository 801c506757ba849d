#include "client/frame/layout/layout_helpers.h"

#include "client/testing/client_stage.h"
#include "engine/ui/canvas/sprite.h"

using namespace engine;
using namespace client;

TEST_CASE_FIXTURE(ClientStage, "padding and cells follow a reference") {
    Make(R"(<Object width="375" height="200">
                <Column name="share"><PercentagePadding padding="10 0 5 0"/></Column>
                <Column name="extra" padding="3 3 3 3">
                    <ReferencePadding extraPadding="2 0 0 0" modifier="0.1" applyPaddingLeft="true"/>
                </Column>
                <Object name="inset" left="0" right="0" top="0" bottom="0">
                    <ReferenceInset modifier="0.1" applyPaddingTop="true"/>
                </Object>
                <Grid name="wide" cellSize="10 20"><GridCellResizer resizeGridCellWidth="true" padding="5 0 0"/></Grid>
                <Grid name="centred" cellSize="100 20" gap="10"><GridLayoutAligner maxColumnCount="5"/></Grid>
                <Grid name="tight" cellSize="400 20"><GridLayoutAligner/></Grid>
            </Object>)");
    const auto padding = [this](const std::string& name) { return RectOf(name).GetLayout().padding; };
    CHECK(padding("share") == Padding{37, 0, 10, 0});
    CHECK(padding("extra") == Padding{39, 3, 3, 3});
    CHECK(RectOf("inset").UpperRightOffset() == Vec2{0, -20});
    CHECK(RectOf("wide").GetLayout().cellSize == Vec2{365, 20});
    CHECK(padding("centred").left == 27);  // three columns and two gaps
    CHECK(padding("tight").left == -12);
}

TEST_CASE_FIXTURE(ClientStage, "sizes follow a reference, the screen or the children") {
    Make(R"(<Object width="300" height="100">
                <Object name="limited" width="10" height="10">
                    <SizeToReferenceRect resizeWidth="true" sizeLimit="200 0 0"/>
                </Object>
                <Object name="half" width="10" height="10"><ResizeToScreen resizeWidth="true" widthMultiplier="0.5"/></Object>
                <Object name="around" width="10" height="10">
                    <DynamicHeight/>
                    <Object width="5" height="40" top="0"/><Object width="5" height="20" top="60"/>
                    <Object width="5" height="90" top="60" active="false"/>
                </Object>
                <Grid name="cells"><GridLayoutCellSizeController xValue="50" baseCoordinate="x" ratio="2"/></Grid>
            </Object>)");
    Frames(2);
    CHECK(RectOf("limited").Size() == Vec2{200, 10});
    CHECK(RectOf("half").Size().x == 180);
    CHECK(RectOf("around").Size().y == doctest::Approx(84));
    CHECK(RectOf("cells").GetLayout().cellSize == Vec2{150, 300});
}

TEST_CASE_FIXTURE(ClientStage, "a size follows another one at all times, and a position only when that changes") {
    Make(R"(<Object width="300" height="100">
                <Object name="track" width="5" height="10"><Object name="slider"/>
                    <SizeToAnchoredPosition referenceRect="slider" resizeWidth="true"/></Object>
                <Object name="twin" width="5" height="10"><Object name="other" width="40" height="30"/>
                    <SizeToObject referenceRect="other" resizeHeight="true"/></Object>
            </Object>)");
    RectOf("slider").SetAnchoredPosition({80, 0});
    Frames(2);
    CHECK(RectOf("track").SizeOffset() == Vec2{80, 10});
    CHECK(RectOf("twin").SizeOffset() == Vec2{5, 30});
    for (const char* name : {"track", "twin"}) RectOf(name).SetSizeOffset({7, 7});
    Frames(2);
    CHECK(RectOf("track").SizeOffset() == Vec2{7, 7});
    CHECK(RectOf("twin").SizeOffset() == Vec2{7, 30});
}

TEST_CASE("the interface's scale by the screen's height") {
    const CanvasResolutionSetting setting;
    for (const auto [height, scale] :
         {std::pair{200.f, 1.f}, {320, 1}, {330, 1}, {480, 1.5f}, {720, 1.5f}, {1080, 2}, {1920, 4}})
        CHECK(setting.ScaleFor(height) == scale);
}

TEST_CASE_FIXTURE(ClientStage, "a head reaches into the notch while its content stays below") {
    screen.safeArea = {0, 0, 720, 1180};  // a notch of 50 points
    Make(R"(<SafeArea><Column name="head" top="0" left="0" right="0" height="100">
                <InvertedSafeArea InverseTop="true"/><SafeAreaPadding extraPadding="8 8 4 4"/>
            </Column></SafeArea>)");
    Frames(2);
    CHECK(RectOf("head").GetLayout().padding == Padding{8, 8, 54, 4});
    CHECK(RectOf("head").ScreenArea().y < 50);
}

TEST_CASE_FIXTURE(ClientStage, "a picture can be shown at its own size") {
    auto& image = *Make(R"(<Image width="100" height="100"/>)").Find<Image>();
    const auto sprite = Sprite::Make({40, 20, std::vector<std::uint8_t>(40 * 20 * 4)});
    for (const bool isOwn : {false, true}) {
        SetSprite(image, sprite, isOwn);
        Frames(1);
        CHECK(image.GetRect().Size() == (isOwn ? Vec2{40, 20} * (1 / screen.Scale()) : Vec2{100, 100}));
    }
}

TEST_CASE_FIXTURE(ClientStage, "a listener hears of new sizes as long as it exists") {
    Object& watched = Make(R"(<Object width="100" height="20"/>)");
    Object& listener = screen.Root().AddChild("listener");
    int heard = 0;
    RectListener::Add(watched, listener, [&] { ++heard; });
    RectListener::Add(watched, watched, [&] { heard += 10; });
    watched.GetRect()->SetWidth(50);
    Frames(1);
    CHECK(heard == 11);
    listener.Destroy();
    watched.GetRect()->SetWidth(60);
    Frames(1);
    CHECK(heard == 21);
    CHECK(watched.tag == "DoNotDestroy");
}
