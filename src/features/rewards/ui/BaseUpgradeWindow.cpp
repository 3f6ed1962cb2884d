#include "features/rewards/ui/BaseUpgradeWindow.h"

#include "engine/base/Log.h"
#include "engine/flow/Signals.h"
#include "engine/widgets/Particles.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "features/rewards/names/RewardsTexts.h"
#include "features/rewards/ui/ItemPictures.h"
#include "features/rewards/ui/RarityHeader.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/RarityText.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/UpgradePopupStars.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization::Inventory;

constexpr float vfxDuration = 1, upgradeAnimationLength = 0.7f, counterSeconds = 0.3f;
constexpr float glowTarget = 520;

std::string BonusText(const InventoryItem& item, float bonus) {
    return item.GetBonusText(std::nearbyint(bonus * 10'000) / 10'000);
}

std::string HeldOfNeeded(Amount held, Amount needed) {
    const auto color = held < needed ? ColorSettings::insufficientResourcesColor : ColorSettings::enoughResourcesColor;
    return fmt::format("<color={}>{}</color>/{}", color.Text(), ToKFormat(held), ToKFormat(needed));
}

void ShowHouseLevel(Node& side, int level) {
    ShowLevelStars(side.Find("Stars"), StarsOf(level));
    side.Find<Text>("Limit").SetKey(Texts::MAX_LVL, {std::to_string(level)});
}

}  // namespace

InventoryItem& BaseUpgradeWindow::Item() const { return *services_.inventory.TryGetItemByKey(key_); }
Inventory& BaseUpgradeWindow::Feature() const { return *services_.inventory.TryGetFeature(key_); }

bool BaseUpgradeWindow::IsButtonBlocked() const {
    return !Item().Exists() && !Feature().Upgrades().HasEnoughCardsForUpgrade(Item());
}

void BaseUpgradeWindow::OnCreate() { CloseOnBackground(*this); }

void BaseUpgradeWindow::OnShow() {
    if (!services_.inventory.TryGetItemByKey(key_)) {
        Log::Error(Row().id, "No inventory has the item {}", key_);
        return Close();
    }
    services_.markers.SetMarkersAsSeen(Item());
    shown.Start(IgnoreTapsUnderFinger(node.Find("UpgradeButton")));  // a card may have been tapped where it appears
}

void BaseUpgradeWindow::OnFocus() {
    if (!services_.inventory.TryGetItemByKey(key_)) return Close();
    focused.Add(node.Find<Button>("UpgradeButton").Clicked.Connect([this] {
        if (!isPriceStale_) UpgradeItem();
    }));
    focused.Add(Feature().Upgrades().OnItemUpgraded.Connect([this](InventoryItem& item) {
        if (item.Key() == key_) ShowUpgradeAnimation();
    }));
    ResetAnimatedObjects();
    Redraw();
}

// --- What it shows

void BaseUpgradeWindow::Redraw() {
    RedrawScreenVisual();
    SetupPanels();
    OfferTriggers();
}

void BaseUpgradeWindow::RedrawScreenVisual() {
    const auto& item = Item();
    const auto& settings = item.settings;
    ColorHeader(node.Find("Header"), settings.itemRarity);
    node.Find<Text>("Title").SetKey(settings.localizationTitleKey);
    node.Find<Image>("ItemFrame").Set(Feature().Rules().settings.BackOf(settings.itemRarity));
    node.Find<Image>("ItemImage").Set(settings.icon);
    auto& rarity = node.Find<Text>("ItemRarity");
    rarity.Set(ToLocalisedFormat(settings.itemRarity));
    rarity.style.color = ColorSettings::GetRarityColorForLightTheme(settings.itemRarity);
    node.Find<Text>("ItemDescription").SetKey(settings.descriptionKey);
    node.Find<Text>("ItemLevel")
        .SetKey(item.upgradeInfo.isInfinite ? Texts::UPGRADE_LVL_INFINITE : Texts::UPGRADE_LVL,
                {std::to_string(item.Level()), std::to_string(item.MaxLevel())});
    SetUpgradeButton();
    SetBarPanel();
    isPriceStale_ = false;
}

void BaseUpgradeWindow::SetUpgradeButton() {
    auto& button = node.Find("UpgradeButton");
    const bool isBlocked = IsButtonBlocked(), isMax = Item().IsMaxLevel();
    button.Get<Shape>().muted = isBlocked || !Feature().Upgrades().IsItemCanBeUpgraded(Item());
    button.interactable = isBlocked || !isMax;
    button.Find<Text>("Label").SetKey(isBlocked ? Texts::LOCK
                                      : isMax   ? Constants::Localization::Global::MAX_KEY
                                                : Texts::UPGRADE_LABEL);
}

void BaseUpgradeWindow::SetBarPanel() {
    const auto& item = Item();
    const auto currency = Feature().Rules().currency;
    node.Find("PriceBar").SetActive(!item.IsMaxLevel() && !IsButtonBlocked());
    node.Find<Text>("CardsCount").Set(HeldOfNeeded(item.cards.Count(), item.CardLevelUpPrice()));
    node.Find<Text>("StarsCount").Set(HeldOfNeeded(services_.wallet.GetAmount(currency), item.LevelUpPrice()));
    node.Find("StarsBar").SetActive(item.LevelUpPrice() > 0);
    ShowPricePictures(node, Feature(), item, services_.resources);
}

