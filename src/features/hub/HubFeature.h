#pragma once
#include <algorithm>

#include "features/hub/HubConfig.h"
#include "services/core/lifecycle/Features.h"

namespace mapwright {

class GameStateDataLayer;
class TryUnlockSectorCommand;

// A service that works only while the village is open. Bind it with
// `scene.Bind<HubMineGeneratorService>().As<IHubService>()`.
class IHubService {
public:
    virtual ~IHubService() = default;
    virtual void Open(Scope& open) = 0;       // the scope ends with the scene, while all services still exist
    virtual bool WasUsed() { return false; }  // if true, the village was open before
};

// The village as one of the scene's features: it becomes active when the village opens.
class HubFeature : public IGameplayFeature {
public:
    // The services are opened in the order in which they were bound.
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

// Opens the village once the player has enough sectors. A village that the player has used stays open, even if a newer
// document opens it later. In a scene without sectors to unlock, this is only decided at the start.
class HubFeatureActivator {
public:
    HubFeatureActivator(RuntimeFeaturesComposer& features, HubFeature& hub, const HubConfigProvider& config,
                        GameStateDataLayer& gameState, TryUnlockSectorCommand* sectors);
};

}  // namespace mapwright
