#include "features/rewards/ui/SingleRewardWindow.h"

#include "engine/data/Localization.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/RewardHaptics.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "features/rewards/ui/RewardCardFactory.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/texts/RarityText.h"
#include "shell/ui/RoundedProgressBar.h"

namespace mapwright {
namespace {

namespace Sounds = Constants::Sound::UI;

constexpr float flightSeconds = 1, flightScale = 1.25f, slideDuration = 0.3f;
constexpr Vec2 slideOffset{-160, 0};
constexpr std::string_view lines[] = {"NameLine", "RarityLine", "ProgressLine"};

}  // namespace

SingleRewardWindow::SingleRewardWindow(Node& view, InventoryRepository& inventory, RewardCardFactory& cards,
                                       IAudioService& audio, RewardHaptics& feedback)
    : CardRevealWindow(view), inventory_(inventory), cards_(cards), audio_(audio), feedback_(feedback) {}

std::vector<RewardData> SingleRewardWindow::Sample() { return {{IdToGuidConverter::GetGuid("item_tv"), 4}}; }

Flow<> SingleRewardWindow::Present() {
    for (auto line : lines) node.Find(line).alpha = 0;
    for (const auto rewards = rewards_; auto& reward : rewards) {
        Cards().RemoveChildren();
        auto* card = cards_.CreateChestCard(reward.Guid, Cards());
        if (!card) continue;
        feedback_.PlayFeedbackForResource(reward.Guid);
        audio_.Play(Sounds::CARD_FLY_FROM_CHEST);
        co_await Play(PrepareSequence(reward.Guid));
        UpdateVisuals(reward.Guid);
        co_await Play(CreateCardSequence(reward, *card));
        co_await Rest();
    }
    Close();
}

Tween SingleRewardWindow::PrepareSequence(ResourceId id) {
    auto& back = *cards_.CreateShiftCard(id, Cards());
    back.node.place.position = node.Find("FromAnchor").PointIn(Cards());
    Sequence flight;
    flight.Then(back.Fly({}, flightScale, flightSeconds));
    for (auto name : lines) {
        auto& line = node.Find(name);
        flight.With(Animate(line, line.alpha, 0, slideDuration));
    }
    return flight.Then(back.Whirl(back.animationDelay));
}

void SingleRewardWindow::UpdateVisuals(ResourceId id) {
    namespace Texts = Constants::Localization::ChestPopup;
    const auto* item = inventory_.TryGetItemByKey(id);
    const auto rarity = inventory_.GetRarity(id);
    node.Find<Text>("RewardName").SetKey(item ? item->settings.localizationTitleKey : Texts::GetKeyForResource(id));
    auto& rarityLabel = node.Find<Text>("RewardRarity");
    rarityLabel.Set(item ? ToLocalisedFormat(rarity) : Localized(Texts::RESOURCE));
    rarityLabel.style.color = ColorSettings::GetRarityColorForDarkTheme(rarity);

    const auto [held, needed] = inventory_.GetItemProgress(id);
    auto& bar = node.Find<RoundedProgressBar>("ItemProgress");
    if (inventory_.IsMaxLevelItem(id))
        bar.SetProgress(1, 1, ProgressText::Max);
    else
        bar.SetProgress(held, needed);
}

Tween SingleRewardWindow::CreateCardSequence(const RewardData& reward, ChestCard& card) {
    audio_.Play(Sounds::ITEM_CARD_OPEN);
    card.node.place.scale = {flightScale, flightScale};
    Sequence opening;
    opening.Then(card.OpenCardOnly(reward))
        .With(card.TurnOver())
        .Then(CreateDescriptionSequence(node.Find("NameLine"), slideOffset))
        .Then(CreateDescriptionSequence(node.Find("RarityLine"), slideOffset * -1.f));
    if (!Constants::UserResource::IsGlobalResource(reward.Guid))
        opening.Then(CreateDescriptionSequence(node.Find("ProgressLine"), slideOffset * -1.f));
    return opening;
}

Tween SingleRewardWindow::CreateDescriptionSequence(Node& line, Vec2 offset) {
    return Sequence()
        .Call([this] { audio_.Play(Sounds::ITEM_DESCRIPTION); })
        .Then(Animate(line, line.alpha, 1, slideDuration))
        .With(Animate(line, line.contentShift, offset, {}, slideDuration))
        .With(Animate(line, line.place.scale, {0.8f, 0.8f}, {1, 1}, slideDuration));
}

}  // namespace mapwright
