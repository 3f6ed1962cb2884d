#include "features/events/ui/Milestones.h"

#include "features/rewards/RewardService.h"
#include "shell/ui/RewardItemIcon.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr float turnSeconds = 24, pulseSeconds = 0.3f;
constexpr int beatsOfPulse = 2;

Flow<> Pulse(Node& chest, float pause) {
    while (true) {
        for (int beat = 0; beat < beatsOfPulse; ++beat)
            for (const float scale : {1.1f, 1.f})
                co_await Animate(chest, chest.place.scale, {scale, scale}, pulseSeconds, {.ease = Ease::Linear});
        co_await Seconds(pause);
    }
}

}  // namespace

void MilestoneRewardsPanel::Fields(RecordFields& field) {
    field("startPosition", startPosition);
    field("reversePosition", reversePosition);
    field("showsNames", showsNames);
}

void MilestoneRewardsPanel::Show(std::span<const RewardData> rewards, const Node& chest, bool isLastMilestone) {
    node.SetStagePoint(chest.StagePoint());
    node.Find("Body").place.position = isLastMilestone ? reversePosition : startPosition;
    FillList(node.Find("Reward"), rewards, [&](Node& row, const RewardData& reward, int index) {
        row.Find<RewardItemIcon>("Picture").SetVisuals(rewards_.GetInfo(reward));
        row.Find<Text>("Amount").Set(fmt::format("x{}", ToKFormat(reward.Amount)));
        row.Find("Name").SetActive(showsNames);
        if (showsNames) row.Find<Text>("Name").SetKey(rewards_.GetRewardNameKey(reward.Guid));
        row.Find("Delimiter").SetActive(index + 1 < std::ssize(rewards));
    });
    node.SetActive(true);
    showing_ = Scope();
    showing_.EndWith(node.ActiveScope());
    showing_.Start(HideAfterTap());
}

Flow<> MilestoneRewardsPanel::HideAfterTap() {
    co_await NextFrame();
    co_await AwaitScreenTap(node.GetStage().input);
    node.SetActive(false);
}

void MilestoneChestAnimation::Fields(RecordFields& field) {
    field("rotationTarget", rotationTarget);
    field("scaleTarget", scaleTarget);
}

void MilestoneChestAnimation::ShowAnimation(int scalePulses) {
    Stop();
    playing_ = Scope();
    playing_.EndWith(node.LifeScope());
    auto &light = node.Find(rotationTarget), &chest = node.Find(scaleTarget);
    light.SetActive(true);
    turning_ = Animate(light, light.place.rotation, 0, 360, turnSeconds,
                       {.ease = Ease::Linear, .cycles = TweenSettings::endless});
    const float pulse = 2 * pulseSeconds * beatsOfPulse;
    playing_.Start(Pulse(chest, turnSeconds / static_cast<float>(scalePulses) - pulse));
}

void MilestoneChestAnimation::Stop() {
    playing_.End();
    turning_.Stop();
    auto& light = node.Find(rotationTarget);
    light.SetActive(false);
    light.place.rotation = 0;
    node.Find(scaleTarget).place.scale = {1, 1};
}

}  // namespace mapwright
