#include "features/hub/HubFeature.h"

#include "services/persistence/GameStateDataLayer.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {

void HubFeature::Initialize() {
    isOpen_ = true;
    for (auto* service : services_) service->Open(open_);
}

HubFeatureActivator::HubFeatureActivator(RuntimeFeaturesComposer& features, HubFeature& hub,
                                         const HubConfigProvider& config, GameStateDataLayer& gameState,
                                         TryUnlockSectorCommand* sectors) {
    auto canBeActive = [&] {
        return hub.CanBeEnabled() && gameState->totalOpenSector >= config->CountSectorToActivate;
    };
    if (sectors)
        features.ActivateFeature(hub, canBeActive, sectors->OnSectorUnlocked);
    else
        features.ActivateFeature(hub, canBeActive);
}

}  // namespace mapwright
