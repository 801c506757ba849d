/*
 * Supplies pictures, stored texts and localised strings. Sprites and the language that applies
 * when none is forced are worked out on first use and then kept, while text files are read and
 * written afresh on every call. Picture paths and the names of files to save go through
 * base::Inside first, and one that it turns down ends as null or false.
 */
#include "client/assets/data_handlers.h"

#include "base/files.h"
#include "base/folders.h"
#include "design/names/storage_names.h"
#include "engine/device/device.h"

namespace client {

namespace {

game::LanguageType DeviceLanguage() {
    const std::string code = engine::Device().Language();
    // Goes up the enum until a value has no name, so the named values must follow each other
    // without a gap. An empty code fits the first one, en.
    for (auto language = game::LanguageType::en; !game::LanguageName(language).empty();
         language = game::LanguageType(int32_t(language) + 1))
        if (game::LanguageName(language).starts_with(code)) return language;
    return game::LanguageType::en;
}

}  // namespace

std::shared_ptr<const engine::Sprite> SpriteController::GetSprite(const std::string& path) {
    const auto [entry, isNew] = _spriteCache.try_emplace(path);
    if (isNew) entry->second = LoadSprite(path);
    return entry->second;
}

std::shared_ptr<const engine::Sprite> SpriteController::LoadSprite(const std::string& path) {
    const auto file = base::Inside(base::ContentFolder() / "pictures", path + ".png");
    // A refused path and an unreadable file both reach the decoder as an empty text.
    auto bitmap = engine::DecodePicture(file ? base::ReadFile(*file).value_or("") : "");
    return bitmap ? engine::Sprite::Make(std::move(*bitmap)) : nullptr;
}

bool DataHandler::SaveText(const std::filesystem::path& filePath, const std::string& fileName,
                           const std::string& text) {
    const auto file = base::Inside(filePath, fileName);
    return file && base::WriteFile(*file, text);
}

std::optional<std::string> DataHandler::LoadText(const std::filesystem::path& filePath) {
    return base::ReadFile(filePath);
}

LocalisationController& LocalisationController::Instance() {
    static LocalisationController instance;
    return instance;
}

game::LanguageType LocalisationController::CurrentLanguage() {
    // Settled even while a language is forced, so that lifting the force later brings back this
    // value and not a newer ServerLanguage.
    if (!_currentLanguage) _currentLanguage = ServerLanguage ? *ServerLanguage : DeviceLanguage();
    return ForcedLanguage.value_or(*_currentLanguage);
}

void LocalisationController::LoadLocalisations(game::LanguageType language, Table localisations) {
    _localisations[language] = std::move(localisations);
}

std::string LocalisationController::GetLocalizedText(std::string_view key) {
    // Makes an empty table for a language that has none; the lookup then finds nothing and the key
    // is returned.
    const Table& table = _localisations[CurrentLanguage()];
    const auto found = table.find(key);
    return found == table.end() ? std::string(key) : found->second.str();
}

}  // namespace client
