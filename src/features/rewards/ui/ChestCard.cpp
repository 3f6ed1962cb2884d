#include "features/rewards/ui/ChestCard.h"

#include <ranges>

#include "engine/widgets/Particles.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "features/rewards/names/RewardsTexts.h"
#include "features/rewards/ui/SliderProgressBar.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/RarityText.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/core/texts/NumberText.h"
#include "shell/ui/TextCounterExtension.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization;

constexpr float counterAnimationDuration = 0.3f, timeToMove = 0.4f, timeToShowDescription = 0.4f;
constexpr float timeToMoveBonusCount = 0.5f, timeToStartAnimation = 0.5f;
constexpr Vec2 wayAside{-200, 0};

// The effects that celebrate a revealed card, from common to legendary.
constexpr struct {
    int sparks;
    float rays;  // their size
    std::string_view sound;
    bool hasConfetti = false;
} celebrations[] = {{10, 0.7f, ""},
                    {16, 0.8f, ""},
                    {26, 1, "card_rare"},
                    {40, 1.25f, "card_epic", true},
                    {64, 1.6f, "card_legendary", true}};

}  // namespace

ChestCard::ChestCard(Node& owner, InventoryRepository& inventory, const InventoryNotificationService& markers,
                     WalletService& wallet, const ResourceSettingsProvider& resources, IAudioService& audio)
    : Component(owner),
      inventory_(inventory),
      markers_(markers),
      wallet_(wallet),
      resources_(resources),
      audio_(audio) {}

void ChestCard::Fields(RecordFields& field) {
    field("sizeItem", sizeItem);
    field("sizeStar", sizeStar);
}

Tween ChestCard::CreateShowSequence(const ChestItem& loot) {
    InitFace({loot.id, loot.amount});
    if (auto* item = inventory_.TryGetItemByKey(loot.id))
        InitDescriptionAsItem(*item, loot.amount);
    else
        InitDescriptionAsResource(loot.id);
    node.Find("BonusSlot").SetActive(loot.bonusAmount > 0);

    Sequence reveal;
    reveal.Then(TurnOver())
        .With(AnimateTextCounter(node.Find<Text>("Count"), 0, loot.amount - loot.bonusAmount, counterAnimationDuration,
                                 "x"))
        .Then(AnimateTextCounterWithIcon(node.Find<Text>("BonusCount"), 0, loot.bonusAmount,
                                         std::string(Constants::Icons::CARDS_BAG), counterAnimationDuration, "+"))
        .Pause(timeToStartAnimation)
        .Then(Animate(node, node.place.position, node.place.position + wayAside, timeToMove))
        .Then(ShowDescription());
    if (loot.bonusAmount > 0) reveal.Then(AddBonus(loot));
    return reveal.Pause(timeToStartAnimation);
}

Tween ChestCard::OpenCardOnly(const RewardData& reward) {
    InitFace(reward);
    node.SetActive(true);
    const auto held = inventory_.TryConvertCard(reward).value_or(reward);
    auto prefix = held.Guid == reward.Guid ? "x" : fmt::format("+{}", Constants::Icons::GetIconForResource(held.Guid));
    return AnimateTextCounter(node.Find<Text>("Count"), 0, held.Amount, counterAnimationDuration, prefix);
}

Tween ChestCard::TurnOver(float seconds) {
    auto& face = node.Find("Face");
    face.place.tilt.y = 90;
    return Sequence()
        .Call([this] { Shine(); })
        .Then(Animate(face, face.place.tilt.y, 0, seconds))
        .With(Animate(face, face.place.scale, {1.3f, 1.3f}, {1, 1}, seconds * 2, {.ease = Ease::OutBack}));
}

void ChestCard::InitFace(const RewardData& reward) {
    id_ = reward.Guid;
    auto& picture = node.Find<Image>("Picture");
    const auto* item = inventory_.TryGetItemByKey(id_);
    if (item)
        picture.Set(item->settings.TryGetSmallIcon());
    else if (auto* resource = resources_.TryGetResourceType(id_))
        picture.Set(resource->icon);
    const float size = item ? sizeItem : sizeStar;
    picture.node.SetSize({size, size});
    node.Find("NewItem").SetActive(item && markers_.IsNewMarkerVisible(*item));
    node.Find("Count").SetActive(item || reward.Amount >= 1);
}

