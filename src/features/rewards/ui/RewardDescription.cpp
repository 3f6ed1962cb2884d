#include "features/rewards/ui/RewardDescription.h"

#include "engine/data/Localization.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/resources/RarityText.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/RoundedProgressBar.h"

namespace mapwright {
namespace {

constexpr Vec2 slideOffset{-160, 0};

}  // namespace

void RewardDescription::SetReward(ResourceId id) {
    namespace Texts = Constants::Localization::ChestPopup;
    const auto* item = inventory_.TryGetItemByKey(id);
    const auto rarity = inventory_.GetRarity(id);
    node.Find<Text>("RewardName").SetKey(item ? item->settings.localizationTitleKey : Texts::GetKeyForResource(id));
    auto& rarityLabel = node.Find<Text>("RewardRarity");
    rarityLabel.Set(item ? ToLocalisedFormat(rarity) : Localized(Texts::RESOURCE));
    rarityLabel.style.color = ColorSettings::GetRarityColorForDarkTheme(rarity);

    hasProgress_ = !Constants::UserResource::IsGlobalResource(id);
    const auto [held, needed] = inventory_.GetItemProgress(id);
    auto& bar = node.Find<RoundedProgressBar>("ItemProgress");
    if (inventory_.IsMaxLevelItem(id))
        bar.SetProgress(1, 1, ProgressText::Max);
    else
        bar.SetProgress(held, needed);
}

Tween RewardDescription::FadeOut(float seconds) {
    Sequence fading;
    for (auto& line : node.Children()) fading.With(Animate(*line, line->alpha, 0, seconds));
    return fading;
}

Tween RewardDescription::SlideIn(float secondsForALine) {
    Sequence lines;
    lines.Then(SlideIn(node.Find("NameLine"), slideOffset, secondsForALine))
        .Then(SlideIn(node.Find("RarityLine"), slideOffset * -1.f, secondsForALine));
    if (hasProgress_) lines.Then(SlideIn(node.Find("ProgressLine"), slideOffset * -1.f, secondsForALine));
    return lines;
}

Tween RewardDescription::SlideIn(Node& line, Vec2 offset, float seconds) {
    return Sequence()
        .Call([this] { audio_.Play(Constants::Sound::UI::ITEM_DESCRIPTION); })
        .Then(Animate(line, line.alpha, 1, seconds))
        .With(Animate(line, line.contentShift, offset, {}, seconds))
        .With(Animate(line, line.place.scale, {0.8f, 0.8f}, {1, 1}, seconds));
}

}  // namespace mapwright
