// Pictures, texts and records from files that the game brings along or has stored.
#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>

#include "base/json.h"
#include "engine/ui/canvas/sprite.h"
#include "engine/xml_record.h"
#include "model/enums.h"

namespace client {

// The pixels of content/pictures/<path>.png, for code that needs them; widgets take such a picture by its name.
class SpriteController {
public:
    static std::shared_ptr<const engine::Sprite> GetSprite(const std::string& path);  // read once, found or not

private:
    static std::shared_ptr<const engine::Sprite> LoadSprite(const std::string& path);
    inline static std::map<std::string, std::shared_ptr<const engine::Sprite>> _spriteCache;
};

struct DataHandler {
    // Replaces the file as a whole. False if the disk refuses, or the name would lead out of the folder.
    static bool SaveText(const std::filesystem::path& filePath, const std::string& fileName, const std::string& text);
    static std::optional<std::string> LoadText(const std::filesystem::path& filePath);
};

// These throw base::JsonError.
struct JSONHandler {
    template <class T> static base::Ref<T> DeserializeJSON(std::string_view jsonText) {
        return base::FromJson<T>(jsonText);
    }
};

struct XMLHandler {
    // Null if there is no such element.
    template <class T> static base::Ref<T> DeserializeXML(std::string_view xmlText, std::string_view xmlTag) {
        const auto record = std::make_shared<T>();
        return engine::ReadXml(*record, xmlText, xmlTag) ? record : nullptr;
    }
};

// For a record that travels inside another one as a text that holds JSON.
struct StringTypeConverter {
    static base::Text Write(const base::Record& value) { return base::ToJson(value); }
    template <class T> static base::Ref<T> Read(const base::Text& field) { return base::FromJson<T>(field.str()); }
};

// Texts that the game brings along, by language. Those of the server's language file go through base::Translate.
class LocalisationController {
public:
    using Language = std::optional<game::LanguageType>;  // nothing: unknown
    using Table = std::map<std::string, base::Text, std::less<>>;

    Language ForcedLanguage;
    Language ServerLanguage = game::LanguageType::en;

    static LocalisationController& Instance();
    game::LanguageType CurrentLanguage();  // the forced one, else the server's or the device's when it was first asked
    void LoadLocalisations(game::LanguageType language, Table localisations);
    std::string GetLocalizedText(std::string_view key);  // the key itself where there is no text

private:
    Language _currentLanguage;
    std::map<game::LanguageType, Table> _localisations;
};

}  // namespace client
