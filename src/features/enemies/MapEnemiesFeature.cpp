#include "features/enemies/MapEnemiesFeature.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "services/persistence/SaveService.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/Buildings.h"
#include "world/map/Map.h"

namespace mapwright {

bool MapEnemiesFeature::CanBeEnabled() const { return services_.config.isEnemiesFeatureEnabled == 1; }

void MapEnemiesFeature::TryRemoveAlreadyOpenedVillages() {
    for (auto& building : services_.buildings.All())
        if (building.Type() == BuildingTypes::Village && services_.map.At(building.hex).open)
            services_.buildings.Remove(building);
}

void MapEnemiesFeature::RemoveAllVillagesFromMap() {
    for (auto& building : services_.buildings.All())
        if (building.Type() == BuildingTypes::Village) services_.buildings.Remove(building);
}

void MapEnemiesFeature::Initialize() {
    services_.info.Initialize();
    services_.destruction.Initialize();
    hexOpened_ = services_.map.Opened.Connect([this](Hex hex) { OnHexOpened(hex); });
    FindPendingVillages();
}

void MapEnemiesFeature::OnHexOpened(Hex hex) {
    auto* village = services_.buildings.TryGetBuilding(hex);
    if (!village || village->Type() != BuildingTypes::Village) return;
    services_.buildings.Remove(*village);
    GiveRewardForVillage(*village, services_.info.GetNextReward());
}

void MapEnemiesFeature::FindPendingVillages() {
    auto& record = services_.userData.data;
    auto& pending = record->villagesToReactivate;
    for (auto [hex, id] : std::unordered_map(pending)) {
        const auto isThere = [&](const Building& each) {
            return each.hex == hex && each.Type() == BuildingTypes::Village;
        };
        const auto* village = From(services_.buildings.All()).Where(isThere).FirstOrDefault();
        if (village && services_.map.At(hex).open && services_.info.GetRewardById(id)) {
            toReactivate_.push_back(village);
            continue;
        }
        record.BackUpSave(fmt::format("No village on ({}, {}) can give the reward {}", hex.q, hex.r, id));
        pending.erase(hex);
    }
}

// Repeats unfinished rewards one after the other, each from its beginning.
void MapEnemiesFeature::TryReactivateVillages() {
    if (toReactivate_.empty() || !std::ranges::all_of(opened_, &OpenedVillage::isVanishing)) return;
    auto& village = *toReactivate_.front();
    toReactivate_.pop_front();
    const int rewardId = services_.userData.data->villagesToReactivate.at(village.hex);
    GiveRewardForVillage(village, services_.info.GetRewardById(rewardId));
}

// If the reward can't be given here, tries the next one in the list.
void MapEnemiesFeature::GiveRewardForVillage(const Building& village, const VillageReward* reward) {
    auto& pending = services_.userData.data->villagesToReactivate;
    pending.erase(village.hex);
    auto& opened = opened_.emplace_back(OpenedVillage{village});
    auto& info = services_.info;
    for (auto left = info.Info().rewards.size(); reward && left > 0; --left, reward = &info.GetNextReward(*reward)) {
        auto giver = services_.givers.Create(*reward, village.hex);
        if (!giver->CanBeGiven()) continue;
        VillageOpened.Raise(*reward);
        info.AddGivenRewardToUserData(*reward);
        opened.secondsOfGiving = giver->Give();
        if (!giver->HasEnded()) {
            pending[village.hex] = reward->id;
            opened.giver = std::move(giver);
        }
        return services_.saves.Commit();
    }
    Log::Info("MapEnemiesFeature", "The village on ({}, {}) has nothing to give", village.hex.q, village.hex.r);
}

void MapEnemiesFeature::Tick() {
    services_.raids.Tick();
    for (auto& village : opened_) Advance(village);
    std::erase_if(opened_, [](auto& village) { return !village.giver && village.scale.HasReached(0); });
    TryReactivateVillages();
}

void MapEnemiesFeature::Advance(OpenedVillage& village) {
    constexpr float vanishingSeconds = 0.2f;
    village.scale.Advance();
    village.secondsOfGiving -= Loop::stepSeconds;
    if (village.secondsOfGiving <= 0 && !std::exchange(village.isVanishing, true)) {
        village.scale.To(0, vanishingSeconds);
        VillageVanishes.Raise(village.building);
    }
    if (!village.giver) return;
    if (village.giver->HasDoneItsWork() &&
        services_.userData.data->villagesToReactivate.erase(village.building.hex) > 0)
        services_.saves.Commit();
    if (village.giver->HasEnded()) village.giver.reset();
}

float MapEnemiesFeature::ScaleOf(const Building& village) const {
    for (auto& opened : opened_)
        if (&opened.building == &village) return opened.scale.Value();
    return village.spawned || std::ranges::count(toReactivate_, &village) > 0 ? 1 : 0;
}

}  // namespace mapwright
