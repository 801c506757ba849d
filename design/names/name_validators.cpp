#include "design/names/name_validators.h"

#include "base/texts.h"

namespace game {

using base::ToUtf16;

namespace {

constexpr std::string_view badWords[] = {"Zevoz Urar"};

bool Refuse(std::string& message, std::string_view reason) {
    message = reason;
    return false;
}

bool Accept(std::string& message) {
    message.clear();
    return true;
}

}  // namespace

bool QuorbitValidator::UserNameValidator(std::string_view name, std::string& message) {
    const size_t length = ToUtf16(name).size();
    if (length == 0) return Refuse(message, "Name cannot be null");
    if (length < 2) return Refuse(message, "Name too short");
    if (length >= 30) return Refuse(message, "Name too long");
    return BadWordsValidator(name) ? Accept(message) : Refuse(message, "Bad words in name");
}

bool QuorbitValidator::ConglomerateNameValidator(std::string_view name, std::string& message) {
    const size_t length = ToUtf16(name).size();
    if (length == 0) return Refuse(message, "Conglomerate name cannot be null ");
    if (length < 2) return Refuse(message, "Conglomerate name is too short");
    return BadWordsValidator(name) ? Accept(message) : Refuse(message, "Bad words in name");
}

bool QuorbitValidator::CanRequestJoinToConglomerate(std::string_view appliedConglomerateId,
                                                    std::string_view currentConglomerateId, std::string& message) {
    if (!currentConglomerateId.empty()) return Refuse(message, "You are already in a conglomerate");
    if (!appliedConglomerateId.empty())
        return Refuse(message, "You already request to join a conglomerate, please cancel that request first");
    return Accept(message);
}

bool QuorbitValidator::BadWordsValidator(std::string_view text) {
    for (const std::string_view word : badWords)
        if (text.find(word) != text.npos) return false;
    return true;
}

}  // namespace game
