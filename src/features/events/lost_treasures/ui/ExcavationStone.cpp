#include "features/events/lost_treasures/ui/ExcavationStone.h"

#include "engine/widgets/Particles.h"
#include "features/events/lost_treasures/LostTreasuresExcavationService.h"
#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"

namespace mapwright {
namespace {

constexpr float rewardFadeSeconds = 0.5f;

}  // namespace

void ExcavationStone::ShowAs(bool isOpened, float rewardAlpha) {
    node.Find("Closed").SetActive(!isOpened);
    node.Find("Opened").SetActive(isOpened);
    node.Find("Pickaxe").alpha = 0;
    auto& reward = node.Find("Treasure");
    Tween::StopAllOf(reward);
    reward.alpha = rewardAlpha;
    node.catchesTouches = !isOpened;
}

void ExcavationStone::ShowClosed() { ShowAs(false, 0); }

void ExcavationStone::ShowOpened(const RewardData& reward) {
    ShowAs(true, 1);
    node.Find<LostTreasuresRewardItem>("Treasure").Setup(reward, rewards_);
}

void ExcavationStone::ShowPromise(const RewardData& reward) {
    ShowAs(false, 1);
    node.Find<LostTreasuresRewardItem>("Treasure").Setup(reward, rewards_);
}

Tween ExcavationStone::HidePromise() {
    auto& reward = node.Find("Treasure");
    return Animate(reward, reward.alpha, 0, rewardFadeSeconds);
}

Flow<> ExcavationStone::OpenStone(OpenedStone opened) {
    ShowOpened(opened.reward);
    Strike();
    auto& reward = node.Find("Treasure");
    const auto size = reward.place.scale;
    Animate(reward, reward.place.scale, size * 0.3f, size, rewardFadeSeconds, {.ease = Ease::OutBack});
    co_await Animate(reward, reward.alpha, 0, 1, rewardFadeSeconds);
    if (opened.multiplier != 1)
        co_await reward.Get<LostTreasuresRewardItem>().ShowMultiplierAnimation(opened.multiplier);
}

// The stone bursts at once, and the pickaxe springs back.
void ExcavationStone::Strike() {
    node.MoveToFront();
    node.Find<Particles>("Burst").effect.Play();
    Punch(node, node.place.scale, {0.16f, -0.14f}, 0.4f, 8);
    auto& pickaxe = node.Find("Pickaxe");
    pickaxe.alpha = 1;
    Animate(pickaxe, pickaxe.place.rotation, 38, -30, 0.28f, {.ease = Ease::OutBack});
    Animate(pickaxe, pickaxe.alpha, 1, 0, 0.2f, {.delay = 0.22f});
}

}  // namespace mapwright
