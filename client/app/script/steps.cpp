#include "client/app/script/script.h"
#include "client/app/script/steady_line.h"

using engine::Vec2;

namespace client {

namespace {

using Player = ScriptedPlayer;

// "360,640" in a picture's pixels, which count from the top.
Vec2 ReadPixels(Player& player, const std::string& word) {
    const std::size_t comma = word.find(',');
    if (comma == word.npos) throw PlayFailure("'" + word + "' is not X,Y");
    const Vec2 pixels{float(ReadNumber(word.substr(0, comma))), -float(ReadNumber(word.substr(comma + 1)))};
    return pixels * (1 / player.GetGame().screen.Scale());
}

Vec2 PlaceOf(Player& player, const std::string& word) {
    if (!std::isdigit(static_cast<unsigned char>(word[0]))) return player.Aim(word);
    return Vec2{0, player.GetGame().screen.Size().y} + ReadPixels(player, word);
}

// From near one edge of the widget to near the other.
void SwipeAcross(Player& player, const std::string& widget, Vec2 direction) {
    const Vec2 middle = player.Aim(widget);
    const engine::Area area = LookFor(player.GetGame().screen, widget).object->GetRect()->ScreenArea();
    const Vec2 half = direction * Vec2{area.width, area.height} * 0.45f;
    player.Swipe(middle - half, middle + half);
}

}  // namespace

void AddFingerSteps(ScriptSteps& steps) {
    constexpr double kLongPress = 1.5;  // seconds
    steps.Add("tap PLACE", [](Player& player, const Words& words) { player.Tap(PlaceOf(player, words[0])); });
    steps.Add("long press PLACE",
              [](Player& player, const Words& words) { player.Hold(PlaceOf(player, words[0]), kLongPress); });
    steps.Add("swipe PLACE to PLACE", [](Player& player, const Words& words) {
        const Vec2 from = PlaceOf(player, words[0]);
        player.Swipe(from, PlaceOf(player, words[1]));
    });
    steps.Add("swipe PLACE by X,Y", [](Player& player, const Words& words) {
        const Vec2 from = PlaceOf(player, words[0]);
        player.Swipe(from, from + ReadPixels(player, words[1]));
    });
    const std::pair<std::string, Vec2> directions[] = {
        {"left", {-1, 0}}, {"right", {1, 0}}, {"up", {0, 1}}, {"down", {0, -1}}};
    for (const auto& way : directions)
        steps.Add("swipe WIDGET " + way.first,
                  [way](Player& player, const Words& words) { SwipeAcross(player, words[0], way.second); });
    steps.Add("wheel NOTCHES at PLACE", [](Player& player, const Words& words) {
        player.Wheel(PlaceOf(player, words[1]), float(words.Number(0)));
    });
    steps.Add("type TEXT", [](Player& player, const Words& words) { player.Type(words.Text(0)); });
    steps.Add("press KEY", [](Player& player, const Words& words) { player.Press(words.Text(0)); });
}

void AddEyeSteps(ScriptSteps& steps) {
    steps.Add("wait SECONDS", [](Player& player, const Words& words) { player.Wait(words.Number(0)); });
    steps.Add("picture FILE", [](Player& player, const Words& words) { player.SavePicture(words.Picture(0)); });
    steps.Add("remember WIDGET as NAME", [](Player& player, const Words& words) {
        player.WaitUntil("a text in " + words[0], [&] { return !player.TextOf(words[0]).empty(); });
        player.remembered[words[1]] = player.TextOf(words[0]);
    });

    steps.AddCondition("WIDGET", [](Player& player, const Words& words) { return player.Sees(words[0]); });
    steps.AddCondition("WIDGET shows TEXT", [](Player& player, const Words& words) {
        return player.Sees(words[0]) && player.TextOf(words[0]) == words.Text(1);
    });
    steps.AddCondition("WIDGET contains TEXT", [](Player& player, const Words& words) {
        return player.TextOf(words[0]).find(words.Text(1)) != std::string::npos;
    });
    steps.AddCondition("WIDGET is enabled", [](Player& player, const Words& words) {
        const engine::Object* object = LookFor(player.GetGame().screen, words[0]).object;
        return object && IsEnabled(*object);
    });
    steps.AddCondition("scene NAME", [](Player& player, const Words& words) {
        return player.GetGame().scenes.Current() == words.Text(0);
    });
}

void AddWorldSteps(ScriptSteps& steps) {
    steps.Add("stand at LAT,LNG", [](Player& player, const Words& words) {
        const Position position = ReadPosition(words[0]);
        player.GetGame().location.PutAt(position.latitude, position.longitude);
        player.Frame();
    });
    steps.Add("walk to LAT,LNG", [](Player& player, const Words& words) {
        constexpr double kPace = 1.4;  // metres a second
        const Position goal = ReadPosition(words[0]);
        player.GetGame().location.WalkTo(goal.latitude, goal.longitude, kPace);
        while (player.GetGame().location.IsMoving()) player.Frame();
    });
    steps.Add("leave the game for SECONDS", [](Player& player, const Words& words) { player.Absent(words.Number(0)); });
    steps.Add("resize the window to SIZE",
              [](Player& player, const Words& words) { player.ResizeWindow(ReadSize(words[0])); });
    steps.Add("restart the game", [](Player& player, const Words&) { player.RestartGame(); });
    steps.Add("kill the server", [](Player& player, const Words&) { player.KillServer(); });
    steps.Add("refuse the next OPERATION", [](Player& player, const Words& words) {
        if (!player.Line()) throw PlayFailure("a refusal needs --seed");
        player.Line()->fateOf = [operation = "/" + words[0], isDone = false](const web::Request& request) mutable {
            const bool isRefused = !isDone && request.url.substr(0, request.url.find('?')).ends_with(operation);
            isDone |= isRefused;
            return SteadyLine::Fate{0, isRefused ? SteadyLine::Fate::Loss::Refused : SteadyLine::Fate::Loss::None};
        };
    });
    steps.Add("restart the server", [](Player& player, const Words&) { player.RestartServer(); });
    steps.Add("restart the server HOURS hours later",
              [](Player& player, const Words& words) { player.RestartServer(words.Number(0) * 3600); });
    steps.Add("meet at NAME", [](Player& player, const Words& words) {
        if (!player.otherGame) throw PlayFailure("there is no other game");
        player.otherGame->Meet(player, words.Text(0));
    });
    steps.Add("allow the mistake TEXT", [](Player& player, const Words& words) { player.Allow(words.Text(0)); });
}

}  // namespace client
