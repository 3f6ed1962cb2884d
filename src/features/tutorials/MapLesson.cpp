#include "features/tutorials/MapLesson.h"

#include "features/enemies/BuildingDestructionInfo.h"
#include "shell/overlays/PopupsController.h"
#include "world/economy/TilePriceCalculationService.h"

namespace mapwright {

Flow<LambdaDisposable> MapLesson::Protect(std::vector<Hex> hexes) {
    std::vector<const Building*> buildings;
    for (Hex hex : hexes)
        if (const auto* building = buildings_.TryGetBuilding(hex)) buildings.push_back(building);
    co_await WaitUntilBuildingsRepaired(buildings);

    for (auto* building : buildings) destruction_.StartBuildingIgnore(*building);
    co_return LambdaDisposable([this, buildings] {
        for (auto* building : buildings) destruction_.EndBuildingIgnore(*building);
    });
}

// Also waits for buildings that are damaged meanwhile: the lesson's lines couldn't start there.
Flow<> MapLesson::WaitUntilBuildingsRepaired(const std::vector<const Building*>& buildings) {
    std::map<const Building*, Hand> activeHints;
    while (true) {
        for (auto* building : buildings)
            if (!destruction_.IsBuildingDamaged(*building))
                activeHints.erase(building);
            else if (!activeHints.contains(building))
                activeHints.emplace(building, lesson_.ShowTapHandOnHex(building->hex));
        if (activeHints.empty()) co_return;
        co_await NextFrame();
    }
}

LambdaDisposable MapLesson::LockPopups() {
    popups_.CloseAll();
    return lesson_.LockPopupsStep();
}

Flow<MapLesson::MapOnly> MapLesson::LockAllButMap(std::vector<Hex> protectedHexes) {
    auto protection = co_await Protect(std::move(protectedHexes));
    co_return MapOnly{std::move(protection), lesson_.LockUiStep(), LockPopups()};
}

void MapLesson::GiveHexes(bool& isGiven, int sector, int firstStep, int count) {
    PriceAward gift;
    for (int step = firstStep; step < firstStep + count; ++step) {
        const auto price = prices_.CalculateCloseTilePrice(sector, step);
        gift = {price.currency, AddSaturated(gift.amount, price.amount)};
    }
    lesson_.GiveOnce(isGiven, gift);
}

void ShowFirstRegion(DragCamera& camera) {
    constexpr Hex city{6, 8};  // in the middle of the region
    camera.MoveCameraToHexTween(city, 1);
}

}  // namespace mapwright
