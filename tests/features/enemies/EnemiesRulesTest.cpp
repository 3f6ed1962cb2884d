#include "VillageLevel.h"
#include "engine/base/Log.h"
#include "features/level_features/map_chests/MapChestFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "services/persistence/DatabaseService.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

using enum VillageRewardType;
using testing::ElementsAre;

class EnemiesTest : public testing::Test, public VillageLevel {
protected:
    EnemiesTest() {
        LayOut(small);
        for (auto& tile : small.map.tiles) tile.open = tile.At() == city;
    }

    void Load() {
        level = &small.Load();
        OpenAllButVillages(*level);
    }
    void Open(Hex hex) { Get<OpenHexCommand>().OpenHexForFree(hex); }
    template <class Service>
    Service& Get() {
        return level->Get<Service>();
    }
    MapEnemiesUserData& Data() { return *Get<MapEnemiesUserDataProvider>().data; }
    // The record as a kill would leave it.
    MapEnemiesUserData Stored() {
        return ReadJson<MapEnemiesUserData>(
            Get<DatabaseService>().TryReadRaw(Constants::Database::MAP_ENEMIES_DATA).value_or(""));
    }
    BuildingDestructionInfo& Damage() { return Get<BuildingDestructionInfo>(); }
    const std::list<MapDefenderGang>& Defenders() { return Get<VillageDefenderController>().Gangs(); }
    const MapEnemyGang& Raid(std::size_t number = 0) { return *Get<Raids>().Gangs().at(number); }
    void SetGpm(Amount gpm) { Get<GameStateDataLayer>()->gpm = gpm; }
    Amount Stars() { return Get<WalletService>().Star().Count(); }
    // Plays until the condition holds, and returns how many seconds that took.
    float PlayUntil(const std::function<bool()>& condition) {
        int steps = 0;
        for (; !condition() && steps < 60 * 120; ++steps) level->Step();
        EXPECT_TRUE(condition());
        return static_cast<float>(steps) / 60;
    }
    // Places villages at the rim of the second sector, and returns their hexes.
    std::vector<Hex> AddVillages(int count) {
        std::vector<Hex> hexes;
        for (int q = -2; q < count - 2; ++q) small.Place("Village", hexes.emplace_back(q, 5 - std::max(q, 0)));
        return hexes;
    }

    SmallLevel small;
    LevelWithoutWindow* level = nullptr;
};

TEST_F(EnemiesTest, VillagesGiveTheShippedRewardsInTurnFromTheSecondOn) {
    small.softUpgrades = R"([{"id": 7, "type": "MapCoin", "x": 5, "price": 90}])";
    const auto villages = AddVillages(7);
    Load();
    EXPECT_TRUE(Data().givenRewards.empty()) << "a hex without a village gives nothing";
    for (Hex hex : villages) Open(hex);
    EXPECT_THAT(Stored().givenRewards, ElementsAre(2, 3, 4, 5, 6, 1, 2));
    EXPECT_TRUE(Get<SoftUpgradesService>().IsItemFree(7));
    EXPECT_EQ(Stored().bonusDefenders.at(city), 2);
    EXPECT_EQ(Stored().villagesToReactivate.size(), 3u) << "only raids are pending";
    EXPECT_THAT((std::array{Raid(0).members.size(), Raid(1).members.size(), Raid(2).members.size()}),
                ElementsAre(3, 5, 2));
    for (Hex hex : villages) EXPECT_TRUE(Get<Map>().At(hex).Free());
}

TEST_F(EnemiesTest, ARewardThatCannotBeGivenMakesWayForTheNext) {
    Tune(small, [](auto& info) {
        info.rewards = {{1, true, Defender, 1}, {2, true, Enemy, 1}, {3, true, SoftUpgrade, 1}, {4, true, FreeGold, 1}};
    });
    const Hex walledIn{5, -5};
    small.Place("Village", walledIn);
    for (Hex hex : {Hex(4, -5), Hex(4, -4), Hex(5, -4)}) small.Place("Mountains", hex);
    Load();
    Open(peacefulVillage);
    EXPECT_THAT(Data().givenRewards, ElementsAre(4)) << "no raid in the first sector, and no upgrade is left";
    EXPECT_EQ(Data().currentRewardIndex, 3);
    Open(walledIn);
    EXPECT_THAT(Data().givenRewards, ElementsAre(4, 4)) << "nobody gets in or out";
}

