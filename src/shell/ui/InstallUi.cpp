#include "shell/ui/InstallUi.h"

#include "engine/widgets/Layouts.h"
#include "shell/ui/AnimatedRays.h"
#include "shell/ui/FeedbackService.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/LoadingSpinnerController.h"
#include "shell/ui/RewardItemIcon.h"
#include "shell/ui/UiComposer.h"

namespace mapwright {

void InstallUi(Container& scene, Node& root) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Know<AnimatedRays>();
    layouts.Know<CurrencyBar>("currency");
    layouts.Know<RewardItemIcon>();
    layouts.Know<FeedbackItem>("audio");

    auto& interface = layouts.Build("Interface", root);
    scene.Keep(UiHierarchyProvider(interface));
    auto buildView = [&layouts, &windows = scene.Get<UiHierarchyProvider>().windowCanvas](auto& layout, Node* parent) {
        return &layouts.Build(layout, parent ? *parent : windows, Birth::Inactive);
    };
    scene.Bind<ScreenStack>(ScreenStack::BuildView(buildView));
    scene.Bind<Navigator>();
    scene.Bind<UiComposer>();
    scene.Bind<CurrencyContainerController>().As<ICurrencyContainerController>();
    scene.Bind<CurrencyContainerManager>();
    scene.Bind<HintPopupService>();
    scene.Bind<FeedbackService>();
    scene.Bind<BuildingSoundService>();
    scene.Bind<LoadingSpinnerController>();
}

}  // namespace mapwright
