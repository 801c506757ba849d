#pragma once

#include "client/figure/person.h"

namespace game {
class IUser;
class RuleContext;
}  // namespace game

namespace client {

// The cuts and colours of a player's figure. What the record leaves open, or names but the designs do not know, is as
// usual for the gender.
models::PersonLook LookOf(const game::RuleContext& context, const game::IUser& user);

}  // namespace client
