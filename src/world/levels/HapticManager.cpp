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

HapticManager::HapticManager(Haptics& haptics, Signals& signals, ConnectionsService& connections, const Map& map,
                             const MapRules& rules, TryUnlockSectorCommand& unlockSector,
                             IFinishLevelNotificator& finishLevel) {
    auto play = [&](auto& event, HapticPreset preset) {
        listeners_.Add(event.Connect([&haptics, preset] { haptics.Play(preset); }));
    };
    play(signals.Get<MapOpenTileSignal>(), HapticPreset::LightImpact);
    for (auto* change : {&connections.ConnectionAdded, &connections.ConnectionBroke})
        listeners_.Add(change->Connect([&](const MapConnection& line) {
            if (rules.IsMine(map.At(line.from->hex))) haptics.Play(HapticPreset::LightImpact);
        }));
    play(signals.Get<UpgradeBuildingSignal>(), HapticPreset::LightImpact);
    play(signals.Get<ClickHexWithoutPurchaseSignal>(), HapticPreset::SoftImpact);
    play(unlockSector.TryUnlock, HapticPreset::Success);
    play(finishLevel.LevelFinished, HapticPreset::Selection);
}

}  // namespace mapwright
