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
        const bool isDue = gameState->totalOpenSector >= config->CountSectorToActivate;
        return hub.CanBeEnabled() && (isDue || hub.WasOpen());
    };
    if (sectors)
        features.ActivateFeature(hub, canBeActive, sectors->OnSectorUnlocked);
    else
        features.ActivateFeature(hub, canBeActive);
}

}  // namespace mapwright
