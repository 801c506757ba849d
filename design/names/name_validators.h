// Names that players type.
#pragma once

#include <string>
#include <string_view>

namespace game::QuorbitValidator {

// `message` tells the player what is wrong; it is empty when the name is good.
bool UserNameValidator(std::string_view name, std::string& message);
bool ConglomerateNameValidator(std::string_view name, std::string& message);
// The ids are those of the guild already applied to and of the player's guild; empty: none.
bool CanRequestJoinToConglomerate(std::string_view appliedConglomerateId, std::string_view currentConglomerateId,
                                  std::string& message);
// Whether the text is free of bad words, in just this spelling.
bool BadWordsValidator(std::string_view text);

}  // namespace game::QuorbitValidator
