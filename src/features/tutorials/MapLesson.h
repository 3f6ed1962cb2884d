#pragma once
#include "features/guides/Lesson.h"
#include "services/persistence/GameStateDataLayer.h"

namespace mapwright {

class BuildingDestructionInfo;
class ITilePriceCalculationService;

// The functions that only lessons on the map need, in addition to those of `Lesson`.
class MapLesson {
public:
    MapLesson(Lesson& lesson, Buildings& buildings, BuildingDestructionInfo& destruction, PopupsController& popups,
              ITilePriceCalculationService& prices)
        : lesson_(lesson), buildings_(buildings), destruction_(destruction), popups_(popups), prices_(prices) {}

    // Has the player repair these buildings, and then keeps raids away from them while the result lives.
    Flow<LambdaDisposable> Protect(std::vector<Hex> hexes);

    // Also closes all popups, since one could hide a hex of the lesson.
    LambdaDisposable LockPopups();

    struct MapOnly {
        LambdaDisposable protection;
        Lesson::UiLock interface;
        LambdaDisposable popups;
    };
    // Protects these buildings, and then locks everything except the map.
    Flow<MapOnly> LockAllButMap(std::vector<Hex> protectedHexes);

    // Gives the player, only once, the price of `count` hexes of the sector, beginning with the price at `firstStep`.
    void GiveHexes(bool& isGiven, int sector, int firstStep, int count);

private:
    Flow<> WaitUntilBuildingsRepaired(const std::vector<const Building*>& buildings);

    Lesson& lesson_;
    Buildings& buildings_;
    BuildingDestructionInfo& destruction_;
    PopupsController& popups_;
    ITilePriceCalculationService& prices_;
};

// Shows the whole first region again after a lesson has moved the camera to one side. The player's first goals ask for
// what lies in this region, and no lesson has taught them to drag the map yet.
void ShowFirstRegion(DragCamera& camera);

}  // namespace mapwright
