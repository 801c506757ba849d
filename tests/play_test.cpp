/*
 * Plays the game through its options and scripts, and checks what it does when something is wrong.
 * Options and script texts must be refused before anything is played. The Form fixture lays
 * widgets of its own over a game without a server, to test how the finger finds and judges them.
 * The other tests let the game run a practice server, which is killed, damaged or put behind a bad
 * line. Failures arrive as exceptions, and CHECK_FAILS looks for the expected words in their text.
 */
#include <doctest/doctest.h>
#include <sys/wait.h>

#include <csignal>
#include <fstream>

#include "api/account/user_service.h"
#include "base/files.h"
#include "base/folders.h"
#include "base/testing/temp_folder.h"
#include "client/app/run.h"
#include "client/app/script/script.h"
#include "client/app/script/steady_line.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/api_controller.h"
#include "engine/ui/widgets.h"

using namespace client;

namespace {

// Gives "none" if nothing is thrown, which holds none of the words looked for, so an action that
// wrongly succeeds fails its check.
std::string FailureOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "none";
}

// The loop that runs once makes this a single statement, so it can follow a for without braces. On
// failure the whole message is shown, not just the words that were missed.
#define CHECK_FAILS(action, words)                                   \
    do {                                                             \
        const std::string failure = FailureOf([&] { action; });      \
        CHECK_MESSAGE(failure.find(words) != failure.npos, failure); \
    } while (false)

// A form of its own in front of the game, which has no server to talk to.
struct Form {
    ScriptedPlayer player{{.server = "http://127.0.0.1:1", .isFast = true}};

    Form() {
        Game& game = player.GetGame();
        player.Wait(3);  // whatever the game has to say about that lies behind the form
        // Both toggles are named "choice", and the text of one is part of the other's, so a name
        // or text alone can be ambiguous. "far" begins below the visible 100 of its list, and
        // "lid" lies over "hidden".
        game.templates.Define("Form", R"(<Column look="card" padding="20" gap="10">
            <Row name="first" height="44"><Toggle name="choice" width="150">Buy <b>now</b></Toggle></Row>
            <Row name="second" height="44"><Toggle name="choice" width="150">Buy</Toggle></Row>
            <Button name="off" interactable="false">Sell</Button>
            <TextInput name="field" height="44"/>
            <Slider name="slider" height="20"/>
            <Scroll name="list" height="100"><Column><Object height="150"/><Label name="far">Far down</Label></Column></Scroll>
            <Object height="44"><Label name="hidden">Secret</Label><Object name="lid" look="card"/></Object>
        </Column>)");
        form = game.templates.Create("Form", game.screen.Root());
        // The form was created between frames; one is played before a test touches it.
        player.Frame();
    }
    bool IsOn(const char* row) const { return form->FindByName(row)->FindInTree<engine::Toggle>().front()->IsOn(); }

    engine::Handle<engine::Object> form;
};

}  // namespace

TEST_CASE("A map is taken in before there is a window, which would keep Ctrl-C from ending that") {
    const TempFolder folder;
    // This holds for the whole process, so for the test cases that run later too.
    setenv("SDL_VIDEODRIVER", "dummy", 1);  // no display
    CHECK(Run({"--map", base::HomeFolder() / "tests/maps/seaby.osm", "--data", folder.path}) == 1);
    // The run has failed, yet the map's database is there: the map was taken in first.
    CHECK(std::filesystem::exists(folder.path / "map.db"));
}

TEST_CASE("Wrong options are refused with their reason") {
    // Each case goes wrong in one detail, such as a latitude above 90 or a semicolon for a comma.
    // The spaces around show_eula make sure that the message names the proper switch and does not
    // merely repeat the mistyped one.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--pictur"}, "unknown option --pictur"},
        {{"--script"}, "needs a value"},
        {{"--position", "91,0"}, "no place on earth"},
        {{"--position", "51;71"}, "no position"},
        {{"--speed", "0"}, "--speed cannot be 0"},
        {{"--after", "3s", "--picture", "a"}, "'3s' is no number"},
        {{"--server", "localhost"}, "needs an address"},
        {{"--fast"}, "needs --script"},
        {{"--switch", "show_eual=false"}, " show_eula "},
        {{"--switch", "show_eula=no"}, "is true or false"},
        {{"--player", "new", "--server", "https://a.b"}, "own practice server"},
    };
    for (const auto& wrong : cases) CHECK_FAILS(ReadOptions(wrong.first), wrong.second);
    // The slash at the end is dropped, and a value that begins with a minus is not mistaken for an
    // option.
    CHECK(ReadOptions({"--server", "https://a.b/", "--position", "-33.9,151.2"}).server == "https://a.b");
}

