#pragma once
#include "SmallLevel.h"
#include "features/enemies/MapEnemiesFeature.h"

namespace mapwright {

// The land for tests of villages. Its middle row has a city in the first sector, then a forest and a village in the
// second. Tests open all hexes without a village.
struct VillageLevel {
    static constexpr Hex city{-3, 0}, forest{1, 0}, village{4, 0}, peacefulVillage{-4, 3};

    static void LayOut(SmallLevel& small) {
        for (auto& tile : small.map.tiles) tile.sector = tile.q <= -3 ? 1 : 2;
        small.Place("City", city);
        small.Place("Forest", forest);
        small.Place("Village", village);
        small.Place("Village", peacefulVillage);
        small.config.isEnemiesFeatureEnabled = 1;
    }

    // Changes the built-in document about the villages' rewards.
    static void Tune(SmallLevel& small, const std::function<void(VillageRewardsInfo&)>& change) {
        auto info = ReadJson<VillageRewardsInfo>(small.config.villageRewardsJson);
        change(info);
        small.config.villageRewardsJson = WriteJson(info);
    }
    static void GiveOnly(SmallLevel& small, VillageRewardType type, float value) {
        Tune(small, [&](auto& info) { info.rewards = {{1, true, type, value}}; });
    }

    static void OpenAllButVillages(auto& scene) {
        std::ignore = scene.template Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force);
        for (auto& tile : scene.template Get<Map>().Tiles())
            if (tile.building < 0 || scene.At(tile.hex).Type() != BuildingTypes::Village)
                scene.template Get<OpenHexCommand>().OpenHexForFree(tile.hex);
    }
};

}  // namespace mapwright
