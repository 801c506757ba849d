/*
 * Checks the file, record, language and picture helpers with a temporary folder, short inline
 * texts and a picture of the game. The language test makes its own LocalisationController instead
 * of taking the Instance, because a language once settled stays and would reach into other tests.
 */
#include "client/assets/data_handlers.h"

#include <doctest/doctest.h>

#include "base/testing/temp_folder.h"
#include "client/assets/asset_controller.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user_items.h"

using namespace client;
using game::LanguageType;

TEST_CASE("texts are saved in their folder and nowhere else") {
    const TempFolder folder;
    CHECK(DataHandler::SaveText(folder.path / "new", "a.txt", "first"));
    // The slash at the end leads to the same file, whose text is replaced and not added to.
    CHECK(DataHandler::SaveText(folder.path / "new/", "a.txt", "2"));
    CHECK(DataHandler::LoadText(folder.path / "new/a.txt") == "2");
    // Would land beside the folder "new", which is where the next check looks.
    CHECK_FALSE(DataHandler::SaveText(folder.path / "new", "../b.txt", "out"));
    CHECK_FALSE(DataHandler::LoadText(folder.path / "b.txt"));
}

TEST_CASE("a record is read from the first element of a name, and travels as a text") {
    // Holds an element that the record does not know, an escaped ampersand, and an empty item that
    // still counts: hence the size of 2.
    const char* xml = R"(<a><changes><updatedOwnedDivisionCount>3</updatedOwnedDivisionCount><unknown/>
        <impactedUserItems><item><userItemId>x &amp; y</userItemId></item><item/></impactedUserItems></changes></a>)";
    const auto read = XMLHandler::DeserializeXML<game::ImpactedUserData>(xml, "changes");
    CHECK(read->updatedOwnedDivisionCount == 3);
    REQUIRE(read->impactedUserItems.size() == 2);
    CHECK(read->impactedUserItems.Get()[0]->userItemId == "x & y");
    CHECK_FALSE(XMLHandler::DeserializeXML<game::ImpactedUserData>(xml, "Changes"));
    CHECK(*StringTypeConverter::Read<game::ImpactedUserData>(StringTypeConverter::Write(*read)) == *read);
}

TEST_CASE("the language is settled when it is first asked for, unless one is forced") {
    LocalisationController texts;
    texts.ServerLanguage = LanguageType::de;
    texts.LoadLocalisations(LanguageType::de, {{"Yes", "Ja"}, {"No", "Nein"}});
    texts.LoadLocalisations(LanguageType::fr, {{"Yes", "Oui"}});
    CHECK(texts.GetLocalizedText("Yes") == "Ja");
    texts.ServerLanguage = LanguageType::fr;
    CHECK(texts.GetLocalizedText("Yes") == "Ja");
    texts.ForcedLanguage = LanguageType::fr;
    CHECK(texts.GetLocalizedText("Yes") == "Oui");
    // The French table has no such text, so the key comes back and not the German "Nein".
    CHECK(texts.GetLocalizedText("No") == "No");
}

TEST_CASE("pictures are read once; extensions") {
    // Without this, two nulls would pass the comparison below.
    REQUIRE(SpriteController::GetSprite("cloud"));
    CHECK(SpriteController::GetSprite("cloud") == SpriteController::GetSprite("cloud"));
    // Leads back to the very same picture, and is refused all the same.
    CHECK_FALSE(SpriteController::GetSprite("../pictures/cloud"));
    CHECK(AssetFile{.Filename = "a.b.png"}.FileExtension() == ".png");
    CHECK(AssetFile{.Filename = "a"}.FileExtension().empty());
    CHECK(AssetController::GetContentType("image/png").empty());
}
