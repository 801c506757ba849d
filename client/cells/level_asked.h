#pragma once

#include <cstdlib>

#include "base/texts.h"
#include "design/names/vocabulary.h"
#include "model/statements.h"

namespace client {

// The player's level that a requirement string asks for; zero if it asks for none.
inline int32_t LevelAskedBy(const std::string& requirement) {
    for (const auto clause : game::ClausesOf(requirement))
        if (const auto sides = game::SidesOf(clause);
            sides.size() == 2 &&
            base::Trimmed(sides[0]) == game::ExpressionStringHelper::UserPredefinedVariableNames::UserLevel)
            return std::atoi(std::string(sides[1]).c_str());
    return 0;
}

}  // namespace client
