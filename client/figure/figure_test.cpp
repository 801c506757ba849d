#include <glm/gtx/intersect.hpp>

#include "client/figure/character_mini_panel.h"
#include "client/figure/character_shader_apply_helper.h"
#include "client/figure/cosmetic_character_controller.h"
#include "client/figure/looks.h"
#include "client/figure/npc_animation_controller.h"
#include "client/figure/poses.h"
#include "client/frame/rules.h"
#include "client/net/sample_data.h"
#include "client/testing/client_stage.h"
#include "design/designs.h"
#include "engine/busy.h"
#include "model/others/shared_user.h"

using namespace client;
using namespace engine;
using namespace game;

namespace {

struct FigureStage : ClientStage {
    DataController& data = UseSampleData();
    Object& studio = world.Root().AddChild("studio");
    Space& space = studio.Add<Space>();
    CosmeticCharacterController& person = CosmeticCharacterController::AddModel(studio, "person");
    Figure& figure = person.GetFigure();

    static const ZVCosmeticDesign& Design(const char* id) { return *Rules().GetDesigns().cosmetics.FindById(id); }
    void Dress(GenderType gender, const char* look = "{}") {
        person.InitCharacter(gender, base::FromJson<UserLookConfig>(look), true);
        Settle();
    }
    void Settle() {
        for (int frame = 0; frame < 10 && !person.IsDressed(); ++frame, Frames(1))
            while (Busy::IsAnybody()) std::this_thread::yield();
        REQUIRE(person.IsDressed());
    }
    auto Parts() const { return figure.levels.at(0).parts; }
    // The seconds between the beginnings of blinks.
    std::vector<double> PausesIn(double seconds) {
        std::vector<double> pauses;
        std::optional<double> last;
        for (double now = 0; now < seconds; now += kFrame) {
            const bool wasOpen = figure.face.blink == 0;
            Frames(1);
            if (!wasOpen || figure.face.blink == 0) continue;
            if (last) pauses.push_back(now - *last);
            last = now;
        }
        return pauses;
    }
};

// How many rays to the middle of the head meet skin at its back, between the ears.
int BaldSpots(const Figure::Level& level) {
    std::vector<std::array<const FigureMesh::Vertex*, 3>> triangles;
    for (const auto& part : level.parts)
        for (std::size_t i = 0; i < part->indices.size(); i += 3) {
            const auto corner = [&](std::size_t each) { return &part->vertices[part->indices[i + each]]; };
            const float top = std::max({corner(0)->position.y, corner(1)->position.y, corner(2)->position.y});
            if (top > models::kFace.y - .2f) triangles.push_back({corner(0), corner(1), corner(2)});
        }
    int spots = 0;
    for (float angle = 142; angle <= 218; angle += 3)
        for (float elevation = -20; elevation <= 40; elevation += 5) {
            const float turn = glm::radians(angle), rise = glm::radians(elevation);
            const Vec3 out(std::sin(turn) * std::cos(rise), std::sin(rise), std::cos(turn) * std::cos(rise));
            float nearest = 1;
            bool isBald = false;
            for (const auto& [a, b, c] : triangles) {
                glm::vec2 place;
                float distance = 0;
                if (!glm::intersectRayTriangle(models::kFace + out, -out, a->position, b->position, c->position, place,
                                               distance) ||
                    distance < 0 || distance >= nearest)
                    continue;
                nearest = distance;
                isBald = a->dye == Figure::kSkin;
            }
            spots += isBald;
        }
    return spots;
}

}  // namespace

TEST_CASE("colour texts") {
    const std::pair<const char*, std::optional<Vec3>> cases[] = {{"0.5,0.4,0.3,0.2", Vec3(.5f, .4f, .3f)},
                                                                 {" 1, 0 ,0.25", Vec3(1, 0, .25f)},
                                                                 {"9,-3,inf", Vec3(1, 0, 1)},
                                                                 {"zz", {}},
                                                                 {"1,1", {}},
                                                                 {"nan,0,0", {}},
                                                                 {",,", {}}};
    for (const auto& [text, colour] : cases) CHECK_MESSAGE((ColourOf(text) == colour), std::string(text));
}

