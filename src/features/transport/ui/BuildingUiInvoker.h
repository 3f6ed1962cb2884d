#pragma once
#include "engine/flow/Signals.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class RailroadService;

// Opens the window of the port or the station that the player taps.
class BuildingUiInvoker {
public:
    BuildingUiInvoker(Signals& signals, Navigator& navigator, const RailroadService& railroads);

private:
    Scope scope_;
};

}  // namespace mapwright
