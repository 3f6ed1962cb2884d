#include "RealGame.h"
#include "app/LevelWithoutWindow.h"
#include "engine/data/TemporaryFolder.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

TEST(GrowingPrices, TheGameAndALevelWithoutWindowAskTheSameOfTheThirdLevel) {
    RealGame game;
    game.Get<FinishLevelCommand>().ForceCompleteLevels(2);
    game.tester.Run(8);
    const auto& level = game.Get<LevelData>();
    EXPECT_FLOAT_EQ(game.Get<PriceIncrementDataLayer>().GetTilePriceIncrement(), 1.44f);
    EXPECT_EQ(game.Get<WalletService>().Coin().Count(), Truncate(static_cast<float>(level.moneyOnStart) * 1.44f));

    auto hexPrice = [](auto& scene) {
        return scene.template Get<ITilePriceCalculationService>().CalculateCloseTilePrice(2, 3).amount;
    };
    TemporaryFolder one, other;
    LevelWithoutWindow inItsPlace(level.name, Files(one.Path())), asTheFirst(level.name, Files(other.Path()), 0);
    EXPECT_EQ(hexPrice(game), hexPrice(inItsPlace));
    EXPECT_NEAR(static_cast<double>(hexPrice(game)) / static_cast<double>(hexPrice(asTheFirst)), 1.44, 0.05);
}

}  // namespace
}  // namespace mapwright