TEST_CASE_FIXTURE(FigureStage, "defaults fill each empty field of a look, and no other") {
    UserLookConfig look;
    look.beardDesignId = "beardstyle_full";
    look.shoesDesignId = "shoes_red";
    CHECK(FillEmptyFields(data, GenderType::Unknown, look));
    CHECK(look.hairDesignId == "hair_short");
    CHECK(look.beardDesignId == "beardstyle_full");
    CHECK(look.shoesDesignId == "shoes_red");
    CHECK(look.lipColor.empty());
    CHECK_FALSE(FillEmptyFields(data, GenderType::Male, look));
}

TEST_CASE_FIXTURE(FigureStage, "no hair has a bald spot, however few corners it has") {
    Dress(GenderType::Male);
    for (const auto& hair : ZVCosmeticDesign::FindByType(Rules(), CosmeticType::HairStyle)) {
        person.ChangeCosmeticStyle(*hair);
        Frames(1);
        Settle();
        for (const Figure::Level& level : figure.levels)
            CHECK_MESSAGE(BaldSpots(level) == 0, hair->cosmeticDesignId.str(), " from ", level.from, " pixels");
    }
}

TEST_CASE_FIXTURE(FigureStage, "a foreign look is clamped, and what is unknown or of another kind gives the default") {
    Dress(GenderType::Unknown,
          R"({"hairDesignId":"shoes_boots","clothesDesignId":"nothing","pantsDesignId":"pants_cargo",
        "jawValue":1e9,"eyeSizeValue":-4,"skinColorRGBString":"zz","hairColorDesignId":"lipstick_red","lipColor":"lipstick_red"})");
    CHECK_FALSE(person.Cuts().isWoman);
    CHECK(std::tie(person.Cuts().hair, person.Cuts().top, person.Cuts().bottom) == std::tuple("short", "tee", "cargo"));
    CHECK(person.Cuts().shape.jaw == 1);
    CHECK(person.BlendShapeWeight(0) == 100);
    CHECK(person.BlendShapeWeight(1) == 0);
    CHECK(figure.colours[Figure::kSkin] == Vec3(.9254f, .9215f, .9215f));
    CHECK(figure.colours[Figure::kHair] == ColourOf(Design("haircolor_brown").defaultColor.str()));
    CHECK(figure.face.lips.a == 0);
}

TEST_CASE_FIXTURE(FigureStage,
                  "a new part replaces only itself, keeps the colour tried on, and the later choice wins") {
    int loads = 0;
    person.characterLoadComplete.Connect([&] { ++loads; });
    Dress(GenderType::Female);
    CHECK(loads == 1);
    const auto before = Parts();
    person.ChangeSubTypeCosmeticStyle(SubCosmeticType::HairColor, Design("haircolor_pink"));
    person.ChangeCosmeticStyle(Design("hair_long"));
    person.ChangeCosmeticStyle(Design("hair_braids"));
    CHECK(Parts() == before);
    Settle();
    CHECK(loads == 2);
    CHECK(person.Cuts().hair == "braids");
    CHECK(figure.colours[Figure::kHair] == ColourOf(Design("haircolor_pink").defaultColor.str()));
    for (int kind = 0; kind < models::Part::kKinds; ++kind)
        CHECK((Parts()[kind] != before[kind]) == (kind == models::Part::kHair));

    const auto broken = base::Clone(Design("hair_long"));
    broken->modelAssetDesignId = "lost";
    person.ChangeCosmeticStyle(*broken);
    Settle();
    CHECK(Parts() == before);
    CHECK(loads == 3);

    person.SwitchToGraduation();
    Settle();
    CHECK(Parts()[models::Part::kTop] != before[models::Part::kTop]);
    person.ResetCharacterFromGraduation();
    Settle();
    CHECK(Parts() == before);
}

