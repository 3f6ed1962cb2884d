#include <gmock/gmock.h>

#include "app/CaptureWithoutWindow.h"
#include "debug/AutoPlayer.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/TemporaryFolder.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/connections/ConnectionsService.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

constexpr std::string_view me = "Player";
constexpr std::int64_t hour = 3600;

class CaptureRunTest : public testing::Test {
protected:
    CaptureRunTest() { Random::Seed(3); }

    CaptureWithoutWindow& Visit(std::int64_t secondsAway, std::string_view name = "CT Level 1") {
        level.reset();
        return level.emplace(name, Files(folder.Path()), secondsAway);
    }
    template <class Service>
    Service& Get() {
        return level->Get<Service>();
    }
    // Plays some days in short visits. Returns how much more land the player then holds than the strongest bot.
    int LeadAfterDaysOfPlay() {
        for (int visit = 0; visit < 6; ++visit) {
            AutoPlayer(*level).Compete(1800);
            Visit(10 * hour);
        }
        return Land(me) - std::max({Land("bot_1"), Land("bot_2"), Land("bot_3")});
    }
    int Land(std::string_view owner) { return level->GetMap().OwnedCount(owner); }
    const HexTile& First(auto condition) {
        const auto tiles = level->GetMap().Tiles();
        return *std::ranges::find_if(tiles, condition);
    }
    // Draws a line from the player's first mine to their city, over their own land.
    const MapConnection& DrawFirstLine() {
        auto& mine = Own(BuildingTypes::Mine);
        Get<ConnectionsService>().Create(mine, Own(BuildingTypes::City));
        return *Get<ConnectionsService>().AllConnections().back();
    }
    Building& Own(BuildingTypes type) {
        for (auto* building : Get<CtMapBuildingInfo>().BuildingsOf(me))
            if (building->Type() == type) return *building;
        throw std::logic_error("The player has no such building");
    }

    TemporaryFolder folder;
    std::optional<CaptureWithoutWindow> level;
};

}  // namespace

TEST_F(CaptureRunTest, AnActivePlayerCanWinAndAnIdleOneLoses) {
    Visit(0);
    EXPECT_GT(LeadAfterDaysOfPlay(), 0);

    TemporaryFolder other;
    level.emplace("CT Level 1", Files(other.Path()), 72 * hour);
    EXPECT_LT(Land(me), std::min({Land("bot_1"), Land("bot_2"), Land("bot_3")}));
    level.reset();
}

// Land costs such a player more, but their tools are better.
TEST_F(CaptureRunTest, WhoHasFinishedManyLevelsCanWinAsWell) {
    DatabaseService(folder.Path())
        .WriteRaw({{std::string(Constants::Database::CT_EVENT),
                    R"({"completeLevelAtStartEvent": 30, "completedLevelsCountAfterHubVersion": 30})"}});
    Visit(0);
    for (auto& item : Get<InventoryFeature>().Items())
        while (item.Level() < 9) item.LevelUp();
    EXPECT_GT(LeadAfterDaysOfPlay(), 0);
}

// Late in a run, rivals hold the land around the player's home, which then costs several times as much.
TEST_F(CaptureRunTest, FirstCoinsBuyAHandfulOfHexesHoweverLateThePlayerComes) {
    for (auto& data : GameSettings::Load(Files(folder.Path())).levels.ctLevels)
        for (int hoursLate : {0, 8, 24, 60}) {
            TemporaryFolder other;
            level.emplace(data.name, Files(other.Path()), hoursLate * hour);
            Amount sum = 0, count = 0;
            for (auto& tile : level->GetMap().Tiles()) {
                if (!tile.allowOpen) continue;
                sum += Get<ITilePriceCalculationService>().CalculateNextTilePrice(tile).amount;
                ++count;
            }
            EXPECT_GE(level->Coins() * count, 6 * sum) << data.name << " after " << hoursLate << " hours";
            level.reset();
        }
}

