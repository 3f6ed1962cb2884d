#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"

#include "features/rewards/RewardService.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using Constants::UserResource::LostTreasures::IsMultiplier;

}  // namespace

void LostTreasuresRewardItem::Setup(const RewardData& reward, const RewardService& service) {
    reward_ = reward;
    node.Get<RewardCell>().Set(service.GetInfo(reward));
    const bool isMultiplier = IsMultiplier(reward.Guid);
    node.Find("Reward").SetActive(!isMultiplier);
    node.Find("Amount").SetActive(!isMultiplier);
    node.Find("Multiplier").SetActive(isMultiplier);
    if (isMultiplier) ShowAmount(reward.Amount);
}

Node& LostTreasuresRewardItem::AmountLabel() { return node.Find(IsMultiplier(reward_.Guid) ? "Multiplier" : "Amount"); }

void LostTreasuresRewardItem::ShowAmount(Amount amount) {
    AmountLabel().Get<Text>().Set(IsMultiplier(reward_.Guid) ? fmt::format("x{}", amount) : ToKFormat(amount));
}

Tween LostTreasuresRewardItem::ShowMultiplierAnimation(Amount multiplier) {
    auto& label = AmountLabel();
    const auto from = static_cast<float>(reward_.Amount), to = from * static_cast<float>(multiplier);
    auto count = [this](float amount) { ShowAmount(std::lround(amount)); };
    return Sequence()
        .Then(Animate(label, label.place.scale, {1.3f, 1.3f}, 0.5f))
        .Then(Animate(label, count, from, to, 0.3f))
        .Pause(0.3f)
        .Then(Animate(label, label.place.scale, {1, 1}, 0.3f));
}

}  // namespace mapwright
