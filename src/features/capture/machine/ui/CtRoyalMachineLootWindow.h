#pragma once
#include "features/capture/machine/RoyalMachine.h"
#include "shell/ui/Window.h"

namespace mapwright {

// Lists the rewards of the royal machine, with the symbols, the amount and the chance of each.
class CtRoyalMachineLootWindow : public Window {
public:
    CtRoyalMachineLootWindow(Node& view, const CtRoyalMachineRollSettings& settings, RoyalMachine& machine)
        : Window(view), settings_(settings), machine_(machine) {}

    void SetData(RoyalMachineRollMode mode) { mode_ = mode; }
    static RoyalMachineRollMode Sample() { return RoyalMachineRollMode::X1; }

private:
    void OnFocus() override;
    void CreateData();

    const CtRoyalMachineRollSettings& settings_;
    RoyalMachine& machine_;
    RoyalMachineRollMode mode_ = RoyalMachineRollMode::X1;
};

}  // namespace mapwright