TEST_F(CaptureRunTest, HexesChangeHandsWithWhatStandsOnThem) {
    Visit(0);
    auto& map = level->GetMap();
    auto& hexes = Get<OpenHexCommand>();
    auto& coins = level->Get<WalletService>().Coin();
    EXPECT_TRUE(coins.Resource() == CtConstants::Resource::COIN);

    // Next to their own land, players may take any hex but a home.
    coins.Set(100'000);
    for (int more = 0; more < 10; ++more) hexes.OpenHexForFree(First([](auto& tile) { return tile.allowOpen; }).hex);
    const Hex next = First([](auto& tile) { return tile.allowOpen; }).hex;
    const Amount free = hexes.Check(next).price.amount;
    hexes.Capture(next, "bot_1");
    const Amount enemyPrice = hexes.Check(next).price.amount;
    EXPECT_GT(enemyPrice, free);
    ASSERT_EQ(hexes.TryOpenHex(next), Refusal::None);
    EXPECT_EQ(map.At(next).owner, me);
    EXPECT_EQ(coins.Count(), 100'000 - enemyPrice);
    EXPECT_EQ(hexes.TryOpenHex(next), Refusal::NotAvailable);
    const Hex home = First([](auto& tile) { return tile.isHome && tile.owner == "bot_2"; }).hex;
    for (Hex hex : home.Neighbours())
        if (map.Find(hex)) hexes.OpenHexForFree(hex);
    EXPECT_FALSE(map.At(home).allowOpen);

    // A building that changes hands starts afresh, and lines over lost land break.
    auto& factory = *std::ranges::find_if(Get<Buildings>().All(),
                                          [](auto& building) { return building.Type() == BuildingTypes::Factory; });
    hexes.OpenHexForFree(factory.hex);
    Get<Buildings>().LevelUp(factory);
    factory.generator->out->Add(5);
    hexes.Capture(factory.hex, "bot_3");
    EXPECT_EQ(factory.level, 1);
    EXPECT_TRUE(factory.generator->out->Empty());
    EXPECT_EQ(Get<UpgradeBuildingCommand>().Check(factory), Refusal::NotAvailable);
    EXPECT_THAT(Get<CtMapBuildingInfo>().BuildingsOf("bot_3"), testing::Contains(&factory));
    EXPECT_THAT(Get<CtMapBuildingInfo>().BuildingsOf(me), testing::Not(testing::Contains(&factory)));

    const auto line = DrawFirstLine().id;
    hexes.Capture(Own(BuildingTypes::Mine).hex, "bot_1");
    EXPECT_FALSE(Get<ConnectionsService>().Find(line));
}

TEST_F(CaptureRunTest, TheNextVisitFindsTheMapAsItWasAndANewRunBeginsAnew) {
    Visit(0);
    DrawFirstLine();
    const Hex next = First([](auto& tile) { return tile.allowOpen; }).hex;
    Get<OpenHexCommand>().OpenHexForFree(next);
    const Hex lost = First([](auto& tile) { return !tile.open; }).hex;
    Get<OpenHexCommand>().Capture(lost, "bot_2");
    level->Get<WalletService>().Coin().Set(7);
    const auto bots = WriteJson(Get<CtDataLayer>()->run.botData);

    Visit(0);
    EXPECT_EQ(level->GetMap().At(next).owner, me);
    EXPECT_EQ(level->GetMap().At(lost).owner, "bot_2");
    EXPECT_TRUE(Get<ConnectionsService>().HasConnection(Own(BuildingTypes::Mine), Own(BuildingTypes::City)));
    EXPECT_EQ(level->Coins(), 7);
    EXPECT_EQ(WriteJson(Get<CtDataLayer>()->run.botData), bots);

    level.reset();
    {
        DatabaseService database(folder.Path());
        SaveService saves(database);
        EventMapRules().openPlayState(saves)->FinishLevel("CT Level 1");
    }
    Visit(0);
    EXPECT_TRUE(level->GetMap().At(next).owner.empty());
    EXPECT_GT(level->Coins(), 7);
}

// The intervals of a bot's next turns have to fit into the absence. Each is `step` seconds longer than the last.
TEST_F(CaptureRunTest, BotsOweTheTurnsThatFitIntoAnAbsence) {
    Visit(0);
    const struct {
        int step, turns;
        float left;
        std::int64_t away;
        int captures, cities;
    } cases[] = {{30, 2, 30, 200, 1, 0}, {30, 2, 30, 90, 1, 0},      {30, 2, 30, 89, 0, 0},
                 {30, 2, 100, 95, 0, 0}, {30, 0, 30, 10'800, 26, 2}, {0, 0, 0, 10'800, 0, 0}};
    for (auto& each : cases) {
        const CtBotGroupConfig group{.eventEnemyTurnStep = each.step,
                                     .attackConfig = CtBotGroupAttackConfig{},
                                     .upgradeConfig = CtBotGroupUpgradeConfig{.neededTurnsToUpgradeCity = 12}};
        const CtBot bot(group, {.botId = "bot_1", .currentTurnTime = each.left, .turnCount = each.turns}, false,
                        Get<CtBotView>(), Get<CtBotHands>());
        const auto owed = bot.GetOfflineActionData(each.away);
        EXPECT_EQ(owed.captureCount, each.captures) << each.away;
        EXPECT_EQ(owed.cityUpgradeCount, each.cities) << each.away;
    }
}

TEST_F(CaptureRunTest, BotsTakeTheirTurnsAndConnectWhatTheyHold) {
    Visit(0);
    auto& bot = Get<CtBotService>().Bots().front();
    const auto id = bot.Data().botId;
    const float first = bot.Data().currentTurnTime;
    const int land = Land(id);
    bot.Tick(first - 0.5f);
    EXPECT_EQ(Land(id), land);
    bot.Tick(100);
    EXPECT_EQ(Land(id), land + 1);
    EXPECT_EQ(bot.Data().currentTurnTime, first) << "the second interval is as long as the first";
    auto& lines = Get<ConnectionsService>().AllConnections();
    EXPECT_TRUE(std::ranges::any_of(lines, [&](auto& line) { return level->GetMap().At(line->from->hex).owner == id; }))
        << "its first mine stands at its city";
}

TEST_F(CaptureRunTest, ABotWithoutLandIsReportedOnce) {
    Visit(0);
    auto& bot = Get<CtBotService>().Bots().front();
    for (auto& tile : level->GetMap().Tiles())
        if (tile.owner == bot.Data().botId) Get<OpenHexCommand>().Capture(tile.hex, me);
    Log::Capture log;
    for (int turn = 0; turn < 3; ++turn) bot.Tick(1e6f);
    EXPECT_EQ(log.Take().size(), 1u);
}

TEST_F(CaptureRunTest, BotsWithoutAWholeGroupPlayLikeThoseOfAnotherLevel) {
    Log::Capture log;
    level.emplace("CT Level 1", Files(folder.Path()), 10 * hour, [](KwoWrapperGameConfig& config) {
        auto document = *Json::Parse(config.captureTerritoriesConfigJson);
        auto* groups = document.Find("botConfig")->Find("CT Level 1")->Find("botGroups");
        groups->Set("hard", Json::Object({{"eventEnemyTurnStep", 25}}));
        config.captureTerritoriesConfigJson = document.Write();
    });
    EXPECT_EQ(Get<CtBotService>().Bots().size(), 3u);
}

TEST_F(CaptureRunTest, BotsPlayOnByADocumentWithOtherLevelsAndDifficulties) {
    Visit(10 * hour);
    const int land = Land(me);
    level.reset();
    level.emplace("CT Level 1", Files(folder.Path()), 0, [](KwoWrapperGameConfig& config) {
        auto document = *Json::Parse(config.captureTerritoriesConfigJson);
        auto rivals = *document.Find("botConfig")->Find("CT Level 2");
        for (auto* groups : {"botGroups", "enemyConfig"})
            rivals.Set(groups, Json::Object({{"novice", *rivals.Find(groups)->Find("easy")}}));
        rivals.Set("enemyGroup", Json::Object({{"novice", 99}}));
        document.Set("botConfig", Json::Object({{"CT Level 2", rivals}}));
        document.Set("levelChain", *Json::Parse(R"({"data": [{"levelName": "CT Level 2"}]})"));
        config.captureTerritoriesConfigJson = document.Write();
    });
    EXPECT_EQ(Get<CtBotService>().Bots().size(), 3u);
    Visit(0);
    EXPECT_EQ(Get<CtBotService>().Bots().size(), 3u);
    EXPECT_EQ(Land(me), land);
}

}  // namespace mapwright
