#pragma once
#include <map>
#include <span>

#include "services/core/ids/ResourceId.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class Buildings;
struct Building;
struct KwoWrapperGameConfig;

// Detects factories in which goods pile up. This is only shown to the player: it changes neither production nor prices.
class BuildingOverloadFeature : public IGameplayFeature {
public:
    BuildingOverloadFeature(Buildings& buildings, const KwoWrapperGameConfig& config)
        : buildings_(buildings), config_(config) {}

    bool CanBeEnabled() const;
    void Initialize() override;
    void Dispose() override;

    bool IsBuildingOverloaded(const Building& factory) const { return piles_.contains(&factory); }
    std::span<const ResourceId> PilesOf(const Building& factory) const;   // the inputs of which it has too much
    Amount BuildingOverloadResourceAmount() const { return threshold_; }  // from which an input counts as too much

private:
    void Overload(const Building& factory);
    void Release(const Building& factory);

    Buildings& buildings_;
    const KwoWrapperGameConfig& config_;
    Amount threshold_ = 0;
    std::map<const Building*, std::vector<ResourceId>> piles_;
    Scope watching_;
};

}  // namespace mapwright
