#include "engine/data/AuthoredFile.h"
#include "engine/flow/Commands.h"
#include "features/capture/CaptureState.h"
#include "features/capture/machine/RoyalMachine.h"
#include "features/capture/machine/ui/CtRoyalMachineLootWindow.h"
#include "features/capture/machine/ui/CtRoyalMachineScroll.h"
#include "features/capture/machine/ui/CtRoyalMachineWindow.h"
#include "features/capture/machine/ui/RoyalMachineLights.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/ExpectDone.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

class RoyalMachineState : public ICaptureState {
public:
    explicit RoyalMachineState(const CtDataLayer& event) : event_(event) {}

    void Describe(Json& state) const override {
        state.Set("rolls", event_->run.royalMachineData.rewardIndex);
        state.Set("rewardList", event_->run.royalMachineData.GetListRewardIndex());
    }

private:
    const CtDataLayer& event_;
};

// The marker is shown while the player can pay for a roll.
bool RoyalMachineMarker(const WalletService& wallet, const CtConfigProvider& config) {
    return config.Config().royalMachineConfig.IsRoyalMachineMarkerVisible(
        wallet.GetAmount(CtConstants::Resource::ROYAL_MACHINE_TOKEN));
}

void AddCommands(RoyalMachine& machine, RewardService& rewards, Commands& commands, Scope& scope) {
    scope.Add(commands.Add("roll_machine", "TIMES", [&](int times) {
        if (times != 1 && times != 3) throw Commands::Error("the machine rolls for 1 or 3 times its price");
        RoyalMachineRoll roll;
        machine.TakeIncome();
        ExpectDone(machine.TryRoll(times == 3 ? RoyalMachineRollMode::X3 : RoyalMachineRollMode::X1, roll));
        rewards.ShowRewardScreen(std::move(roll.granted), RoyalMachine::Showing());
    }));
}

}  // namespace

void InstallRoyalMachineRules(Container& scene) {
    scene.Keep(ReadAuthoredFile<CtRoyalMachineRollSettings>(scene.Get<Files>(), "Assets/Settings/RoyalMachine.json",
                                                            "RoyalMachine"));
    scene.Bind<RoyalMachine>();
}

void InstallRoyalMachine(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<CtRoyalMachineScroll>();
    layouts.Register<RoyalMachineLights>();

    InstallRoyalMachineRules(scene);
    scene.Bind<RoyalMachineState>().As<ICaptureState>();
    using enum ResourceKind;
    BindWindow<CtRoyalMachineWindow>(scene, "CtRoyalMachineWindow", {.bars = {EventToken}});
    BindWindow<CtRoyalMachineLootWindow>(scene, "CtRoyalMachineLootWindow",
                                         {.lazy = true, .bars = {EventCoin, Crystal, EventStar}});

    AddHudRow(scene, {.layout = std::string(HudRows::ROYAL_MACHINE),
                      .side = HudSide::Bottom,
                      .order = 30,
                      .badge = RoyalMachineMarker,
                      .click = [](Navigator& navigator) { return navigator.Show<CtRoyalMachineWindow>(); }});
    AddStep(scene, Phase::StartLogic, anywhere, AddCommands);
}

}  // namespace mapwright
