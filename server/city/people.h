// Everybody as others may see them: the players, and the city's residents, whom nobody plays.
//
//     const auto seller = FindPerson(player, "resident-3");         // a player's id does as well
//     for (const Resident& resident : AllResidents()) ...
//
// What a player has done, a resident has computed; only what players do with them is stored. They count as living in
// the suburb of whoever asks.
#pragma once

#include <span>

#include "model/user/user_look.h"
#include "server/player.h"

namespace server {

struct Resident {
    Text userId, userName;
    GenderType genderType;
    Ref<const UserLookConfig> look;
    int32_t place;  // on the ladder of scores, from 0 for the poorest
};

std::span<const Resident> AllResidents();
const Resident* FindResident(std::string_view userId);  // null: a player, or nobody
bool IsNameOfResident(std::string_view name);           // in any case; players cannot take it

int64_t ScoreOf(const Resident& resident, UtcTime now);
int32_t LevelOf(const Resident& resident);

// New records that hold only what everybody may know. Null: nobody has the id.
Ref<ZVUser> FindPerson(const Player& asker, std::string_view userId);
Ref<ZVUser> SeenByOthers(const ZVUser& player);
Ref<ZVUser> SeenByOthers(const Resident& resident, const Player& asker);

// A resident has homes all over the world; these are the ones around the asker.
std::vector<Ref<ZVDivision>> RoomsOfPerson(const Player& asker, std::string_view userId);

}  // namespace server
