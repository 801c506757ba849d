#include "client/story/dialogue/typed_line.h"

#include <vector>

#include "engine/ui/text/text.h"

namespace client {

namespace {

constexpr const char* kInvisible = "<color=#00000000>";

struct Piece {
    std::string text;
    bool isTag;
};

bool IsTag(const std::string& line, std::size_t at, std::size_t end) {
    static const std::string escape = [] {
        const std::string escaped = engine::TextBlock::Escape("<");
        return escaped.substr(0, escaped.size() - 1);
    }();
    if (line[at] != '<' || end == std::string::npos || line.substr(0, at).ends_with(escape)) return false;
    const std::string inside = line.substr(at + 1, end - at - 1);
    return !inside.empty() && inside.find_first_of("< ") == std::string::npos &&
           (inside[0] == '/' || std::isalpha(inside[0]));
}

// Characters and tags.
std::vector<Piece> PiecesOf(const std::string& line) {
    std::vector<Piece> pieces;
    for (std::size_t at = 0; at < line.size();) {
        std::size_t end = line[at] == '<' ? line.find('>', at) : std::string::npos;
        const bool isTag = IsTag(line, at, end);
        if (!isTag) {
            end = at;
            while (end + 1 < line.size() && (line[end + 1] & 0xC0) == 0x80) ++end;
        }
        pieces.push_back({line.substr(at, end + 1 - at), isTag});
        at = end + 1;
    }
    return pieces;
}

// `</size>` for `<size=20>`
std::string EndOf(const std::string& tag) { return "</" + tag.substr(1, tag.find_first_of("=>") - 1) + ">"; }

}  // namespace

std::size_t CountCharacters(const std::string& line) {
    std::size_t count = 0;
    for (const Piece& piece : PiecesOf(line)) count += !piece.isTag;
    return count;
}

std::string ShowCharacters(const std::string& line, std::size_t count) {
    std::string shown, hidden;
    std::vector<std::string> open;
    for (const Piece& piece : PiecesOf(line)) {
        if (count == 0) {  // what is still to come has no colours, so its tags go
            if (!piece.isTag) hidden += piece.text;
            continue;
        }
        shown += piece.text;
        if (!piece.isTag) --count;
        else if (!piece.text.starts_with("</")) open.push_back(piece.text);
        else if (!open.empty()) open.pop_back();
    }
    for (; !open.empty(); open.pop_back()) shown += EndOf(open.back());
    return hidden.empty() ? shown : shown + kInvisible + hidden + "</color>";
}

}  // namespace client
