#include "base/translate.h"
#include "engine/testing/stage.h"
#include "engine/ui/scrolling/scroll_view.h"
#include "engine/ui/text/enter_key.h"

using namespace engine;

TEST_CASE_FIXTURE(Stage, "text is selected by keys or the finger, and goes to the clipboard and back") {
    Make(R"(<TextInput name="field" width="200" height="44" limit="12"/>)");
    const auto& field = Get<TextInput>("field");
    Tap("field");
    Type("Мира Lee");
    for (const char* key : {"Shift+Left", "Shift+Left", "Shift+Left", "Ctrl+X", "Home", "Ctrl+V", "Delete"}) Press(key);
    CHECK(field.Text() == "Leeира ");
    CHECK(device.Clipboard() == "Lee");

    const Area area = RectOf("field").ScreenArea();
    Drag({area.x + 150, MiddleOf("field").y}, {-149, 0}, 4);
    CHECK(field.Selection() == field.Text());
    device.SetClipboard("two\r\nlines, and too long");
    Press("Ctrl+V");
    CHECK(field.Text() == "two lines, a");
    Press("Ctrl+A");
    Press("Backspace");
    CHECK(field.Text().empty());
}

TEST_CASE_FIXTURE(Stage, "a drag over a field that is not written in scrolls the form") {
    Make(
        R"(<Scroll height="200"><Column><TextInput name="field" height="150"/><Object height="900"/></Column></Scroll>)");
    const float before = RectOf("field").ScreenArea().y;
    Drag(MiddleOf("field"), {0, 60}, 6);
    CHECK(RectOf("field").ScreenArea().y < before - 40);
    CHECK_FALSE(screen.IsTyping());
}

TEST_CASE_FIXTURE(Stage, "texts of a template follow the language; those that code has set do not") {
    const char* xml = R"(<Row><Button name="fixed">Buy</Button><Label name="name">Buy</Label></Row>)";
    Object& first = Make(xml);
    Get<Label>("name").SetText("Buy");  // somebody's name, say
    const auto german = std::make_shared<base::TranslateFileData>();
    german->translates.Edit()["Buy"] = "Kaufen";
    base::SetTranslation(german);
    Frames(1);
    CHECK(Get<Button>("fixed").Text() == "Kaufen");
    CHECK(Get<Label>("name").Text() == "Buy");
    first.Destroy();
    Make(xml);
    CHECK(Get<Label>("name").Text() == "Kaufen");
    base::SetTranslation(nullptr);
}

TEST_CASE_FIXTURE(Stage, "Tab and Return go on to the next field of a form") {
    Make(R"(<Column width="200"><TextInput name="a"/><TextInput active="false"/><TextInput name="b"/></Column>)");
    Tap("a");
    for (const char* key : {"Tab", "Shift+Tab", "Return", "Tab"}) {
        Press(key);
        Type(std::string(key, 1));
    }
    CHECK(Get<TextInput>("a").Text() == "S");
    CHECK(Get<TextInput>("b").Text() == "TRT");
    Press("Return");
    CHECK_FALSE(screen.IsTyping());
}

TEST_CASE_FIXTURE(Stage, "Return hands a text over, and the next can be written if it has been taken") {
    Make(R"(<Column width="200"><TextInput name="a"><EnterKey/></TextInput><TextInput name="b"/></Column>)");
    auto& field = Get<TextInput>("a");
    std::string taken;
    Find("a").Find<EnterKey>()->pressed.Connect([&] {
        taken += field.Text() + ";";
        if (field.Text() != "kept") field.SetText("");
    });
    Tap("a");
    for (const char* text : {"one", "two", "kept"}) {
        Type(text);
        Press("Return");
    }
    CHECK(taken == "one;two;kept;");
    CHECK_FALSE(screen.IsTyping());
}