TEST_CASE("A script that means nothing is refused before it is played, with its line") {
    CHECK_FAILS(Script::FromText("wait 1\n\n# a comment\ntip okButton"),
                "script:4: tip okButton\n  there is no such step");
    CHECK_FAILS(Script::FromText("wait for the cows to come home"), "no such condition");
    CHECK_FAILS(Script::FromText("type \"open"), "quote is not closed");
    CHECK_FAILS(Script::FromText("include nowhere.play"), "cannot read nowhere.play");
}

TEST_CASE_FIXTURE(Form, "The finger finds widgets by name, text, place and number") {
    player.Do("tap \"Buy\"");  // the whole text wins over a part of one
    // The inner parentheses are needed, since doctest cannot take apart an expression with && in
    // it.
    CHECK((IsOn("second") && !IsOn("first")));
    // Numbers count from 1, so choice#2 is the second row's toggle, which this tap turns off
    // again. The other tap looks for the text only inside "first".
    player.Do("tap Form/choice#2 \n tap first/\"Buy now\"");
    CHECK((IsOn("first") && !IsOn("second")));
    // 100,80 lies on the first toggle, which is thereby turned off again. The # within quotes
    // starts no comment, and Backspace takes away just the 1. "Far down" counts as absent until
    // the list has been swiped.
    player.Do(R"(wait 0.4
                 tap 100,80
                 tap field
                 type "Mira #1"
                 press Backspace
                 check field shows "Mira #"
                 remember field as name
                 check Form contains $name
                 swipe slider right
                 check not "Far down"
                 swipe list by 0,-300
                 wait for far
                 check not off is enabled)");
    CHECK_FALSE(IsOn("first"));
    CHECK(form->FindByName("slider")->Find<engine::Slider>()->value == doctest::Approx(0.95));
}

TEST_CASE_FIXTURE(Form, "What cannot be done ends the script, with what is on the screen") {
    // The message lists the texts that can be seen; "Secret" is missing there because the lid
    // covers it.
    CHECK_FAILS(player.Do("check \"Secret\""), "shows: Buy now | Buy | Sell");
    CHECK(LookFor(player.GetGame().screen, "hidden").whyNot == "is covered by lid");
    CHECK_FAILS(player.Do("wait 0.1\nwait for nothing within 1"),
                "script:2: wait for nothing within 1\n  waited 1 s in vain");
    CHECK_FAILS(player.Do("type \"x\""), "no field takes text");
    CHECK_FAILS(player.Do("kill the server"), "not ours");
    // The exception is thrown only when the main queue runs the action, that is during the next
    // step, which then reports it.
    player.GetGame().world.mainQueue.Post([] { throw std::runtime_error("broken hook"); });
    CHECK_FAILS(player.Do("wait 1"), "reports a mistake: posted action: broken hook");
}

