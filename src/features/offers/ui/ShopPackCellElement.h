#pragma once
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class RewardService;

// One of the things that an offer contains, with its amount. Its layout has the same name.
class ShopPackCellElement : public Component {
public:
    ShopPackCellElement(Node& owner, const RewardService& rewards) : Component(owner), rewards_(rewards) {}
    void Fields(RecordFields& field);

    Vec2 size{160, 160};  // of a card with its item; anything else is drawn smaller

    // The card of a random item shows only its rarity.
    void SetData(const RewardData& reward);

private:
    const RewardService& rewards_;
};

// Fills a list whose row is a ShopPackCellElement.
void FillRewards(Node& row, std::span<const RewardData> rewards);

}  // namespace mapwright
