#include "debug/AutoPlayer.h"
#include "features/level_features/map_chests/MapChestFeature.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"

namespace mapwright {

void AutoPlayer::PickUpCoins() {
    auto& coins = scene_.Get<MapCoinsFeature>();
    while (!coins.MapCoins().empty()) coins.CollectCoin(coins.MapCoins().front().hex);
}

// Opens free chests, and dismisses those that ask for an ad or money: they would keep new ones from appearing.
bool AutoPlayer::OpenMapChest() {
    auto& chests = scene_.Get<MapChestFeature>();
    for (auto chest : chests.Chests()) {
        if (scene_.Get<Map>().At(chest.hex).allowOpen) continue;  // a tap there would buy the hex
        if (chests.ProcessMapChest(chest, ChestChoice::Declined).IsRefused()) return false;
        Note(chest.chestType == MapChestType::Free ? "opens a chest on the map" : "sends a chest on the map away",
             DeedKind::Pastime);
        return true;
    }
    return false;
}

// Buys upgrades for coins once their goods are made, if the price is small compared with the player's income or coins.
// When no land is left to buy, it may spend all coins on them.
bool AutoPlayer::BuySoftUpgrade() {
    constexpr double mostMinutesOfIncome = 1.25, mostOfThePurse = 0.25;
    auto& upgrades = scene_.Get<SoftUpgradesService>();
    const auto& map = scene_.Get<Map>();
    const auto coins = static_cast<double>(scene_.Get<WalletService>().Coin().Count());
    const bool hasAllLand = map.OpenCount() == std::ssize(map.Tiles());
    const double most = std::max(mostMinutesOfIncome * static_cast<double>(scene_.Get<GpmService>().Gpm()),
                                 (hasAllLand ? 1 : mostOfThePurse) * coins);
    for (auto& item : upgrades.GetNotBoughtUpgrades()) {
        auto makesIt = [&](const Building& building) {
            return building.connectable.isConnectedFrom && building.data->producedResource == item.resourceId;
        };
        const bool isWorthIt = !item.CostsCrystals() && static_cast<double>(item.Price()) <= most &&
                               (item.resourceId.Empty() || std::ranges::any_of(buildings_.All(), makesIt));
        if ((!isWorthIt && !upgrades.IsItemFree(item.id)) || upgrades.TryBuyItem(item).IsRefused()) continue;
        Note(fmt::format("buys soft upgrade {}, {}", item.id, NameOf(item.type)));
        return true;
    }
    return false;
}

}  // namespace mapwright
