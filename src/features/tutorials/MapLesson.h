#pragma once
#include "features/guides/Lesson.h"
#include "services/persistence/GameStateDataLayer.h"

namespace mapwright {

class BuildingDestructionInfo;
class ITilePriceCalculationService;

// What the lessons on the map have in common, besides the words of every lesson.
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
    // After the repairs, only the map responds.
    Flow<MapOnly> LockAllButMap(std::vector<Hex> protectedHexes);

    // Pays, once, for `count` hexes of the sector, at the prices from `firstStep` on.
    void GiveHexes(bool& isGiven, int sector, int firstStep, int count);

private:
    Flow<> WaitUntilBuildingsRepaired(const std::vector<const Building*>& buildings);

    Lesson& lesson_;
    Buildings& buildings_;
    BuildingDestructionInfo& destruction_;
    PopupsController& popups_;
    ITilePriceCalculationService& prices_;
};

// Shows the whole first region again after a lesson has led to one side: the player's first goals ask for what lies in
// it, and nobody has taught them to drag the map yet.
void ShowFirstRegion(DragCamera& camera);

}  // namespace mapwright
