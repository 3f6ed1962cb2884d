#include "features/capture/machine/ui/CtRoyalMachineWindow.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/HudNames.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr std::string_view GUIDE_NAME = "RoyalMachineGuide";

bool HasEnoughTokens(const WalletService& wallet, const CtConfigProvider& config) {
    return config.Config().royalMachineConfig.IsRoyalMachineMarkerVisible(
        wallet.GetAmount(CtConstants::Resource::ROYAL_MACHINE_TOKEN));
}

// Leads the player to the machine's first roll. A player who has rolled before needs no lesson.
Flow<> RoyalMachineGuide(Lesson& lesson, const WalletService& wallet, const CtConfigProvider& config,
                         const CtDataLayer& event) {
    const auto windows = lesson.LockNavigationStep<CtRoyalMachineWindow>();
    if (!HasEnoughTokens(wallet, config) || event->run.royalMachineData.rewardIndex > 0) {
        lesson.ReportStep();
        co_return;
    }
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();
    const auto popups = lesson.LockPopupsStep();
    if (co_await lesson.Tap(std::string(HudRows::ROYAL_MACHINE)))
        co_await lesson.TapIn<CtRoyalMachineWindow>("royal_machine_roll");
}

}  // namespace

GuideInvoker RoyalMachineGuideInvoker() {
    return {.name = GUIDE_NAME,
            .invoker = "RoyalMachineGuideInvoker",
            .title = GUIDE_NAME,
            .triggers =
                [](WalletService& wallet) {
                    return Triggers(wallet.TryGetStorage(CtConstants::Resource::ROYAL_MACHINE_TOKEN)->AddedOrRemoved);
                },
            .isGuideAllowed = HasEnoughTokens,
            .turn = GuideTurn::AfterOwnPlay,
            .script = RoyalMachineGuide};
}

}  // namespace mapwright
