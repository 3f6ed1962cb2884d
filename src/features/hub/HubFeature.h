#pragma once
#include <algorithm>

#include "features/hub/HubConfig.h"
#include "services/core/lifecycle/Features.h"

namespace mapwright {

class GameStateDataLayer;
class TryUnlockSectorCommand;

// A service that works only while the village is open. `scene.Bind<HubMarket>().As<IHubService>();`
class IHubService {
public:
    virtual ~IHubService() = default;
    virtual void Open(Scope& open) = 0;       // the scope ends with the scene, while all services still live
    virtual bool WasUsed() { return false; }  // which only an open village allows
};

// The village as one of the scene's features: it is active from the opening on.
class HubFeature : public IGameplayFeature {
public:
    // They are opened in the order in which they were bound.
    HubFeature(const HubConfigProvider& config, std::vector<IHubService*> services)
        : config_(config), services_(std::move(services)) {}

    bool CanBeEnabled() const { return config_->IsFeatureActive; }
    bool IsOpen() const { return isOpen_; }
    bool WasOpen() const { return std::ranges::any_of(services_, &IHubService::WasUsed); }  // in an earlier scene
    void Initialize() override;
    void Dispose() override { open_.End(); }

private:
    const HubConfigProvider& config_;
    const std::vector<IHubService*> services_;
    Scope open_;
    bool isOpen_ = false;
};

// Opens the village once the player has enough sectors. One that he has used stays open, also when a newer document
// opens villages later. Where no sector can be bought, that is decided at the scene's start.
class HubFeatureActivator {
public:
    HubFeatureActivator(RuntimeFeaturesComposer& features, HubFeature& hub, const HubConfigProvider& config,
                        GameStateDataLayer& gameState, TryUnlockSectorCommand* sectors);
};

}  // namespace mapwright
