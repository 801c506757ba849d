#include "client/story/missions/story_string_helper.h"

#include "base/texts.h"
#include "client/net/current.h"
#include "engine/ui/text/text.h"
#include "model/user/user.h"

namespace client::StoryStringHelper {

std::vector<std::string> AnaylyseString(std::string text) {
    const game::ZVUser* player = CurrentPlayer();
    const bool isMale = player && player->genderType == game::GenderType::Male;
    const std::string name = player ? engine::TextBlock::Escape(player->userName.str()) : "";
    text = base::Replaced(text, "[username]", name);
    text = base::Replaced(text, "[gender]", isMale ? "Sir" : "Lady");
    text = base::Replaced(text, "[title]", isMale ? "Sir" : "Madam");
    const auto lines = base::Split(text, "|");
    return {lines.begin(), lines.end()};
}

}  // namespace client::StoryStringHelper