TEST_F(EnemiesTest, WhatIsGivenOnceComesAgainOnTheNextLevelWhichInheritsNothing) {
    Tune(small, [](auto& info) { info.rewards = {{1, false, Enemy, 5}, {2, false, Defender, 1}}; });
    const auto villages = AddVillages(2);
    Load();
    for (Hex hex : {villages[0], village, villages[1]}) Open(hex);
    EXPECT_THAT(Data().givenRewards, ElementsAre(2, 1));
    PlayUntil([&] { return level->At(forest).isDamaged; });
    ASSERT_FALSE(Raid().IsDefeated());

    Get<MapComposer>().FinishLevel();
    level->Play(1);
    Load();
    level->Play(1);
    EXPECT_EQ(WriteJson(Data()), WriteJson(MapEnemiesUserData{"Small", 0}));
    EXPECT_TRUE(Get<Raids>().Gangs().empty());
    EXPECT_FALSE(level->At(forest).isDamaged);
    Open(village);
    EXPECT_THAT(Data().givenRewards, ElementsAre(2));
}

TEST_F(EnemiesTest, AnUnusableDocumentCostsNoVillageItsReward) {
    for (auto* document : {"", "{", "{}", R"({"rewards": [{"type": "dragon"}]})", R"({"rewards": [{"type": 9}]})"}) {
        Log::Capture log;
        small.config.villageRewardsJson = document;
        Load();
        EXPECT_TRUE(log.Contains("villageRewardsJson: the tuned document is of no use")) << document;
        EXPECT_NE(Get<MapEnemiesInfoProvider>().GetNextReward(), nullptr) << document;
    }
    Open(village);
    EXPECT_FALSE(Data().givenRewards.empty());
}

TEST_F(EnemiesTest, WhileTheFeatureIsOffThereAreNoVillages) {
    EXPECT_EQ(KwoWrapperGameConfig().isEnemiesFeatureEnabled, 0);
    EXPECT_EQ(SmallLevel().config.isEnemiesFeatureEnabled, 1);
    small.config.isEnemiesFeatureEnabled = 0;
    Load();
    EXPECT_TRUE(Get<Map>().At(village).Free());
    EXPECT_TRUE(Data().givenRewards.empty());
}

TEST_F(EnemiesTest, GoldFollowsTheIncomeAndSaturates) {
    const struct {
        float coefficient;
        Amount gpm, coins;
    } cases[] = {{1, 12245, 12345},
                 {1, 0, 100},
                 {0.5f, 3, 102},
                 {0.5f, 1, 100},
                 {1, 1LL << 40, 1LL << 40},
                 {1e6f, 1LL << 60, std::numeric_limits<Amount>::max()}};
    auto villages = AddVillages(std::size(cases));
    for (auto [coefficient, gpm, coins] : cases) {
        GiveOnly(small, FreeGold, coefficient);
        Load();
        Get<WalletService>().Coin().Set(0);
        SetGpm(gpm);
        Open(villages.back());
        villages.pop_back();
        EXPECT_EQ(level->Coins(), coins);
    }
}

TEST_F(EnemiesTest, DefendersBeyondTheCapBecomeStarsAndOnlyTheOthersParade) {
    GiveOnly(small, Defender, 3);
    Tune(small, [](auto& info) { info.defenderToStarCoefficient = 2.5f; });
    const auto villages = AddVillages(2);
    Load();
    auto& cities = Get<CityDefenderInfo>();
    auto& spent = level->At(village);
    Open(village);
    EXPECT_EQ(cities.GetDefendersForCity(level->At(city)), 4);
    EXPECT_NEAR(PlayUntil([&] { return Get<MapEnemiesFeature>().ScaleOf(spent) < 1; }), 0.6, 0.05);
    EXPECT_NEAR(PlayUntil([&] { return Get<MapEnemiesFeature>().ScaleOf(spent) == 0; }), 0.2, 0.05);
    PlayUntil([&] { return Defenders().front().members.front().GetState() == Figure::State::Idle; });
    EXPECT_EQ(Defenders().front().members.front().Position(), hexLayout.HexToPixel3(city));
    PlayUntil([&] { return Defenders().empty(); });

    Open(villages[0]);
    EXPECT_EQ(Defenders().back().members.size(), 1u);
    EXPECT_EQ(Stars(), 5);
    Open(villages[1]);
    EXPECT_EQ(Stars(), 5 + 8) << "7.5 goes to the even number";
    EXPECT_EQ(cities.GetBonusDefendersForCity(level->At(city)), 4);
    for (auto [cityLevel, count] : {std::pair{0, 0}, {4, 1}, {5, 2}, {8, 3}, {30, 3}})
        EXPECT_EQ(cities.GetDefenderCountForLevel(cityLevel), count);
}

