#include "features/level_features/soft_upgrades/ui/UpgradeItem.h"

#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/level_features/soft_upgrades/SoftUpgradesTexts.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/WindowKit.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

using namespace Constants::Localization::SoftUpgrades;

constexpr std::string_view coinOfMap = "Resources/coin";  // stands for the currency that the map's cities pay

struct UpgradeItemSettings {
    UpgradeType type;
    std::string_view typeIcon;
    std::string_view icon;  // for an item that concerns no goods
    std::string_view titleKey, bonusKey;
};
constexpr UpgradeItemSettings itemSettings[] = {
    {UpgradeType::TradeBonusAll, coinOfMap, "Buildings/city", TRADE_ALL_TITLE, PRICE_BONUS},
    {UpgradeType::TradeBonusResource, coinOfMap, "Buildings/city", TRADE_TITLE, PRICE_BONUS},
    {UpgradeType::MapCoin, "Icons/hex", coinOfMap, MAP_COIN_TITLE, COINS_BONUS},
    {UpgradeType::Investor, "", "Items/investor_bag", INVESTOR_TITLE, COINS_BONUS},
    {UpgradeType::GeneratorSpeed, "Icons/bolt", "Buildings/sawmill", GENERATOR_TITLE, TIME_BONUS},
    {UpgradeType::WarehouseTransferSpeed, "Icons/bolt", "Buildings/warehouse", WAREHOUSE_TITLE, TIME_BONUS},
    {UpgradeType::ShipCapacityIncrease, "Icons/plus", "Transport/boat_red", SHIP_TITLE, CARGO_BONUS},
    {UpgradeType::RailwayCapacityIncrease, "Icons/plus", "Transport/locomotive", RAILWAY_TITLE, CARGO_BONUS},
};
static_assert(std::size(itemSettings) == NamesOf(UpgradeType{}).size());

}  // namespace

std::string UpgradeItem::AddressOf(std::string_view picture) const {
    const auto* coin = picture == coinOfMap ? resources_.TryGetResourceType(rules_.coin) : nullptr;
    return coin ? coin->icon : fmt::format("Assets/Pictures/{}.svg", picture);
}

void UpgradeItem::Setup(const SoftUpgradeItem& item) {
    item_ = &item;
    const auto& settings = *std::ranges::find(itemSettings, item.type, &UpgradeItemSettings::type);
    const auto* goods = resources_.TryGetResourceType(item.resourceId);
    node.Find<Image>("Icon").Set(goods ? goods->icon : AddressOf(settings.icon));
    node.Find("Type").SetActive(!settings.typeIcon.empty());
    if (!settings.typeIcon.empty()) node.Find<Image>("TypeIcon").Set(AddressOf(settings.typeIcon));
    node.Find("Goods").SetActive(goods != nullptr);
    if (goods) node.Find<Text>("Goods").SetKey(goods->localizationNameKey);
    node.Find<Text>("Name").SetKey(settings.titleKey);
    node.Find<Text>("Bonus").SetKey(settings.bonusKey, {std::to_string(item.NextLevelBonus())});
    if (item.CostsCrystals()) node.Get<Shape>().style.fill = Color::FromHex(0xF3E6FC);
    UpdateView();
}

void UpgradeItem::UpdateView() {
    const auto check = upgrades_.Check(*item_);
    const std::pair now(item_->currentStage, check);
    if (std::exchange(shown_, now) == now) return;
    if (auto* stages = node.TryFind("Stages")) ShowStages(*stages);
    auto& button = GetBuyButton().node;
    ShowCheck(button, check);
    button.interactable = !item_->IsBought();
    if (item_->IsBought()) return button.Find<Text>("Label").SetKey(Constants::Localization::Global::MAX_KEY);
    if (check.price.amount > 0) return;
    button.Get<Shape>().style.fill = Color::FromText("orange").value();
    button.Get<Shape>().style.edge = Color::FromHex(0xD9772B);
}

void UpgradeItem::ShowStages(Node& stages) {
    FillList(stages.Find("Stage"), std::views::iota(0, item_->MaxStage()),
             [this](Node& marker, int stage) { marker.Find("Reached").SetActive(stage < item_->currentStage); });
    const int bonus = item_->CurrentBonus();
    auto& words = node.Find<Text>("Bonus");
    words.SetKey({});
    words.Set(item_->IsBought()
                  ? fmt::format("{}%", bonus)
                  : fmt::format("{}% <color=#53E92F> +{}%</color>", bonus, item_->NextLevelBonus() - bonus));
}

Flow<> UpgradeItem::StartHideAnimation(float listSpaceDelta) {
    auto& button = GetBuyButton().node;
    button.catchesTouches = false;
    Animate(button, button.place.scale, {0, 0}, 0.2f);
    Animate(node, node.alpha, 0, 0.3f);
    co_await Animate(node, node.place.size.y, -listSpaceDelta, 0.3f);
}

Button& UpgradeItem::GetBuyButton() const { return node.Find<Button>("Buy"); }

}  // namespace mapwright