TEST_CASE("The game's own server comes back at its address, and does not share its folder") {
    const TempFolder folder;
    LocalServer server(folder.path, 1);
    const std::string url = server.Url();
    // The constructor alone refuses a folder in use. What is wrong with the data, as further down,
    // shows only when the address is asked for.
    CHECK_FAILS(LocalServer(folder.path, 1), "is open already");
    CHECK_FAILS(TakeInMap({.data = folder.path, .map = "none.osm"}), "is open already");  // it keeps its map
    server.Start();
    CHECK(server.Url() == url);

    // A death that the game has not caused. The server is this thread's only child.
    pid_t process = 0;
    std::ifstream("/proc/thread-self/children") >> process;
    // Without a child the number stays 0, and kill would then strike the test's own process group.
    REQUIRE(process > 0);
    kill(process, SIGKILL);
    siginfo_t death;
    // Waits for the death but, by WNOWAIT, leaves the dead process to be collected, so the
    // LocalServer can still find out for itself.
    waitid(P_PID, process, &death, WEXITED | WNOWAIT);
    server.Revive();
    CHECK_FAILS(LocalServer(folder.path, 1), "is open already");

    // Kill also gives up the folder: from here on a new LocalServer fails for its data and no
    // longer because the folder is open.
    server.Kill();
    std::filesystem::remove(folder.path / "practice.db-wal");
    // The write-ahead log is gone and the file has no SQLite header, so nothing of the old data
    // can be read.
    base::WriteFile(folder.path / "practice.db", std::string(4096, 'x'));
    CHECK_FAILS(LocalServer(folder.path, 1).Url(), "practice.db is damaged");
    std::filesystem::remove(folder.path / "practice.db");
    // A folder in place of the database gives another failure than damaged contents do.
    std::filesystem::create_directory(folder.path / "practice.db");
    CHECK_FAILS(LocalServer(folder.path, 1).Url(), "did not start");
}

TEST_CASE("With a seed the clocks move with the frames, and the restless finger finds mistakes and dead ends") {
    ScriptedPlayer player({.player = PlayerFile("landlord"), .isFast = true, .seed = 1});
    // cashText is awaited before "not ... shows 0", which would also be true while there is no
    // such text at all.
    player.Do(R"(arrive on the map
                 tap rentButton
                 tap collectAllButton
                 wait for waitingRent shows 0
                 tap closePortfolio
                 wait for cashText shows 0
                 leave the game for 600
                 restart the game
                 arrive on the map
                 wait for cashText
                 wait for not cashText shows 0 within 3)");
    Game& game = player.GetGame();
    game.templates.Define("Lid", R"(<Column look="card"><Button name="trap" height="200">Trap</Button></Column>)");
    engine::Object& trap = *game.templates.Create("Lid", game.screen.Root())->FindByName("trap");
    trap.Find<engine::Button>()->clicked.Connect([&] { game.world.logError("trapped"); });
    // The seed makes the moves the same in each run, so the trap is hit every time or never.
    CHECK_FAILS(player.Do("make 30 restless moves"), "reports a mistake: trapped");
    // With the trap spared nothing on the lid may be tapped, so it stays in front of the map for
    // good.
    CHECK_FAILS(player.Do("spare trap\nmake 3 restless moves"), "no way back to the map");
}

TEST_CASE("What a bad line makes up reaches the game, and the restless finger leaves a page that has only a button") {
    using enum SteadyLine::Fate::Loss;
    ScriptedPlayer player({.isFast = true, .seed = 1});
    player.Do("arrive on the map");
    for (const auto loss : {None, Refused, Request, Answer, ServerFails}) {
        // The fate delays each answer by half a second: after 0.4 seconds there must be none,
        // after 0.6 it must have come.
        player.Line()->fateOf = [loss](const auto&) { return SteadyLine::Fate{0.5, loss}; };
        std::optional<ApiState> state;
        APIController::Instance()->PrivateApiRoutine(
            api::preJwtLogin, {}, [&](const auto&, ApiState come) { state = come; }, [](const auto&) {});
        player.Wait(0.4);
        CHECK_FALSE(state);
        player.Wait(0.2);
        // Only a refusal counts as an error of the operation. A lost request, a lost answer and a
        // failing server all look alike to the game.
        CHECK(state == (loss == None ? ApiState::Success : loss == Refused ? ApiState::Error : ApiState::HttpError));
        player.Line()->fateOf = nullptr;
    }

    Game& game = player.GetGame();
    engine::Object& hud = MainSceneUIController::instance->GetObject();
    game.templates.Define("Page", R"(<Column look="card"><Button name="leave" height="200">Leave</Button></Column>)");
    engine::Object& page = *game.templates.Create("Page", hud);
    // Moves the page from the end of the hud's children to where the alert container stood.
    page.SetParent(hud, hud.FindByName("alertContainer")->IndexInParent());
    page.FindByName("leave")->Find<engine::Button>()->clicked.Connect([&] { page.SetActive(false); });
    // With 0 moves only the way back to the map is left to do, and that must press the page's one
    // button.
    player.Do("make 0 restless moves");
    CHECK_FALSE(page.IsActive());
}
