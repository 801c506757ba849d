// What the small games on the map pay. The client draws at once, and the server repeats the draw from the same two
// keys: its own random key, and the milliseconds of the minute in which the player acted. Null: nothing won.
//
// The checks also take the random key before this one, as a claim may cross a heartbeat; below zero there is none. They
// hand out what was won, which is null for a rightful claim of nothing.
#pragma once

#include "design/design_table.h"

namespace game {

class RuleContext;
struct ZVDropping;
struct ZVItemDesign;
struct ZVLocation;
struct ZVSpiritDesign;
struct ZVUser;

namespace RobTruckGame {
Ref<const ZVItemDesign> GenerateRobTruckReward(int32_t randomKey, int64_t timeKey, const Rows<ZVItemDesign>& candidates,
                                               double baseRate);
bool IsRobTruckRewardValid(int32_t previousRandomKey, int32_t randomKey, int64_t timeKey, const Text& itemDesignId,
                           const Rows<ZVItemDesign>& candidates, double baseRate, Ref<const ZVItemDesign>& reward);
}  // namespace RobTruckGame

namespace CutTreeMiniGame {
// Among the spirits that are tagged "forcuttree".
Ref<const ZVSpiritDesign> GenerateCutTreeReward(int32_t randomKey, int64_t timeKey, const Rows<ZVSpiritDesign>& spirits,
                                                double baseRate);
bool IsCutTreeRewardValid(int32_t previousRandomKey, int32_t randomKey, int64_t timeKey, const Text& spiritDesignId,
                          const Rows<ZVSpiritDesign>& spirits, double baseRate, Ref<const ZVSpiritDesign>& reward);
}  // namespace CutTreeMiniGame

namespace TapTreeMiniGame {
// One item that lies under the tree, for this player alone.
Ref<ZVDropping> GenerateTapTreeDropping(const RuleContext& context, int32_t randomKey, int64_t timeKey,
                                        const Rows<ZVItemDesign>& candidates, Ref<ZVLocation> treeLocation,
                                        double baseRate);
bool IsTapTreeDroppingValid(const RuleContext& context, int32_t previousRandomKey, int32_t randomKey, int64_t timeKey,
                            const ZVDropping& clientDropping, const Rows<ZVItemDesign>& candidates, double baseRate,
                            Ref<ZVDropping>& dropping);

// The same with the player's own queue of item design ids, whose first one is won, so many times a day.
Ref<const ZVItemDesign> GenerateTapTreeRewardItemDesign(const RuleContext& context, int32_t randomKey, int64_t timeKey,
                                                        const List<Text>& queue, double baseRate);
Ref<ZVDropping> GenerateTapTreeDropping(const RuleContext& context, int32_t randomKey, int64_t timeKey,
                                        const List<Text>& queue, Ref<ZVLocation> treeLocation, const ZVUser& player,
                                        double baseRate);
bool IsTapTreeDroppingValid(const RuleContext& context, int32_t previousRandomKey, int32_t randomKey, int64_t timeKey,
                            const Text& itemDesignId, const List<Text>& queue, double baseRate, const ZVUser& player,
                            Ref<const ZVItemDesign>& reward);
}  // namespace TapTreeMiniGame

}  // namespace game
