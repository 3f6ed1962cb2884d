#include "features/level_features/overload/BuildingOverloadFeature.h"

#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/Buildings.h"

namespace mapwright {

bool BuildingOverloadFeature::CanBeEnabled() const { return config_.isBuildingOverloadFeatureEnabled == 1; }

void BuildingOverloadFeature::Initialize() {
    threshold_ = config_.buildingOverloadResourceAmount;
    for (auto& factory : buildings_.All()) {
        if (!factory.generator) continue;
        auto& inputs = factory.generator->in;
        for (auto& input : inputs)
            watching_.Add(input.storage->AddedOrRemoved.Connect([this, &factory](const StorageChange& change) {
                change.storage.Count() < threshold_ ? Release(factory) : Overload(factory);
            }));
        if (std::ranges::any_of(inputs, [this](auto& input) { return input.storage->Count() > threshold_; }))
            Overload(factory);
    }
    // Storages that are reset don't raise `AddedOrRemoved`.
    watching_.Add(buildings_.WasReset.Connect([this](Building& building) { Release(building); }));
}

void BuildingOverloadFeature::Dispose() {
    watching_.End();
    piles_.clear();
}

std::span<const ResourceId> BuildingOverloadFeature::PilesOf(const Building& factory) const {
    const auto piles = piles_.find(&factory);
    return piles == piles_.end() ? std::span<const ResourceId>() : piles->second;
}

void BuildingOverloadFeature::Overload(const Building& factory) {
    auto& piles = piles_[&factory];
    piles.clear();
    for (auto& input : factory.generator->in)
        if (input.storage->Count() >= threshold_) piles.push_back(input.storage->Resource());
}

void BuildingOverloadFeature::Release(const Building& factory) {
    const auto piles = piles_.find(&factory);
    if (piles == piles_.end()) return;
    for (auto& input : factory.generator->in)
        if (input.storage->Count() < threshold_) std::erase(piles->second, input.storage->Resource());
    if (piles->second.empty()) piles_.erase(piles);
}

}  // namespace mapwright
