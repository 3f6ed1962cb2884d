#pragma once
#include <gmock/gmock.h>

#include "RealGame.h"
#include "features/transport/Transport.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/ui/Navigator.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

// The real game on its first level with trains or with boats.
class TransportGame : public testing::Test, protected RealGame {
protected:
    static constexpr std::string_view trainLevel = "Level 32", boatLevel = "Level 33_1";

    // Enters the level, with all hexes of its first sectors open except the rocket's.
    void Enter(std::string_view level, int openSectors) {
        application.commands.Run("skip_guides");
        Get<FinishLevelCommand>().ForceCompleteLevels(level == trainLevel ? 3 : 4);
        tester.Run(15);
        ASSERT_EQ(Get<LevelData>().name, level);
        for (int sector = 1; sector <= openSectors; ++sector) {
            if (sector > 1) Unlock(sector);
            for (Hex hex : Get<Map>().GetHexesForSector(sector))
                if (auto* building = Get<Buildings>().TryGetBuilding(hex);
                    !building || building->Type() != BuildingTypes::Goal)
                    Get<OpenHexCommand>().OpenHexForFree(hex);
        }
        for (tester.Run(1); tester.CanSee("VillageRewardWindow"); tester.Run(1)) tester.Tap("Claim");
    }
    void Unlock(int sector) {
        ASSERT_TRUE(Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force).IsDone());
        tester.Run(0.1f);
        Get<Navigator>().CloseAll();  // a window would cover the map
    }
    void RunUntil(const std::function<bool()>& condition) {
        EXPECT_TRUE(application.loop.RunUntil(condition, 60 * 60));
    }

    const RailroadSegment& FirstSegment() {
        return *std::ranges::find_if(Get<RailroadService>().Railroads().begin()->second.Segments(),
                                     [](auto& segment) { return segment.start->IsStation(); });
    }
    Building& Station() { return *FirstSegment().start->building; }
    const Port& OutgoingPort() { return *std::ranges::find(Get<MapPortService>().Ports(), 2, &Port::SectorToOpen); }
    Building& BuildingCalled(std::string_view title) {
        return *std::ranges::find_if(Get<Buildings>().All(), [&](auto& each) { return each.data->title == title; });
    }
    StorageAdapter& AdapterOf(const Building& stop) { return *Get<Transport>().StorageAdapterOf(stop); }
    ResourceId Goods(std::size_t number) { return Get<ResourceSettingsProvider>().ResourceTypes().at(number)->guid; }

    void LookAt(Hex hex) {
        application.commands.Run(fmt::format("look {} {}", hex.q, hex.r));
        tester.Run(0.5f);
    }
    void Connect(const Building& from, const Building& to) {
        LookAt(FractionalHex(from.hex).HexLerp(to.hex, 0.5).HexRound());
        tester.Drag(PointOf(from.hex), PointOf(to.hex));
        ASSERT_TRUE(Get<ConnectionsService>().HasConnection(from, to));
    }
};

}  // namespace mapwright
