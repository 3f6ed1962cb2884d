#include "features/rewards/ui/InventoryWindowCard.h"

#include "engine/data/Localization.h"
#include "engine/widgets/Buttons.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "features/rewards/ui/SliderProgressBar.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/core/texts/NumberText.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization::Global;

std::string BonusLine(const InventoryItem& item, float bonus, std::string_view coin) {
    namespace Types = InventoryItemTypes;
    namespace Icons = Constants::Icons;
    const auto& type = item.settings.itemType;
    if (type == Types::SPEED_BOOSTER_DURATION)
        return fmt::format("{} {}{}", Icons::TIMER, ToDecimalText(bonus / 60, 3), Localized(Texts::MINUTES_KEY));
    constexpr std::pair<std::string_view, std::string_view> signs[] = {{Types::BAG_WITH_CARDS, Icons::INVENTORY_CARDS},
                                                                       {Types::SPEED_BOOSTER_MULTIPLIER, Icons::SPEED},
                                                                       {Types::INVESTOR_CRYSTAL_CHANCE, Icons::CRYSTAL},
                                                                       {Types::STAR_WATCH, Icons::STAR},
                                                                       {Types::BACKPACK, Icons::SPEED}};
    const auto* sign = std::ranges::find_if(signs, [&](auto& row) { return row.first == type; });
    return fmt::format("{} {}", sign == std::end(signs) ? coin : sign->second, item.GetBonusText(bonus));
}

}  // namespace

void InventoryWindowCard::UpdateVisuals(Data data) {
    data_ = std::move(data);
    const auto& item = *data_.item;
    const bool isLocked = !item.IsReceived(), isMax = item.IsMaxLevel();
    node.name = IdToGuidConverter::GetId(item.Key());
    for (auto [name, picture] : {std::pair{"Background", data_.backgroundIcon}, {"Picture", item.settings.icon}}) {
        auto& image = node.Find<Image>(name);
        image.Set(picture);
        image.node.alpha = isLocked ? 0.7f : 1;
    }
    node.Find<Image>("Picture").muted = isLocked;
    node.Find("Locked").SetActive(isLocked);
    node.Find("Unlocked").SetActive(!isLocked);
    node.Find("New").SetActive(data_.isNew);
    node.Find("UpArrow").SetActive(data_.isArrowVisible);
    node.Find("Bonus").SetActive(data_.bonus > 0);
    node.Find<Text>("Bonus").Set(BonusLine(item, data_.bonus, data_.coin));
    node.Find<Text>("Level").SetKey(Texts::LVL_KEY, {std::to_string(item.Level())});
    node.Find<SliderProgressBar>("ProgressBar").SetProgress(item.cards.Count(), item.CardLevelUpPrice());
    node.Find("MaxLevel").SetActive(isMax);
    for (auto* name : {"Level", "ProgressBar"}) node.Find(name).SetActive(!isMax);
    click_ = node.Get<Button>().Clicked.Connect(data_.clickAction);
}

}  // namespace mapwright
