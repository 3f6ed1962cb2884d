#pragma once
#include "features/guides/Lesson.h"
#include "services/persistence/GameStateDataLayer.h"

namespace mapwright {

class BuildingDestructionInfo;
class ITilePriceCalculationService;

// What the lessons on the map have in common, beside the words of every lesson.
class MapLesson {
public:
    MapLesson(Lesson& lesson, Buildings& buildings, BuildingDestructionInfo& destruction, PopupsController& popups,
              ITilePriceCalculationService& prices)
        : lesson_(lesson), buildings_(buildings), destruction_(destruction), popups_(popups), prices_(prices) {}

    // Has the player repair these buildings, and then keeps raids away from them while the result lives.
    Flow<LambdaDisposable> Protect(std::vector<Hex> hexes);

    // None stays open, where it could hide a hex of the lesson.
    LambdaDisposable LockPopups();

    struct MapOnly {
        LambdaDisposable protection;
        Lesson::UiLock interface;
        LambdaDisposable popups;
    };
    // After the repairs nothing but the map answers.
    Flow<MapOnly> LockAllButMap(std::vector<Hex> protectedHexes);

    // Pays, once, for as many hexes of the sector as follow on the step.
    void GiveHexes(bool& isGiven, int sector, int firstStep, int count);

private:
    Flow<> WaitUntilBuildingsRepaired(const std::vector<const Building*>& buildings);

    Lesson& lesson_;
    Buildings& buildings_;
    BuildingDestructionInfo& destruction_;
    PopupsController& popups_;
    ITilePriceCalculationService& prices_;
};

// All of it, for who has been led to one side: his first goals ask for what lies there, and nobody has taught him to
// drag.
void ShowFirstRegion(DragCamera& camera);

}  // namespace mapwright
