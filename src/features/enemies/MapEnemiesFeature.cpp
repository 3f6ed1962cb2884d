#include "features/enemies/MapEnemiesFeature.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "services/persistence/SaveService.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/levels/MapComposer.h"

namespace mapwright {

MapEnemiesFeature::MapEnemiesFeature(MapEnemiesUserDataProvider& userData, MapEnemiesInfoProvider& info,
                                     BuildingDestructionInfo& destruction, VillageRewardGivers& givers, Raids& raids,
                                     Map& map, Buildings& buildings, const LevelData& level,
                                     const MapComposer& composer, SaveService& saves,
                                     const KwoWrapperGameConfig& config)
    : userData_(userData),
      info_(info),
      destruction_(destruction),
      givers_(givers),
      raids_(raids),
      map_(map),
      buildings_(buildings),
      level_(level),
      composer_(composer),
      saves_(saves),
      config_(config) {}

bool MapEnemiesFeature::CanBeEnabled() const { return config_.isEnemiesFeatureEnabled == 1; }

void MapEnemiesFeature::TryRemoveAlreadyOpenedVillages() {
    for (auto& building : buildings_.All())
        if (building.Type() == BuildingTypes::Village && map_.At(building.hex).open) buildings_.Remove(building);
}

void MapEnemiesFeature::RemoveAllVillagesFromMap() {
    for (auto& building : buildings_.All())
        if (building.Type() == BuildingTypes::Village) buildings_.Remove(building);
}

void MapEnemiesFeature::Initialize() {
    info_.Initialize();
    if (userData_.data->currentLevelName != level_.name || composer_.HasStartedAfresh()) userData_.Reset(level_.name);
    destruction_.Initialize();
    hexOpened_ = map_.Opened.Connect([this](Hex hex) { OnHexOpened(hex); });
    FindPendingVillages();
}

void MapEnemiesFeature::OnHexOpened(Hex hex) {
    auto* village = buildings_.TryGetBuilding(hex);
    if (!village || village->Type() != BuildingTypes::Village) return;
    buildings_.Remove(*village);
    GiveRewardForVillage(*village, info_.GetNextReward());
}

void MapEnemiesFeature::FindPendingVillages() {
    auto& pending = userData_.data->villagesToReactivate;
    for (auto [hex, id] : std::unordered_map(pending)) {
        const auto isThere = [&](const Building& each) {
            return each.hex == hex && each.Type() == BuildingTypes::Village;
        };
        const auto* village = From(buildings_.All()).Where(isThere).FirstOrDefault();
        if (village && map_.At(hex).open && info_.GetRewardById(id)) {
            toReactivate_.push_back(village);
            continue;
        }
        userData_.data.KeepAside(fmt::format("No village on ({}, {}) can give the reward {}", hex.q, hex.r, id));
        pending.erase(hex);
    }
}

// One after the other, each from its beginning.
void MapEnemiesFeature::TryReactivateVillages() {
    if (toReactivate_.empty() || !std::ranges::all_of(opened_, &OpenedVillage::isVanishing)) return;
    auto& village = *toReactivate_.front();
    toReactivate_.pop_front();
    GiveRewardForVillage(village, info_.GetRewardById(userData_.data->villagesToReactivate.at(village.hex)));
}

// A reward that can't be given here makes way for the next one in the list.
void MapEnemiesFeature::GiveRewardForVillage(const Building& village, const VillageReward* reward) {
    auto& pending = userData_.data->villagesToReactivate;
    pending.erase(village.hex);
    auto& opened = opened_.emplace_back(OpenedVillage{village});
    for (auto left = info_.Info().rewards.size(); reward && left > 0; --left, reward = &info_.GetNextReward(*reward)) {
        auto giver = givers_.Create(*reward, village.hex);
        if (!giver->CanBeGiven()) continue;
        VillageOpened.Raise(*reward);
        info_.AddGivenRewardToUserData(*reward);
        opened.secondsOfGiving = giver->Give();
        if (!giver->HasEnded()) {
            pending[village.hex] = reward->id;
            opened.giver = std::move(giver);
        }
        return saves_.Commit();
    }
    Log::Info("MapEnemiesFeature", "The village on ({}, {}) has nothing to give", village.hex.q, village.hex.r);
}

void MapEnemiesFeature::Tick() {
    raids_.Tick();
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
    if (village.giver && village.giver->HasEnded()) {
        village.giver.reset();
        userData_.data->villagesToReactivate.erase(village.building.hex);
        saves_.Commit();
    }
}

float MapEnemiesFeature::ScaleOf(const Building& village) const {
    for (auto& opened : opened_)
        if (&opened.building == &village) return opened.scale.Value();
    return village.spawned || std::ranges::count(toReactivate_, &village) > 0 ? 1 : 0;
}

}  // namespace mapwright
