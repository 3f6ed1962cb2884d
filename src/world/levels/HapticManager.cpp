#include "world/levels/HapticManager.h"

#include "engine/device/Haptics.h"
#include "engine/flow/Signals.h"
#include "world/connections/ConnectionsService.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

HapticManager::HapticManager(Haptics& haptics, Signals& signals, ConnectionsService& connections, Map& map,
                             TryUnlockSectorCommand& unlockSector, FinishLevelCommand& finishLevel) {
    auto play = [&](auto& event, HapticPreset preset) {
        listeners_.Add(event.Connect([&haptics, preset] { haptics.Play(preset); }));
    };
    play(map.Opened, HapticPreset::LightImpact);
    play(connections.ConnectionAdded, HapticPreset::LightImpact);
    play(connections.ConnectionBroke, HapticPreset::LightImpact);
    play(signals.Get<UpgradeBuildingSignal>(), HapticPreset::LightImpact);
    play(signals.Get<ClickHexWithoutPurchaseSignal>(), HapticPreset::SoftImpact);
    play(unlockSector.TryUnlock, HapticPreset::Success);
    play(finishLevel.LevelFinished, HapticPreset::Selection);
}

}  // namespace mapwright
