// What the small games on the map pay. The client draws at once, and the server repeats the draw from the same two
// keys: its own random key, and the milliseconds of the minute in which the player acted. Null: nothing won.
#pragma once

#include "design/design_table.h"

namespace game {

class RuleContext;
struct ZVDropping;
struct ZVItemDesign;
struct ZVLocation;
struct ZVSpiritDesign;

namespace RobTruckGame {
Ref<const ZVItemDesign> GenerateRobTruckReward(int32_t randomKey, int64_t timeKey, const Rows<ZVItemDesign>& candidates,
                                               double baseRate);
}

namespace CutTreeMiniGame {
// Among the spirits that are tagged "forcuttree".
Ref<const ZVSpiritDesign> GenerateCutTreeReward(int32_t randomKey, int64_t timeKey, const Rows<ZVSpiritDesign>& spirits,
                                                double baseRate);
}  // namespace CutTreeMiniGame

namespace TapTreeMiniGame {
// One item that lies under the tree, for this player alone.
Ref<ZVDropping> GenerateTapTreeDropping(const RuleContext& context, int32_t randomKey, int64_t timeKey,
                                        const Rows<ZVItemDesign>& candidates, Ref<ZVLocation> treeLocation,
                                        double baseRate);
}  // namespace TapTreeMiniGame

}  // namespace game
