#include "engine/flow/Signals.h"
#include "features/capture/ui/CtSoftUpgradeWindow.h"
#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/HudNames.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr std::string_view CT_SOFT_UPGRADE_GUIDE = "CtSoftUpgradeGuide";

// Shows where to spend books. The player may buy any upgrade; the hand points at the first one.
Flow<> CtSoftUpgradeGuide(Lesson& lesson, Anchors& anchors) {
    const auto windows = lesson.LockNavigationStep<CtSoftUpgradeWindow>();
    const auto map = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();
    if (!co_await lesson.Tap(std::string(HudRows::UPGRADES), {.hand = {.isMirrored = true}})) co_return;

    const auto window = co_await lesson.Top<CtSoftUpgradeWindow>();
    if (!window) co_return;
    const auto rows = window->AvailableUpgradeItems();
    if (rows.empty()) co_return;
    std::vector<Handle<Node>> items, buttons;
    for (auto* row : rows) {
        items.emplace_back(row->node);
        buttons.emplace_back(row->GetBuyButton().node);
    }
    const auto interface = lesson.LockUiStep(items.front(), {.alsoAllowed = items, .hole = window->node});
    const auto list = lesson.LockScrollStep(anchors.Find(SoftUpgradeAnchors::LIST));
    const auto hand = lesson.ShowTapHand(buttons.front());
    co_await lesson.WaitForAnyButtonClick(buttons);
}

}  // namespace

GuideInvoker CtSoftUpgradeGuideInvoker() {
    return {.name = CT_SOFT_UPGRADE_GUIDE,
            .invoker = "CtSoftUpgradeGuideInvoker",
            .title = CT_SOFT_UPGRADE_GUIDE,
            .triggers = [](Signals& signals) { return Triggers(signals.Get<AccrueCurrencySignal>()); },
            .isGuideAllowed = [](WalletService& wallet) { return wallet.GetAmount(CtConstants::Resource::BOOK) > 0; },
            .turn = GuideTurn::AfterOwnPlay,
            .isFoundMeanwhile = [](SoftUpgradesService& upgrades) { return upgrades.BoughtCount() > 0; },
            .script = CtSoftUpgradeGuide};
}

}  // namespace mapwright
