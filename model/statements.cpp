#include "model/statements.h"

#include "base/texts.h"
#include "design/expressions/expression_text.h"

namespace game {
namespace {

constexpr size_t longestText = 20'000;  // callers go through all of it again for each statement

bool IsWordCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || (c & 0x80);
}

// Where the statement's closing bracket stands if its free part begins here; npos when there is none.
size_t FindEnd(std::string_view text, size_t freePart) {
    const size_t end = text.find(')', freePart + 1);
    return text.find('\n', freePart) < end ? text.npos : end;
}

// `findFreePart` gives the start of the free part from what follows the opening bracket, or npos.
template <class FindFreePart>
std::vector<std::string> FindAll(std::string_view text, const std::string& opening, FindFreePart findFreePart) {
    std::vector<std::string> found;
    for (size_t start = text.find(opening); start != text.npos;) {
        if (text.size() > longestText) throw ParseException("Expression too large");
        const size_t freePart = findFreePart(start + opening.size());
        const size_t end = freePart < text.size() ? FindEnd(text, freePart) : text.npos;
        if (end != text.npos) found.emplace_back(text.substr(start, end + 1 - start));
        start = text.find(opening, end != text.npos ? end + 1 : start + 1);
    }
    return found;
}

}  // namespace

std::vector<std::string> FindStatements(std::string_view text, std::string_view keyword) {
    return FindAll(text, std::string(keyword) + "(", [&](size_t kind) {
        size_t colon = kind;
        while (colon < text.size() && IsWordCharacter(text[colon])) ++colon;
        return colon > kind && colon < text.size() && text[colon] == ':' ? colon + 1 : text.npos;
    });
}

std::string StatementBody(std::string_view statement, std::string_view keyword) {
    // One pass, as a pattern "keyword|(|)" would find them: what only meets after a removal stays.
    std::string body;
    for (size_t at = 0; at < statement.size();) {
        const bool isKeyword = base::Lowered(statement.substr(at, keyword.size())) == keyword;
        if (isKeyword) at += keyword.size();
        else if (const char c = statement[at++]; c != '(' && c != ')') body += c;
    }
    return body;
}

std::vector<std::string> FindBuildingDesignStatements(std::string_view text) {
    return FindAll(text, "buildingdesign(",
                   [&](size_t id) { return id < text.size() && IsWordCharacter(text[id]) ? id + 1 : text.npos; });
}

std::vector<std::string_view> ClausesOf(std::string_view requirement) {
    std::vector<std::string_view> clauses;
    for (const auto part : base::Split(requirement, "&&"))
        for (const auto clause : base::Split(part, "||")) clauses.push_back(clause);
    return clauses;
}

std::vector<std::string_view> SidesOf(std::string_view clause) {
    std::vector<std::string_view> pieces;
    for (size_t at = 0; at < clause.size();) {
        const std::string_view two = clause.substr(at, 2);
        const bool isTwo = two == ">=" || two == "<=" || two == "==" || two == "!=";
        if (!isTwo && two[0] != '>' && two[0] != '<') {
            ++at;
            continue;
        }
        pieces.push_back(clause.substr(0, at));
        clause.remove_prefix(at + (isTwo ? 2 : 1));
        at = 0;
    }
    pieces.push_back(clause);
    return pieces;
}

}  // namespace game
