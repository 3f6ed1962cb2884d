#include "app/AutomaticSaves.h"

#include "engine/Application.h"
#include "persistence/SaveService.h"

namespace mapwright {

AutomaticSaves::AutomaticSaves(SaveService& saves, Loop& loop, DeviceEvents& device)
    : steps_(loop.On(StepPhase::EndOfFrame, [&saves] { saves.Tick(); })),
      leaves_(device.leaves.Connect([&saves] { saves.Commit(); })) {}

}  // namespace mapwright