TEST_CASE_FIXTURE(FigureStage, "cloth and eyes look as their assets say, and cloth that is lost is white") {
    Dress(GenderType::Female, R"({"clothesDesignId":"shirt_gold","eyesDesignId":"eyecolor_blue"})");
    CHECK(figure.colours[Figure::kTop] == Rgb(0xE8B923));
    CHECK(figure.face.roundPupil.r > figure.face.roundPupil.b);
    const auto bare = base::Clone(Design("shirt_gold"));
    bare->materialAssetDesignId = "lost";
    person.ChangeCosmeticStyle(*bare);
    Settle();
    CHECK(figure.colours[Figure::kTop] == Vec3(1));
}

TEST_CASE_FIXTURE(FigureStage, "others of an unknown gender are made up, and keep their body") {
    Dress(GenderType::Male);
    ZVSharedUserData other;
    other.userLookString = R"({"lipColor":"lipstick_red","beardDesignId":"beardstyle_full"})";
    for (const auto& [gender, hasLipstick] : {std::pair(GenderType::Unknown, true), {GenderType::Male, false}}) {
        other.genderType = gender;
        person.UpdateCharacterOutlook(other, true);
        Settle();
        CHECK((figure.face.lips.a > 0) == hasLipstick);
        CHECK(person.Cuts().beard.empty() == hasLipstick);
        CHECK_FALSE(person.Cuts().isWoman);
    }
}

TEST_CASE_FIXTURE(FigureStage, "each slider shows in the same frame, and 0.5 is the neutral face again") {
    person.StopBlinkingCoroutine();
    person.Animator().looksAround = false;
    Dress(GenderType::Male);
    Frames(30);
    const auto face = figure.face;
    const auto parts = Parts();
    for (int pair = 0; pair < 26; pair += 2) {
        person.CombineSingleBlendShape(1, pair, pair + 1);
        Frames(1);
        CHECK_MESSAGE((figure.face != face) != (Parts() != parts), pair);
        person.CombineSingleBlendShape(.5f, pair, pair + 1);
        Frames(1);
        CHECK((figure.face == face));
        CHECK(person.Cuts().shape == models::FaceShape());
        CHECK(Parts() == parts);
    }
}

TEST_CASE_FIXTURE(FigureStage, "no two cosmetics of a kind look alike, and few stay in memory when taken off") {
    std::set<std::tuple<CosmeticType, std::size_t, float>> shapes;
    std::vector<std::weak_ptr<const FigureMesh>> tried;
    Dress(GenderType::Male);
    for (const auto& design : Rules().GetDesigns().cosmetics.FindAll(
             [](const auto& each) { return each.cosmeticType != CosmeticType::Makeup; })) {
        person.WearLook(nullptr);
        person.ChangeCosmeticStyle(*design);
        Settle();
        const auto part = Parts()[static_cast<int>(design->cosmeticType)];
        tried.push_back(part);
        float sum = 0;
        for (const auto& vertex : part->vertices) sum += vertex.position.y + static_cast<float>(vertex.gloss);
        CHECK_MESSAGE(std::isfinite(sum), design->cosmeticDesignId.str());
        CHECK_MESSAGE(shapes.emplace(design->cosmeticType, part->indices.size(), sum).second,
                      design->cosmeticDesignId.str());
    }
    CHECK(std::ranges::count_if(tried, [](const auto& part) { return !part.expired(); }) < 20);
}

TEST_CASE_FIXTURE(FigureStage, "in every step and at rest one foot is on the ground, and none below it") {
    Dress(GenderType::Male);
    for (float phase = 0; phase < 1.1f; phase += .05f) {
        figure.pose = phase < 1 ? models::Walk(phase) : models::Idle(phase * 100);
        const auto rows = figure.BoneRows(Mat4(1));
        float lowest = 1;
        for (const auto& vertex : Parts()[models::Part::kShoes]->vertices)
            lowest = std::min(lowest, glm::dot(rows[vertex.bones[1] * 3 + 1], glm::vec4(vertex.position, 1)));
        CHECK_MESSAGE(std::abs(lowest) < .02f, phase);
    }
}