void ChestCard::InitDescriptionAsResource(ResourceId resource) {
    node.Find("BarToResources").SetActive(true);
    node.Find<Text>("Name").SetKey(Texts::ChestPopup::GetKeyForResource(resource));
    node.Find<Text>("BarLine").SetKey(Texts::ChestPopup::INVENTORY);
    node.Find<Text>("Rarity").SetKey(Texts::ChestPopup::RESOURCE);
    node.Find<Shape>("Rarity").style.fill = ColorSettings::GetRarityHeaderColor(Rarity::Common);
    node.Find<Text>("Balance").Set(ToKFormat(wallet_.GetAmount(resource)));
    node.Find<Image>("BalanceIcon").Set(node.Find<Image>("Picture").picture);
}

void ChestCard::InitDescriptionAsItem(const InventoryItem& item, Amount count) {
    node.Find<Text>("Name").SetKey(item.settings.localizationTitleKey);
    node.Find<Text>("Rarity").Set(ToLocalisedFormat(item.settings.itemRarity));
    node.Find<Shape>("Rarity").style.fill = ColorSettings::GetRarityHeaderColor(item.settings.itemRarity);
    node.Find<Text>("BarLine").SetKey(item.IsMaxLevel() ? Texts::Global::MAX_KEY : Texts::ChestPopup::NEXT_LEVEL);

    auto& bar = node.Find<SliderProgressBar>("BarToCard");
    bar.node.SetActive(true);
    const int price = item.IsMaxLevel() ? 0 : item.CardLevelUpPrice();
    bar.SetProgress(item.cards.Count(), price);
    if (auto held = inventory_.TryConvertCard({item.Key(), count}); held && item.IsMaxLevel())
        bar.ProgressLabel().Set(
            fmt::format("+{}{}", ToKFormat(held->Amount), Constants::Icons::GetIconForResource(held->Guid)));
    else if (price == 0)
        bar.ProgressLabel().Set(ToKFormat(item.cards.Count()));
}

void ChestCard::Shine() {
    const auto rarity = inventory_.GetRarity(id_);
    const auto& celebration = celebrations[ToWeight(rarity)];
    const auto color = ColorSettings::GetRarityColorForDarkTheme(rarity);
    auto& light = node.Find("Light");
    light.ForEach<Image>([&](Image& glow) { glow.style.tint = color; });
    light.place.scale = {celebration.rays, celebration.rays};

    auto& burst = node.Find<Particles>("Burst");
    if (!burst.effect.sources.empty()) burst.effect.sources.back().burst = celebration.sparks;
    for (auto& source : burst.effect.sources)
        for (auto& shade : source.colors | std::views::drop(1)) shade = {color.r, color.g, color.b, shade.a};

    node.Find("Confetti").SetActive(celebration.hasConfetti);
    for (auto* part : {&light, &burst.node, &node}) part->SetActive(true);
    if (!celebration.sound.empty()) audio_.Play(celebration.sound);
}

Tween ChestCard::ShowDescription() {
    node.Find("Description").SetActive(true);
    const auto grow = [this](std::string_view name) {
        auto& part = node.Find(name);
        part.place.scale = {};
        return Animate(part, part.place.scale, {1, 1}, timeToShowDescription);
    };
    return Sequence()
        .Call([this] { audio_.Play(Constants::Sound::UI::ITEM_DESCRIPTION); })
        .Then(grow("Name"))
        .Then(grow("Rarity"))
        .With(grow("BarLine"))
        .With(grow("Bars"));
}

// Slides the bonus under the amount, which then counts up further and moves back to the middle.
Tween ChestCard::AddBonus(const ChestItem& loot) {
    auto &counts = node.Find("Counts"), &slot = node.Find("BonusSlot");
    const auto slide = [&slot](float part) { slot.contentShift.x = -part * slot.Size().x; };
    return Sequence()
        .Then(Animate(slot, slide, 0, 1, timeToMoveBonusCount))
        .Pause(timeToStartAnimation)
        .Call([&] {
            counts.contentShift.x = -slot.Size().x / 2;
            slot.SetActive(false);
        })
        .Then(AnimateTextCounter(node.Find<Text>("Count"), loot.amount - loot.bonusAmount, loot.amount,
                                 counterAnimationDuration, "x"))
        .Then(Animate(counts, counts.contentShift.x, 0, timeToMoveBonusCount))
        .Pause(timeToMove);
}

}  // namespace mapwright
