// The statements of requirement strings, such as "count(useritem:sofa)". They are replaced by numbers before the rest
// is read as an expression. Client and server must agree on malformed ones, too, so nothing here is more lenient or
// more careful than it has to be.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game {

// All "keyword(kind:id)" from left to right, each with its brackets. The id takes at least one character, be it a
// bracket, and ends before the next closing one. Throws ParseException when the text is far too long for a design.
std::vector<std::string> FindStatements(std::string_view text, std::string_view keyword);

// What is left without brackets and without the keyword, wherever they stand in the statement: "kind:id".
std::string StatementBody(std::string_view statement, std::string_view keyword);

// "buildingdesign(id)", by the same rules; the id takes at least two characters.
std::vector<std::string> FindBuildingDesignStatements(std::string_view text);

// "comfort>=20" and "floor==1" of "comfort>=20&&floor==1".
std::vector<std::string_view> ClausesOf(std::string_view requirement);

// What stands between a clause's comparison signs; ">=" is one sign.
std::vector<std::string_view> SidesOf(std::string_view clause);

}  // namespace game
