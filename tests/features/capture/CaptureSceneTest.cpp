#include "RealGame.h"
#include "features/capture/event/CtDataLayer.h"
#include "services/core/ids/ContentNames.h"
#include "world/economy/OpenHexCommand.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

class CaptureSceneTest : public testing::Test {
protected:
    void Enter(std::string_view scene) {
        game.application.commands.Run(fmt::format("scene {}", scene));
        game.tester.Run(8);
        ASSERT_EQ(game.application.scenes.Active()->name, scene);
    }

    RealGame game;
};

}  // namespace

// By a real finger: a hex is captured for the event's coins, and the main map goes on as it was left.
TEST_F(CaptureSceneTest, IsEnteredPlayedAndLeft) {
    const Amount mainCoins = game.Get<WalletService>().Coin().Count();
    const int mainHexes = game.Get<Map>().OpenCount();
    Enter(Constants::Scene::CAPTURE_TERRITORIES);
    EXPECT_TRUE(game.Get<CtDataLayer>()->hasSeenStartAnimation);
    const auto tiles = game.Get<Map>().Tiles();
    const Hex hex = std::ranges::find(tiles, true, &HexTile::allowOpen)->hex;
    auto& coins = game.Get<WalletService>().Coin();
    const auto price = game.Get<OpenHexCommand>().Check(hex).price;
    coins.Set(price.amount + 50);
    game.tester.Tap(game.PointOf(hex));
    game.tester.Run(0.5f);
    EXPECT_EQ(game.Get<Map>().At(hex).owner, "Player");
    EXPECT_EQ(coins.Count(), 50);

    Enter(Constants::Scene::GAMEPLAY);
    EXPECT_EQ(game.Get<WalletService>().Coin().Count(), mainCoins);
    EXPECT_EQ(game.Get<Map>().OpenCount(), mainHexes);
    Enter(Constants::Scene::CAPTURE_TERRITORIES);
    EXPECT_EQ(game.Get<Map>().At(hex).owner, "Player");
}

}  // namespace mapwright
