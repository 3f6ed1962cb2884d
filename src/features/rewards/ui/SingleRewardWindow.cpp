#include "features/rewards/ui/SingleRewardWindow.h"

#include "features/rewards/RewardHaptics.h"
#include "features/rewards/ui/RewardCardFactory.h"
#include "features/rewards/ui/RewardDescription.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {
namespace {

namespace Sounds = Constants::Sound::UI;

constexpr float flightSeconds = 1, flightScale = 1.25f, slideDuration = 0.3f;

}  // namespace

SingleRewardWindow::SingleRewardWindow(Node& view, RewardCardFactory& cards, IAudioService& audio,
                                       RewardHaptics& feedback)
    : CardRevealWindow(view), cards_(cards), audio_(audio), feedback_(feedback) {}

std::vector<RewardData> SingleRewardWindow::Sample() { return {{IdToGuidConverter::GetGuid("item_tv"), 4}}; }

RewardDescription& SingleRewardWindow::Description() { return node.Find<RewardDescription>("RewardDescription"); }

Flow<> SingleRewardWindow::Present() {
    Description().FadeOut(0).Complete();
    for (const auto rewards = rewards_; auto& reward : rewards) {
        Cards().RemoveChildren();
        auto* card = cards_.CreateChestCard(reward.Guid, Cards());
        if (!card) continue;
        feedback_.PlayFeedbackForResource(reward.Guid);
        audio_.Play(Sounds::CARD_FLY_FROM_CHEST);
        co_await Play(PrepareSequence(reward.Guid));
        Description().SetReward(reward.Guid);
        co_await Play(CreateCardSequence(reward, *card));
        co_await Rest();
    }
    Close();
}

Tween SingleRewardWindow::PrepareSequence(ResourceId id) {
    auto& back = *cards_.CreateShiftCard(id, Cards());
    back.node.place.position = node.Find("FromAnchor").PointIn(Cards());
    return Sequence()
        .Then(back.Fly({}, flightScale, flightSeconds))
        .With(Description().FadeOut(slideDuration))
        .Then(back.Whirl(back.animationDelay));
}

Tween SingleRewardWindow::CreateCardSequence(const RewardData& reward, ChestCard& card) {
    audio_.Play(Sounds::ITEM_CARD_OPEN);
    card.node.place.scale = {flightScale, flightScale};
    return Sequence().Then(card.OpenCardOnly(reward)).With(card.TurnOver()).Then(Description().SlideIn(slideDuration));
}

}  // namespace mapwright
