// Tries the strings of designs as the game will: a player, a room and a tenant put in their values by the rules
// themselves, each only where the game lets it. A name that is left over would read as 0 without a word.
#pragma once

#include <functional>

#include "model/division/tenants.h"
#include "model/testing/test_context.h"

namespace game {

enum class Language { Formula, Condition, Reward };

// Who puts values into a string.
struct Speakers {
    bool player = false, room = false, tenant = false;
};

class StringChecker {
public:
    using Complain = std::function<void(std::string_view problem)>;

    StringChecker(const Designs& designs, Complain complain);

    void Check(std::string_view text, Language language, Speakers speakers);

private:
    void CheckFormula(std::string text, Speakers speakers);
    void CheckCondition(std::string text, Speakers speakers);
    void CheckReward(std::string text, Speakers speakers);
    void CheckStatements(std::string_view text);
    void CheckId(std::string_view kind, std::string_view id);
    void CheckWords(std::string_view text, Language language);

    TestContext context_;
    Ref<ZVDivision> room_;
    ZVSingleUserTenant tenant_;
    Complain complain_;
};

}  // namespace game
