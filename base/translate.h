// Texts for the player. Code is written in English; a table of the player's language replaces what it shows.
//
//     label->SetText(Translate("Collect all"));
//     label->SetText(Translate("Level {0}, Room {1}", floor, letter));
#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "base/record.h"

namespace base {

// The content of a language's file.
struct TranslateFileData : Record {
    FIELDS(TranslateFileData, Record,
        (Dict<Text>, translates)  // English text -> text in the language
        (Dict<Text>, wordPlural)  // a word -> its plural
    )

    // Null when the language has no text of its own.
    virtual const Text* Find(std::string_view english) const { return translates.Find(english); }
};

// The table in use; null: texts stay in English.
void SetTranslation(Ref<const TranslateFileData> translation);
const Ref<const TranslateFileData>& CurrentTranslation();

// What a placeholder shows.
class FillValue {
public:
    FillValue(std::string_view text) : text_(text) {}
    FillValue(const std::string& text) : text_(text) {}
    FillValue(const char* text) : text_(text) {}
    FillValue(const Text& text) : text_(text.str()) {}
    FillValue(std::integral auto number) : text_(std::to_string(number)), whole_(text_) {}
    FillValue(double number);

    const std::string& Plain() const { return text_; }
    std::string Grouped() const;  // 12,450, or with the separator that was set

private:
    std::string text_;
    std::string whole_;  // a number without decimals; empty for texts
};

// What stands between groups of three digits; a comma until it is set.
void SetGroupSeparator(std::string separator);

// Puts values in the place of {0}, {1}, ... ; {0:n0} groups a number's digits. Whatever else stands in the text stays
// as it is, since a translation may have lost a placeholder or gained a brace, and values are never read as a format.
std::string FillText(std::string_view format, const std::vector<FillValue>& values);
std::string Fill(std::string_view format, const auto&... values) { return FillText(format, {FillValue(values)...}); }

// The current language's text of an English text; the text itself where there is none.
std::string Translate(std::string_view english);
template <class... Values>
    requires(sizeof...(Values) > 0)
std::string Translate(std::string_view english, const Values&... values) {
    return Fill(Translate(english), values...);
}

}  // namespace base
