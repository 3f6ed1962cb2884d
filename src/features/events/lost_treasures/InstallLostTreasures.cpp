#include "engine/flow/Commands.h"
#include "engine/widgets/Layouts.h"
#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/events/lost_treasures/ui/LostTreasuresEventWindows.h"
#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"
#include "features/events/lost_treasures/ui/LostTreasuresUiInvoker.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "shell/ui/HudNames.h"

namespace mapwright {

void InstallLostTreasures(Container& scene) {
    scene.Get<Layouts>().Know<LostTreasuresRewardItem>();
    scene.Bind<LostTreasuresConfigProvider>();
    scene.Bind<LostTreasuresInfo>();
    scene.Bind<LostTreasuresAnalytics>().As<ILostTreasuresAnalytics>();
    scene.Bind<LostTreasuresEvent>().As<IRuntimeEvent>();

    BindWindow<LostTreasuresWindow>(scene, {.lazy = true, .hidesHud = true, .bars = {}});
    BindWindow<LostTreasuresWelcomeWindow>(scene, {.lazy = true});
    BindWindow<LostTreasuresInfoWindow>(scene, {.lazy = true, .bars = {}});
    BindWindow<LostTreasuresForgottenRewardsWindow>(scene, {.lazy = true});
    AddEventUi<LostTreasuresUiInvoker>(scene, HudRows::LOST_TREASURES, 40);
}

}  // namespace mapwright
