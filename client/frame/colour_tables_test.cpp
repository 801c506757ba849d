#include "client/frame/colour_tables.h"

#include "client/testing/client_stage.h"

using namespace engine;
using namespace client;
using game::RarityType;

TEST_CASE("colours out of designs") {
    CHECK(ZVColor::ColorConvertFromString(" 0.5, 0.25 ,1, 0") == Colour{0x8040FFFF});
    CHECK(ZVColor::ColorConvertFromString("red") == Colour{0xFFFFFFFF});
    const std::pair<const char*, std::uint32_t> html[] = {
        {"#f80", 0xFF8800FF}, {"#74BFF2", 0x74BFF2FF}, {"#74BFF280", 0x74BFF280}, {"#74BFFG", 0}, {"#", 0},
        {"74BFF2", 0}};
    for (const auto& [text, rgba] : html) CHECK_MESSAGE(ZVColor::ColorFromHexString(text).rgba == rgba, text);
    CHECK(ZVColor::GetColor(ZVColor::ZVColors::Default) == Colour{0xFFFFFFFF});
}

TEST_CASE_FIXTURE(ClientStage, "an item is painted in the colours of its rarity") {
    Make(R"(<Object width="50" height="50">
                <RarityUIController>
                    <Graphic of="name" colorType="MainColor"/>
                    <Graphic of="glow" colorType="InnerStroke" colorAlpha="0.3"/>
                    <Gradient of="back" color1Type="BackgroundColor1" color2Type="BackgroundColor2"/>
                    <Outline of="back" colorType="PanelOutline"/>
                </RarityUIController>
                <ZVColorSetter graphic="name" selectedColor="Buy"/>
                <ColourBox name="back" radius="5"/><Image name="glow"/><Image name="name"/>
            </Object>)");
    auto& item = *screen.Root().FindInTree<RarityUIController>().front();
    const auto& back = Get<ColourBox>("back");
    CHECK(Get<Image>("name").GetColour() == ZVColor::BuyColor);

    item.SetRarityColor(RarityType::Hero);
    CHECK(back.top == Colour{0xFBBABDFF});
    CHECK(back.bottom == Colour{0xFEDA9FFF});
    CHECK(back.line == Colour{0xFBB7B1FF});
    item.SetRarityColor(RarityType::Legendary);  // has none: all stays
    CHECK(back.top == Colour{0xFBBABDFF});

    item.SetRarityColor(RarityType::Epic);
    CHECK(Get<Image>("glow").GetColour() == Colour{0xFDB1FA4D});
    item.SetRarityColor(RarityType::Elite);
    CHECK(Get<Image>("glow").GetColour() == Colour{0});
    CHECK(Get<Image>("name").GetColour() == Colour{0x98C957FF});
    item.SetRarityColor(RarityType::None);
    CHECK(Get<Image>("name").GetColour() == Colour{0xA6A6A6FF});
}
