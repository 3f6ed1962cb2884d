#include "services/persistence/AutomaticSaves.h"

#include "engine/device/DeviceEvents.h"
#include "engine/flow/Loop.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

AutomaticSaves::AutomaticSaves(SaveService& saves, DatabaseService& database, Loop& loop, DeviceEvents& device)
    : steps_(loop.On(StepPhase::EndOfFrame, [&saves] { saves.Tick(); })),
      stepsByHand_(loop.SteppedByHand.Connect([&database] { database.Flush(); })),
      lastChance_(device.LastChanceToSave.Connect([&saves] { saves.CommitAndWait(); })) {}

}  // namespace mapwright