void BaseUpgradeWindow::SetupPanels() {
    const auto& item = Item();
    node.Find("PanelWithHouse").SetActive(item.settings.BoostsBuildings());
    if (item.settings.BoostsBuildings()) InitPanelWithHouse();

    node.Find<Text>("Apply").SetKey(item.settings.applyKey);
    node.Find("BoostIcon").SetActive(!item.settings.iconDescription.empty());
    node.Find<Image>("BoostIcon").Set(item.settings.iconDescription);
    node.Find<Text>("CurrentBonus").Set(BonusText(item, item.CalculateBonusForLevel(item.Level())));
    node.Find<Text>("NextBonus").Set(BonusText(item, item.CalculateBonusForLevel(item.Level() + 1)));
    for (auto* name : {"NextBonus", "BonusArrow"}) node.Find(name).SetActive(!item.IsMaxLevel());
}

void BaseUpgradeWindow::InitPanelWithHouse() {
    const auto& item = Item();
    std::vector<std::string> pictures;
    for (auto* resource : services_.resources.ResourceTypes()) {
        if (resource->productionType != item.settings.resourceProductionTypeBlock) continue;
        auto* building = services_.buildings.GetDataByResource(resource->guid);
        if (building && !building->buildingImage.empty()) pictures.push_back(building->buildingImage);
    }
    FillList(node.Find("House"), pictures,
             [](Node& house, const std::string& picture) { house.Get<Image>().Set(picture); });

    const auto& table = item.upgradeInfo;
    ShowHouseLevel(node.Find("CurrentLevelStars"), table.GetBlockHouseLevel(item.Level()));
    const int nextBlock = table.GetNextBlockItemLevel(item.Level());
    const bool nextLevelLifts = item.Level() + 1 >= nextBlock;
    for (auto* name : {"NextLevelStars", "StarArrow"}) node.Find(name).SetActive(nextLevelLifts);
    if (nextLevelLifts) ShowHouseLevel(node.Find("NextLevelStars"), table.GetBlockHouseLevel(nextBlock));
}

void BaseUpgradeWindow::OfferTriggers() {
    const auto& item = Item();
    if (item.IsMaxLevel() || !item.settings.needToShowOfferAfterUpgrade) return;
    if (!Feature().Upgrades().HasEnoughCardsForUpgrade(item))
        services_.signals.Get<NotEnoughResourceOnUpgradeSignal>().Raise({key_});
}

// --- The upgrade

void BaseUpgradeWindow::ShowUpgradeAnimation() {
    EndAnimation();
    isPriceStale_ = true;
    services_.audio.Play(Constants::Sound::UI::ITEM_UPGRADE);
    node.Find<Particles>("UpgradeEffect").effect.Play();
    auto& card = node.Find("ItemFrame");
    Punch(card, card.drawnScale, 0.18f, 0.5f, 4);

    Sequence animation;
    animation.Pause(vfxDuration - upgradeAnimationLength).Call([this] { RedrawScreenVisual(); });
    animation_ = animation.At(0, AnimateTextCounters()).OnComplete([this] { Redraw(); });
}

std::vector<BaseUpgradeWindow::Counter> BaseUpgradeWindow::Counters() const {
    const auto& item = Item();
    const auto bonusAt = [&](int step) { return item.CalculateBonusForLevel(item.Level() + step); };
    // The bonus of a tool counts up in tenths.
    const auto words = [&item](float bonus) {
        return BonusText(item, item.settings.BoostsBuildings() ? std::nearbyint(bonus * 10) / 10 : bonus);
    };
    return {{"CurrentBonus", bonusAt(-1), bonusAt(0), words}, {"NextBonus", bonusAt(0), bonusAt(1), words}};
}

Tween BaseUpgradeWindow::AnimateTextCounters() {
    constexpr float swellAt = 0.2f, shrinkAt = 0.4f, scaleSeconds = upgradeAnimationLength / 4;
    Sequence counters;
    for (auto name : Glows()) {
        auto& glow = node.Find(name);
        counters.At(vfxDuration - upgradeAnimationLength, Animate(glow, glow.place.position.x, glowTarget,
                                                                  upgradeAnimationLength, {.ease = Ease::InOutSine}));
    }
    for (auto& counter : Counters()) {
        auto& text = node.Find<Text>(counter.text);
        const auto show = [&text, words = counter.words](float bonus) { text.Set(words(bonus)); };
        show(counter.before);  // after a purchase the window has drawn the new level already
        counters.At(swellAt, Animate(text, text.node.place.scale, {1.3f, 1.3f}, scaleSeconds))
            .With(Animate(text, show, counter.before, counter.after, counterSeconds))
            .At(shrinkAt, Animate(text, text.node.place.scale, {1, 1}, scaleSeconds));
    }
    return counters;
}

void BaseUpgradeWindow::ResetAnimatedObjects() {
    for (auto name : Glows()) node.Find(name).place.position.x = -glowTarget;
    for (auto& counter : Counters()) node.Find(counter.text).place.scale = {1, 1};
}

// An animation that is cut short still ends with a redraw.
void BaseUpgradeWindow::EndAnimation() {
    const bool isCutShort = animation_.IsPlaying();
    animation_.Stop();
    if (node.Removed() || !services_.inventory.TryGetItemByKey(key_)) return;
    ResetAnimatedObjects();
    if (isCutShort) Redraw();
}

}  // namespace mapwright
