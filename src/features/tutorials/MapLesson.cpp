#include "features/tutorials/MapLesson.h"

#include "shell/overlays/PopupsController.h"
#include "world/economy/TilePriceCalculationService.h"

namespace mapwright {

Flow<LambdaDisposable> MapLesson::Protect(std::vector<Hex> hexes) {
    (void)hexes, (void)buildings_;
    co_return LambdaDisposable();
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

}  // namespace mapwright
