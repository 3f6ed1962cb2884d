#include "features/hub/advisors/ui/HubAdvisorDropWindow.h"

#include <ranges>

#include "engine/device/Haptics.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Particles.h"
#include "features/rewards/RewardHaptics.h"
#include "features/rewards/ui/RewardCardFactory.h"
#include "features/rewards/ui/RewardDescription.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {
namespace {

namespace Sounds = Constants::Sound::UI;

constexpr float timeBeforeNextCard = 0.75f, delayBeforeDescription = 1;
constexpr float introDelay = 0.3f, crystalSeconds = 1.9f, flightSeconds = 1, flightScale = 0.625f;
constexpr float turnSeconds = 0.2f;
constexpr float groupScale = 0.54f;  // of a card among others

}  // namespace

HubAdvisorDropWindow::HubAdvisorDropWindow(Node& view, RewardCardFactory& cards, IAudioService& audio, Haptics& haptics,
                                           RewardHaptics& feedback)
    : Window(view), cards_(cards), audio_(audio), haptics_(haptics), feedback_(feedback) {}

std::vector<RewardData> HubAdvisorDropWindow::Sample() {
    return {{IdToGuidConverter::GetGuid("advisor_scientist"), 1}};
}

RewardDescription& HubAdvisorDropWindow::Description() { return node.Find<RewardDescription>("RewardDescription"); }
Event<>& HubAdvisorDropWindow::Taps() { return node.Find<Button>("ClickObject").Clicked; }

void HubAdvisorDropWindow::OnShow() {
    ResetVisuals();
    shown.Add(Taps().Connect([this] { OnSkipButtonClicked(); }));
    auto &visual = node.Find("Visual"), &background = node.Find("Background");
    visual.alpha = background.alpha = 0;
    Sequence().Then(Animate(visual, visual.alpha, 1, 1)).Then(Animate(background, background.alpha, 1, 0.3f));
    shown.Start(StartLootAnimationSequence());
}

void HubAdvisorDropWindow::ResetVisuals() {
    for (auto* name : {"Group", "Single"}) node.Find(name).RemoveChildren();
    for (auto* name : {"ContinueHint", "Received"}) node.Find(name).alpha = 0;
    for (auto* name : {"Gathering", "Glow"}) node.Find(name).SetActive(false);
    Description().FadeOut(0).Complete();
    auto& crystal = node.Find("Crystal");
    crystal.SetActive(true);
    crystal.place.scale = {1, 1};
    crystal.place.rotation = 0;
}

Flow<> HubAdvisorDropWindow::StartLootAnimationSequence() {
    haptics_.Play(HapticPreset::Success);
    startAnimationSequence_ = ShowAnimation();
    co_await startAnimationSequence_;
    for (currentDropIndex_ = 0; currentDropIndex_ < dropSequence_.size(); ++currentDropIndex_) {
        const auto drop = dropSequence_[currentDropIndex_];
        audio_.Play(Sounds::CARD_ROTATION);
        feedback_.PlayFeedbackForResource(drop.Guid);
        currentSequence_ = ShowCard(drop);
        if (!IsMultipleSummon()) co_await currentSequence_.Ended();
        co_await Any(Taps().Next(), Seconds(timeBeforeNextCard));
    }
    auto& hint = node.Find("ContinueHint");
    co_await Animate(hint, hint.alpha, 1, 0.3f);
    co_await currentSequence_.Ended();
    co_await Taps().Next();
    EndOpenChestSequence();
}

// The crystal trembles and swells while light gathers around it.
Tween HubAdvisorDropWindow::ShowAnimation() {
    auto& crystal = node.Find("Crystal");
    return Sequence()
        .Pause(introDelay)
        .Call([this] { node.Find("Gathering").SetActive(true); })
        .Then(Animate(crystal, crystal.place.scale, {1.45f, 1.45f}, crystalSeconds, {.ease = Ease::InQuad}))
        .With(Shake(crystal, crystal.place.rotation, 14, crystalSeconds, 26));
}

Tween HubAdvisorDropWindow::ShowCard(const RewardData& drop) {
    node.Find("Crystal").SetActive(false);
    node.Find("Gathering").SetActive(false);
    auto& parent = IsMultipleSummon() ? node.Find("Group").AddChild("Place") : node.Find("Single");
    auto* card = cards_.CreateChestCard(drop.Guid, parent);
    if (!card) return {};
    return IsMultipleSummon() ? Join(*card, drop) : Introduce(*card, drop);
}

Tween HubAdvisorDropWindow::Join(ChestCard& card, const RewardData& drop) {
    auto &received = node.Find("Received"), &face = card.node, &light = card.node.Find("Light");
    face.place.scale = Vec2{groupScale, groupScale} * 0.8f;
    face.alpha = 0;
    const auto opening = card.OpenCardOnly(drop);
    // If an advisor comes several times at once, only the first card is marked as new.
    if (std::ranges::count(dropSequence_ | std::views::take(currentDropIndex_), drop.Guid, &RewardData::Guid) > 0)
        face.Find("NewItem").SetActive(false);
    return Sequence()
        .Then(Animate(received, received.alpha, 1, 0.3f))
        .With(opening)
        .Then(Animate(face, face.place.scale, {groupScale, groupScale}, 0.5f, {.ease = Ease::OutBack}))
        .With(Animate(face, face.alpha, 1, 0.5f))
        .Call([&card] { card.Shine(); })
        .Then(Animate(light, light.alpha, 1, 0, 0.6f));  // or it would hide the neighbours
}

Tween HubAdvisorDropWindow::Introduce(ChestCard& card, const RewardData& drop) {
    auto& back = *cards_.CreateShiftCard(drop.Guid, node.Find("Single"));
    back.node.place.position = node.Find("Crystal").PointIn(node.Find("Single"));
    node.Find("Glow").SetActive(true);
    Description().SetReward(drop.Guid);
    return Sequence()
        .Then(back.Fly({}, flightScale, flightSeconds))
        .Call([this, &back] {
            back.node.SetActive(false);
            audio_.Play(Sounds::ADVISOR_CARD_OPEN);
            audio_.Play(Sounds::ITEM_CARD_OPEN);
        })
        .Then(card.OpenCardOnly(drop))
        .With(card.TurnOver(turnSeconds))
        .Pause(delayBeforeDescription)
        .Then(Description().SlideIn(0.5f));
}

// With a single advisor, nothing can be skipped. With several, the first tap ends the crystal's animation, and the next
// one shows all advisors.
void HubAdvisorDropWindow::OnSkipButtonClicked() {
    if (!IsMultipleSummon()) return;
    if (startAnimationSequence_.IsPlaying()) return startAnimationSequence_.Complete();
    if (!currentSequence_.IsPlaying()) return;
    while (currentDropIndex_ + 1 < dropSequence_.size()) ShowCard(dropSequence_[++currentDropIndex_]);
}

void HubAdvisorDropWindow::EndOpenChestSequence() {
    audio_.Stop(Sounds::CHEST_OPEN);
    audio_.Stop(Sounds::CARD_FLY_FROM_CHEST);
    audio_.Play(Sounds::CLICK_ACTION);
    haptics_.Play(HapticPreset::LightImpact);
    currentSequence_.Complete();
    Close();
}

}  // namespace mapwright
