#pragma once
#include "SmallGame.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/persistence/DatabaseService.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {

// A game with a forest, a sawmill and a city, and with the helpers that the tests of boosters, the investor and
// absences share.
class SideIncomeGame : public SmallGame, public testing::Test {
public:
    static inline const Hex forest{-2, 0}, sawmill{0, -2}, city{2, 0};

    SideIncomeGame() {
        settings.globalResources =
            ResourcesSettings{{{.guid = Constants::UserResource::COIN, .icon = "Assets/Pictures/Resources/coin.svg"}}};
        Place("Forest", forest);
        Place("Sawmill", sawmill);
        Place("City", city);
    }

    ResourceStorage& Purse(ResourceId currency) { return *Get<WalletService>().TryGetStorage(currency); }
    Amount Coins() { return Get<WalletService>().Coin().Count(); }
    InventoryItem& Item(std::string_view type) { return *Get<InventoryFeature>().TryGetItemByType(type); }
    void RaiseToTop(std::string_view type) {
        while (!Item(type).IsMaxLevel()) Item(type).LevelUp();
    }
    void Run(std::string_view command) { game->application.commands.Run(command); }
    void Tap(std::string_view name) { game->tester.Tap(name); }
    std::string Stored(std::string_view record) { return Get<DatabaseService>().TryReadRaw(record).value_or(""); }
    void EndAd(bool isWatched = true) {
        ads.OnRewardedStateClose.Raise(isWatched);
        Play(0.4f);
    }
    void RestartScene() {
        Get<SceneManagerService>().RestartCurrentScene();
        Play(1);
        ASSERT_TRUE(ReachMap(game->application));
    }
};

}  // namespace mapwright