TEST_F(EnemiesTest, DamageComesInStagesAndEachHasItsPrice) {
    Load();
    auto& building = level->At(forest);
    SetGpm(5);
    const struct {
        int added, stage;
        Amount price;
    } steps[] = {{11, 0, 2},  {1, 1, 152},  {11, 1, 152},
                 {1, 2, 302}, {16, 3, 452}, {std::numeric_limits<int>::max(), 3, 452}};
    for (auto [added, stage, price] : steps) {
        Damage().TryDamageBuilding(building, added);
        EXPECT_EQ(Damage().GetBuildingDestructionStage(building), stage);
        EXPECT_EQ(Damage().CalculateRepairPriceForBuilding(building), price);
        EXPECT_EQ(building.generator->started, stage == 0);
        EXPECT_EQ(building.connectable.isConnectEnabled, stage == 0);
    }
    SetGpm(1LL << 40);
    EXPECT_EQ(Damage().CalculateRepairPriceForBuilding(building), 452) << "the income at the damage counts";
    Damage().TryDamageBuilding(building, 1);
    EXPECT_EQ(Damage().CalculateRepairPriceForBuilding(building), 1LL << 39);

    Get<Buildings>().SetBuildingsVisibilityBySector(1);
    Get<Buildings>().SetBuildingsVisibilityBySector(2);
    Get<Buildings>().ResetToDefault(building);
    EXPECT_FALSE(building.generator->started) << "only a repair starts it again";
}

TEST_F(EnemiesTest, DamageLastsUntilARepairIsPaidOnce) {
    Load();
    Damage().TryDamageBuilding(level->At(forest), 24);
    EXPECT_EQ(Stored().damagedBuildings.at(forest), 24);
    Data().damagedBuildings[city] = Data().damagedBuildings[{0, 3}] = 30;
    Load();
    EXPECT_EQ(Data().damagedBuildings.size(), 1u) << "only producers burn";
    auto& building = level->At(forest);
    building.generator->out->Reset();
    level->Play(5);
    EXPECT_TRUE(building.generator->out->Empty());

    auto& coins = Get<WalletService>().Coin();
    coins.Set(299);
    EXPECT_EQ(Damage().TryRepairBuilding(building), Refusal::NotEnoughCurrency);
    coins.Set(700);
    const auto spending = Get<Signals>().Get<WithdrawCurrencySignal>().Connect([] { ADD_FAILURE(); });
    EXPECT_EQ(Damage().TryRepairBuilding(building), Refusal::None);
    EXPECT_EQ(Damage().TryRepairBuilding(building), Refusal::NotAvailable);
    EXPECT_EQ(coins.Count(), 400);
    EXPECT_TRUE(Stored().damagedBuildings.empty());
    level->Play(5);
    EXPECT_FALSE(building.generator->out->Empty());
}

TEST_F(EnemiesTest, ABuildingIsSparedUntilEachWhoAskedHasEnded) {
    Load();
    auto& building = level->At(forest);
    Damage().StartBuildingIgnore(building);
    Damage().StartBuildingIgnore(building);
    for (bool isSpared : {true, false}) {
        Damage().EndBuildingIgnore(building);
        Damage().TryDamageBuilding(building, 12);
        EXPECT_NE(building.isDamaged, isSpared);
    }
}

