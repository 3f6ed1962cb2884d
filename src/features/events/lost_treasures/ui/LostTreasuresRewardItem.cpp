#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"

#include "features/rewards/RewardService.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void LostTreasuresRewardItem::Setup(const RewardData& reward, const RewardService& service) {
    node.Get<RewardCell>().Set(service.GetInfo(reward));
    const bool isMultiplier = Constants::UserResource::LostTreasures::IsMultiplier(reward.Guid);
    node.Find("Reward").SetActive(!isMultiplier);
    node.Find("Amount").SetActive(!isMultiplier);
    auto& multiplier = node.Find<Text>("Multiplier");
    multiplier.node.SetActive(isMultiplier);
    multiplier.Set(fmt::format("x{}", reward.Amount));
}

}  // namespace mapwright
