#include "base/texts.h"

#include <simdjson.h>

#include <clocale>
#include <cstdint>
#include <cwctype>

#include "base/letter_case.h"

namespace base {
namespace {

// Takes one character off the front; the replacement character for bytes that are no text.
char32_t TakeCharacter(std::string_view& text) {
    const auto first = static_cast<unsigned char>(text[0]);
    const size_t size = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = size == 1 ? first : first & (0x7F >> size);
    bool valid = size > 0 && size <= text.size();
    for (size_t i = 1; valid && i < size; ++i) {
        const auto next = static_cast<unsigned char>(text[i]);
        valid = next >> 6 == 2;
        character = character << 6 | (next & 0x3F);
    }
    text.remove_prefix(valid ? size : 1);
    return valid && character <= 0x10FFFF ? character : 0xFFFD;
}

void AppendCharacter(std::string& text, char32_t character) {
    const int following = (character >= 0x80) + (character >= 0x800) + (character >= 0x10000);
    constexpr unsigned char kMarks[] = {0, 0xC0, 0xE0, 0xF0};
    text += char(kMarks[following] | character >> 6 * following);
    for (int i = following - 1; i >= 0; --i) text += char(0x80 | (character >> 6 * i & 0x3F));
}

locale_t Everywhere() {
    static const locale_t everywhere = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);  // not the player's own
    return everywhere;
}

char32_t LoweredCharacter(char32_t character) {
    if (character < 0x80) return character >= 'A' && character <= 'Z' ? character - 'A' + 'a' : character;
    return Everywhere() ? towlower_l(character, Everywhere()) : character;
}

char32_t UpperedCharacter(char32_t character) { return Everywhere() ? towupper_l(character, Everywhere()) : character; }

std::string Recased(std::string_view text, char32_t (*recase)(char32_t)) {
    std::string result;
    result.reserve(text.size());
    while (!text.empty()) {
        const char* from = text.data();
        const char32_t character = TakeCharacter(text), recased = recase(character);
        if (recased == character) result.append(from, text.data());  // also bytes that are no text
        else AppendCharacter(result, recased);
    }
    return result;
}

}  // namespace

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\v\f\r";
    const size_t from = text.find_first_not_of(blanks);
    return from == text.npos ? "" : text.substr(from, text.find_last_not_of(blanks) - from + 1);
}

std::string Lowered(std::string_view text) { return Recased(text, LoweredCharacter); }
std::string Uppered(std::string_view text) { return Recased(text, UpperedCharacter); }

bool IsUtf8(std::string_view text) { return simdjson::validate_utf8(text); }

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    size_t from = 0;
    for (size_t at; (at = text.find(separator, from)) != text.npos; from = at + separator.size())
        parts.push_back(text.substr(from, at - from));
    parts.push_back(text.substr(from));
    return parts;
}

std::string Replaced(std::string_view text, std::string_view what, std::string_view by) {
    if (what.empty()) return std::string(text);
    std::string result;
    result.reserve(text.size());
    size_t from = 0;
    for (size_t at; (at = text.find(what, from)) != text.npos; from = at + what.size())
        result.append(text, from, at - from).append(by);
    return result.append(text, from);
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        if (character < 0x10000) {
            units += char16_t(character);
        } else {
            units += char16_t(0xD7C0 + (character >> 10));
            units += char16_t(0xDC00 + (character & 0x3FF));
        }
    }
    return units;
}

std::string_view FirstUnits(std::string_view text, size_t count) {
    std::string_view left = text;
    for (size_t units = 0; !left.empty();) {
        const std::string_view before = left;
        units += TakeCharacter(left) < 0x10000 ? 1 : 2;
        if (units > count) return text.substr(0, text.size() - before.size());
    }
    return text;
}

}  // namespace base