TEST_F(EnemiesTest, RaidersGoToTheNearestOpenProducerAndSpreadBeforeIt) {
    small.Place("Sawmill", {4, -3});  // as near as the forest, but later in the list
    small.Place("Forest", {4, 1});
    GiveOnly(small, Enemy, 4);
    Load();
    level->At({4, 1}).open = false;
    Open(village);
    EXPECT_THAT(Raid().enemyPath, ElementsAre(village, Hex(3, 0), Hex(2, 0), forest));
    EXPECT_EQ(Raid().defenderPath.front(), city);
    EXPECT_EQ(Raid().defenderPath.back(), Hex(2, 0));

    auto& members = Raid().members;
    auto& settings = Get<MapEnemySettings>();
    EXPECT_NEAR(PlayUntil([&] { return members[2].scale.Value() > 0; }), 2 / settings.enemyTemplate.walkSpeed, 0.05);
    PlayUntil([&] { return members[3].GetState() == Figure::State::Attacking; });
    for (auto& one : members) {
        EXPECT_LT((one.Position() - hexLayout.HexToPixel3(Hex(2, 0))).Length(), 1);
        for (auto& other : members)
            EXPECT_TRUE(&one == &other || (one.Position() - other.Position()).Length() >= settings.samplingSize);
    }
}

TEST_F(EnemiesTest, TheFirstSpearCallsDefendersWhoShootEachEnemyAndGoHome) {
    GiveOnly(small, Enemy, 3);
    Load();
    Data().bonusDefenders[city] = 1;
    int spears = 0, ends = 0;
    Scope listeners;
    listeners.Add(Get<Raids>().SpearLanded.Connect([&] { ++spears; }));
    listeners.Add(Get<Raids>().Ended.Connect([&] { ++ends; }));
    listeners.Add(Get<VillageDefenderController>().EnemyFell.Connect(
        [](const Figure& enemy) { EXPECT_THAT(static_cast<const MapEnemy&>(enemy).hp, testing::AnyOf(0, -1)); }));
    Open(village);
    PlayUntil([&] { return !Defenders().empty(); });
    EXPECT_EQ(spears, 1);
    PlayUntil([&] { return Raid().IsDefeated() || Defenders().size() != 1; });
    EXPECT_EQ(Defenders().front().members.size(), 2u);
    EXPECT_EQ(Get<VillageDefenderController>().Bullets().back().target.get(), &Raid().members.back()) << "a last one";
    EXPECT_TRUE(Stored().villagesToReactivate.empty());

    PlayUntil([&] { return Defenders().empty() && Get<Raids>().Gangs().empty(); });
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Damage().TryGetDestructionPoints(level->At(forest)), spears);
    EXPECT_TRUE(level->At(forest).isDamaged);
}

TEST_F(EnemiesTest, ARaidThatWasCutShortBeginsAgainAndASpentVillageStaysAway) {
    Tune(small, [](auto& info) { info.rewards = {{1, true, Enemy, 2}, {2, true, FreeGold, 0}}; });
    Load();
    Open(peacefulVillage);
    Open(village);
    PlayUntil([&] { return Damage().TryGetDestructionPoints(level->At(forest)) == 3; });
    const Amount coins = level->Coins();

    level = &small.Load();
    level->Step();
    EXPECT_TRUE(Get<Map>().At(peacefulVillage).Free());
    EXPECT_EQ(level->Coins(), coins);
    EXPECT_THAT(Data().givenRewards, ElementsAre(2, 1, 1));
    EXPECT_EQ(Raid().members.size(), 2u);
    EXPECT_EQ(Damage().TryGetDestructionPoints(level->At(forest)), 3);

    Log::Capture log;
    Tune(small, [](auto& info) { info.rewards.erase(info.rewards.begin()); });
    level = &small.Load();
    level->Step();
    EXPECT_TRUE(log.Contains("can give the reward 1"));
    EXPECT_TRUE(Get<Map>().At(village).Free());
    EXPECT_TRUE(Get<Raids>().Gangs().empty());
}

// Otherwise it would cost another repair in each of many short visits.
TEST_F(EnemiesTest, ARaidThatHasDoneItsDamageIsNotRepeatedInTheNextVisit) {
    GiveOnly(small, Enemy, 2);
    Tune(small, [](auto& info) { info.defenderForLevelAmount = {}; });
    Load();
    Open(village);
    PlayUntil([&] { return level->At(forest).isDamaged; });
    EXPECT_FALSE(Raid().IsDefeated());
    level = &small.Load();
    ASSERT_TRUE(Damage().TryRepairBuilding(level->At(forest)).IsDone());
    level->Step();
    EXPECT_TRUE(Get<Raids>().Gangs().empty());
}

