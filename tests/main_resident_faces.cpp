// Photographs the residents anew, and a man and a woman as players begin, after a change of their looks or of the
// figure's parts:  build/resident_faces
#include "base/files.h"
#include "base/folders.h"
#include "client/app/game.h"
#include "client/figure/cosmetic_character_controller.h"
#include "client/map/portraits/figure_photo.h"
#include "client/net/sample_data.h"
#include "engine/busy.h"
#include "engine/painter.h"
#include "engine/render/display.h"
#include "server/city/people.h"

using namespace engine;
using namespace client;

// Sets up a game without a window, puts one figure at a time into an empty studio and writes its
// face into the content folder, under the resident's id or as "man" and "woman". Existing pictures
// of the same name are replaced.
int main() {
    constexpr int kPixels = 144;
    constexpr glm::vec4 kBackgrounds[] = {
        {.78f, .9f, 1, 1}, {1, .88f, .72f, 1}, {.8f, .94f, .82f, 1}, {1, .83f, .84f, 1}, {.88f, .85f, .99f, 1}};
    const auto display = Display::InMemory();
    Game game{{}};
    Painter painter(game, 16, 16);
    UseSampleData();
    Object& studio = game.world.Root().AddChild("studio");
    studio.Add<Space>().hasShadows = false;
    const auto photograph = [&](const std::string& name, game::GenderType gender, const auto& look, int place) {
        auto& model = CosmeticCharacterController::AddModel(studio, name);
        model.InitCharacter(gender, look, true);
        // Dressing goes on across steps and in background work, so the loop waits for both and
        // sleeps to leave the other threads time.
        while (!model.IsDressed() || Busy::IsAnybody()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            game.Step(1e-3);
        }
        // Set after the last step, so that nothing moves the figure again and the eyes are open.
        model.GetFigure().pose = models::Idle(0, 0);
        model.GetFigure().face.blink = 0;
        // Place 7, for example, is odd and turns by -12, and takes the background with index 7 % 5
        // = 2.
        const FigureShot shot{models::kFace, .8f, place % 2 ? -12.f : 10.f, 2,
                              kBackgrounds[place % std::size(kBackgrounds)]};
        const auto face = PhotographFigure(model.GetFigure(), shot, kPixels, kPixels);
        base::WriteFile(base::ContentFolder() / "faces" / (name + ".png"), EncodePng(face->GetBitmap()));
        // Otherwise this figure would still stand in the studio for the next photograph.
        model.GetObject().Destroy();
    };
    for (const server::Resident& resident : server::AllResidents())
        photograph(resident.userId.str(), resident.genderType, resident.look, resident.place);
    // Newcomers get the default parts of the configuration, as a new user would, and share place
    // 0.
    for (const auto& [name, gender] : {std::pair("man", game::GenderType::Male), {"woman", game::GenderType::Female}}) {
        game::ZVUser newcomer;
        newcomer.genderType = gender;
        newcomer.GiveDefaultForMissiongParts(*DataController::Instance()->Config().userDefault);
        photograph(name, gender, newcomer.GetUserLookConfig(), 0);
    }
}
