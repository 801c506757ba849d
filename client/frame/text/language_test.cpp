#include "client/frame/text/language.h"

#include "client/frame/text/countdown.h"
#include "client/net/sample_data.h"
#include "client/testing/client_stage.h"

using namespace client;
using enum game::LanguageType;

TEST_CASE("the device's language, its file and its keys") {
    const std::pair<const char*, game::LanguageType> devices[] = {
        {"zh", zhCN},  {"zh-CN", zhCN}, {"zh-TW", zhTW}, {"zh-Hant-HK", zhTW},
        {"fr-CA", fr}, {"fry", en},     {"de-DE", en},   {"", en}};
    for (const auto& [name, language] : devices) CHECK_MESSAGE(LanguageOf(name) == language, name);
    const auto names = [](auto language) {
        return S3FileName(language) + " " + ToPurifyLanguageKey(language) + " " + ToCrowdinLanguageKey(language);
    };
    CHECK(names(zhTW) == "zhTW.json zh zh-TW");
    CHECK(names(esES) == "esES.json eses es-ES");
    CHECK(names(hi) == "hi.json hi hi");
    CHECK(EnumToString::ToReadableString(game::AttributeType{3}) == "Entertainment");
    CHECK(EnumToString::ToReadableString(game::RarityType{-1}) == "None");
}

TEST_CASE_FIXTURE(ClientStage, "a countdown follows game time, rests while hidden, and ends once") {
    using namespace std::chrono_literals;
    const auto now = [] { return UseSampleData().UtcNow(); };
    engine::Object& object = Make("<Label><DateTimeCountdown/></Label>");
    auto& countdown = *object.Find<DateTimeCountdown>();
    const auto& label = *object.Find<engine::Label>();
    int ends = 0;
    countdown.countdownFinished.Connect([&] { ++ends; });

    countdown.SetDateTime(now() + 2h + 15min + 59s, false, " left", "Done");
    CHECK(label.Text() == "2h 15m left");
    countdown.SetText("Paused");
    Frames(30);
    CHECK(label.Text() == "Paused");

    object.SetActive(false);
    countdown.SetDateTime(now() - 2s, false, " left", "Done");
    Frames(30);
    CHECK(ends == 0);
    object.SetActive(true);
    Frames(60);
    CHECK(label.Text() == "Done");
    CHECK(ends == 1);
}