TEST_F(EnemiesTest, AChestWhereAVillageStoodLastsOverARestart) {
    Tune(small, [](auto& info) { info.rewards = {{1, true, Enemy, 2}, {2, true, FreeGold, 0}}; });
    Load();
    for (Hex hex : {peacefulVillage, village}) {
        Open(hex);
        Get<MapChestFeature>().CreateChest(hex);
    }

    level = &small.Load();
    EXPECT_EQ(Get<MapEnemiesFeature>().ScaleOf(Get<Buildings>().All()[2]), 1) << "its raid is still to come";
    level->Step();
    EXPECT_EQ(Raid().enemyPath.front(), village);
    for (Hex hex : {peacefulVillage, village}) {
        EXPECT_TRUE(Get<MapChestFeature>().Contains(hex));
        EXPECT_FALSE(Get<Map>().At(hex).Free());
    }
}

TEST_F(EnemiesTest, ASecondRaidWaitsForTheFightAndThenTurnsTheGangBack) {
    GiveOnly(small, Enemy, 2);
    small.Place("Sawmill", {0, 3});
    small.Place("Village", {0, 5});
    Load();
    Data().bonusDefenders[city] = 2;
    Open(village);
    PlayUntil([&] { return !Defenders().empty(); });
    Open({0, 5});
    auto& gang = Defenders().front();
    auto &first = Raid(0), &second = Raid(1);
    PlayUntil([&] { return gang.target.get() == &second; });
    EXPECT_TRUE(first.IsDefeated());
    EXPECT_EQ(Defenders().size(), 1u);

    std::map<const Figure*, double> lastShots;
    const auto shots = Get<VillageDefenderController>().Shot.Connect([&](const Figure& defender) {
        const double now = Get<Buildings>().now;
        EXPECT_GT(now - std::exchange(lastShots[&defender], now), defender.Settings().attackSeconds - 0.05);
        EXPECT_LT((defender.Position() - hexLayout.HexToPixel3(Hex(0, 4))).Length(), 3);
    });
    Vec3 place = gang.members[0].Position();
    PlayUntil([&] {
        const Vec3 next = gang.members[0].Position();
        EXPECT_LT((next - std::exchange(place, next)).Length(), 0.1f) << "nobody jumps";
        return second.IsDefeated();
    });
    EXPECT_EQ(lastShots.size(), 3u);
}

// The first raid is walled in while the gang is on its way to it.
TEST_F(EnemiesTest, AGangThatFindsNoWayToTheNextRaidGoesHomeAndOneNewGangIsFormed) {
    GiveOnly(small, Enemy, 2);
    small.Place("Sawmill", {0, 3});
    small.Place("Village", {0, 5});
    Load();
    Open(village);
    PlayUntil([&] { return !Defenders().empty(); });
    Open({0, 5});
    for (Hex hex : Hex(2, 0).Neighbours())
        if (hex != forest) Get<Buildings>().Add(*Get<BuildingSettingProvider>().GetByGuid("Mountains"), hex);
    PlayUntil([&] { return Defenders().size() > 1; });
    auto& second = *Defenders().back().target;
    PlayUntil([&] { return second.IsDefeated() || Defenders().size() > 2; });
    EXPECT_TRUE(second.IsDefeated());
    PlayUntil([&] { return Defenders().empty(); });
}

TEST_F(EnemiesTest, ARaidNextDoorGoesOnUntilTheCityHasADefender) {
    GiveOnly(small, Enemy, 1);
    Tune(small, [](auto& info) { info.defenderForLevelAmount = {0, 1}; });
    small.Place("Sawmill", {4, 1});
    Load();
    Open(village);
    level->Play(30);
    EXPECT_TRUE(level->At({4, 1}).isDamaged);
    EXPECT_FALSE(Raid().IsDefeated());
    Get<Buildings>().LevelUp(level->At(city));
    PlayUntil([&] { return Raid().IsDefeated(); });
}

TEST_F(EnemiesTest, ARaidOfNobodyEndsAtOnce) {
    GiveOnly(small, Enemy, 0.4f);
    Load();
    int ends = 0;
    const auto ended = Get<Raids>().Ended.Connect([&] { ++ends; });
    Open(village);
    level->Step();
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(Data().villagesToReactivate.empty());
}

}  // namespace
}  // namespace mapwright
