#include "app/HapticManager.h"

#include "app/FinishLevelCommand.h"
#include "connections/ConnectionsService.h"
#include "economy/GameplaySignals.h"
#include "economy/TryUnlockSectorCommand.h"
#include "engine/Haptics.h"
#include "engine/Signals.h"

namespace mapwright {

HapticManager::HapticManager(Haptics& haptics, Signals& signals, ConnectionsService& connections, Map& map,
                             TryUnlockSectorCommand& unlockSector, FinishLevelCommand& finishLevel) {
    auto play = [&](auto& event, HapticPreset preset) {
        listeners_.Add(event.Connect([&haptics, preset] { haptics.Play(preset); }));
    };
    play(map.opened, HapticPreset::LightImpact);
    play(connections.ConnectionAdded, HapticPreset::LightImpact);
    play(connections.ConnectionBroke, HapticPreset::LightImpact);
    play(signals.Get<UpgradeBuildingSignal>(), HapticPreset::LightImpact);
    play(signals.Get<ClickHexWithoutPurchaseSignal>(), HapticPreset::SoftImpact);
    play(unlockSector.TryUnlock, HapticPreset::Success);
    play(finishLevel.LevelFinished, HapticPreset::Selection);
}

}  // namespace mapwright