TEST_CASE_FIXTURE(FigureStage, "the long skirt of who sits lies on the seat and falls before it") {
    Dress(GenderType::Female, R"({"clothesDesignId":"shirt_night"})");
    figure.pose = models::Sit(0);
    const auto rows = figure.BoneRows(Mat4(1));
    float deepest = 0, lowest = 1;
    for (const auto& vertex : Parts()[models::Part::kTop]->vertices) {
        const auto along = [&](int axis) {
            const auto by = [&](int bone) {
                return glm::dot(rows[vertex.bones[bone] * 3 + axis], glm::vec4(vertex.position, 1));
            };
            return glm::mix(by(1), by(0), static_cast<float>(vertex.weight) / 255);
        };
        lowest = std::min(lowest, along(1));
        if (along(2) < .12f) deepest = std::max(deepest, models::kSeatHeight - along(1));
    }
    CHECK(deepest < .05f);
    CHECK(lowest < .15f);
}

TEST_CASE_FIXTURE(FigureStage, "a person blinks every 2 to 5 seconds, and finishes the last blink when stopped") {
    const auto pauses = PausesIn(40);
    REQUIRE(pauses.size() > 6);
    CHECK(std::ranges::min(pauses) > 1.9);
    CHECK(std::ranges::max(pauses) < 5.1);
    while (person.IsInBlinkingAni) Frames(1);
    while (!person.IsInBlinkingAni) Frames(1);
    person.StopBlinkingCoroutine();
    Frames(8);
    CHECK(figure.face.blink > .5f);
    CHECK(PausesIn(12).empty());
    CHECK(figure.face.blink == 0);
    CHECK_FALSE(person.IsInBlinkingAni);
}

TEST_CASE_FIXTURE(FigureStage, "a character speaks once at a time, and blinks and speaks again after it was hidden") {
    person.ShouldBlink = false;
    auto& npc = person.GetObject().Add<NPCAnimationController>();
    npc.ShowSpeakingAni(9);
    studio.SetActive(false);
    CHECK(person.Animator().speed == 0);
    studio.SetActive(true);
    CHECK_FALSE(person.Animator().GetBool("isSpeaking"));

    npc.ShowSpeakingAni(1);
    npc.ShowSpeakingAni(9);
    Frames(50);
    CHECK(figure.face.mouthOpen > 0);
    Frames(15);
    CHECK_FALSE(person.Animator().GetBool("isSpeaking"));
    std::set<long> pauses;
    for (const double pause : PausesIn(90)) pauses.insert(std::lround(pause));
    CHECK(pauses == std::set<long>{2, 3, 4});

    studio.AddChild("statue").Add<NPCAnimationController>().ShowSpeakingAni(1);
}

TEST_CASE_FIXTURE(FigureStage, "only the eyes of a character made of models gleam") {
    Object& pig = studio.AddChild("pig");
    const Model &eye = pig.AddChild("LeftEye").Add<Model>(std::make_shared<Shape>()),
                &ear = pig.AddChild("ear").Add<Model>(std::make_shared<Shape>());
    pig.Add<CharacterShaderApplyHelper>();
    Frames(1);
    CHECK(eye.shading == Shading::kGlossy);
    CHECK(ear.shading == Shading::kMatte);
}

TEST_CASE_FIXTURE(ClientStage, "two items make a row of three cells, at the block's quarters") {
    auto& row = *OpenSample("CharacterMiniPanel").Find<CharacterMiniPanelContainerController>();
    Frames(1);
    const auto cells = row.GetObject().FindInTree<ItemOnPanelCellController>();
    REQUIRE(cells.size() == 3);
    CHECK(Find("cubeTransform").scale == Vec3(36, 12, 1));
    CHECK(cells[0]->GetRect().LocalPosition().x == doctest::Approx(-RectOf("cubeTransform").Size().x * 9));
    CHECK_FALSE(cells[0]->userItem);
    const ItemOnPanelCellController* tapped = nullptr;
    row.CellClickedDelegate.Connect([&](ItemOnPanelCellController& cell) { tapped = &cell; });
    Tap(cells[2]->GetRect().WorldPosition());
    CHECK(tapped == cells[2]);
}
