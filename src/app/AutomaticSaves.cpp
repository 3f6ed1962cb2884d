#include "app/AutomaticSaves.h"

#include "engine/Application.h"
#include "persistence/SaveService.h"

namespace mapwright {

AutomaticSaves::AutomaticSaves(SaveService& saves, DatabaseService& database, Loop& loop, DeviceEvents& device)
    : steps_(loop.On(StepPhase::EndOfFrame, [&saves] { saves.Tick(); })),
      stepsByHand_(loop.steppedByHand.Connect([&database] { database.Flush(); })),
      leaves_(device.leaves.Connect([&saves] { saves.Commit(); })) {}

}  // namespace mapwright
