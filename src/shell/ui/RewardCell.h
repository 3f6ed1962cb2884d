#pragma once
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardInfo.h"

namespace mapwright {

// A currency, card or chest that can be won: its picture, its amount and, if it has a rarity, a frame of that colour.
// The layout is `Styles/Reward`; with `"Button": {}` added it can be tapped.
//
//     row.Find<RewardCell>("Prize").Set({.amount = 250, .icon = coin.icon});
class RewardCell : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void Set(const RewardInfo& reward);
};

// The name that leaderboards and goals use.
using RewardItem = RewardCell;

}  // namespace mapwright
