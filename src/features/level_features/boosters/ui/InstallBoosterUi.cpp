#include "engine/device/Haptics.h"
#include "features/level_features/boosters/ui/BoostButtonsController.h"
#include "features/level_features/boosters/ui/BoosterView.h"
#include "services/audio/IAudioService.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void InstallBoosterUi(Container& scene) {
    scene.Bind<BoosterView>().As<IMapLayer>();
    scene.Get<Layouts>().Register<BoostButtonsController>();
    AddStep(scene, Phase::StartLogic, anywhere, [&scene](Hud& hud) {
        const HudRow row{.layout = std::string(HudRows::BOOSTERS),
                         .side = HudSide::AboveBar,
                         .order = 20,
                         .shown = [](GuideStatus& guides, const BoosterRules& rules) {
                             return rules.lesson.empty() || guides.IsGuideComplete(rules.lesson) ||
                                    guides.Guide() == rules.lesson;
                         }};
        hud.Add(row, scene).Get<BoostButtonsController>().Initialize();
    });
}

}  // namespace mapwright
