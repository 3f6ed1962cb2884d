#include "world/levels/HapticManager.h"

#include "engine/device/Haptics.h"
#include "engine/flow/Signals.h"
#include "world/connections/ConnectionsService.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/map/MapRules.h"

namespace mapwright {

HapticManager::HapticManager(const Services& services) : services_(services) {
    auto play = [&](auto& event, HapticPreset preset) {
        listeners_.Add(event.Connect([this, preset] { services_.haptics.Play(preset); }));
    };
    play(services.signals.Get<MapOpenTileSignal>(), HapticPreset::LightImpact);
    for (auto* change : {&services.connections.ConnectionAdded, &services.connections.ConnectionBroke})
        listeners_.Add(change->Connect([this](const MapConnection& line) {
            if (services_.rules.IsOwnedByPlayer(services_.map.At(line.from->hex)))
                services_.haptics.Play(HapticPreset::LightImpact);
        }));
    play(services.signals.Get<UpgradeBuildingSignal>(), HapticPreset::LightImpact);
    play(services.signals.Get<ClickHexWithoutPurchaseSignal>(), HapticPreset::SoftImpact);
    play(services.unlockSector.UnlockAttempted, HapticPreset::Success);
    play(services.finishLevel.LevelFinished, HapticPreset::Selection);
}

}  // namespace mapwright
