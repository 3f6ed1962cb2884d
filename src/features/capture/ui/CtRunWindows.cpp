#include "features/capture/ui/CtRunWindows.h"

#include "services/core/ids/ContentNames.h"
#include "shell/ui/WindowKit.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {

void CtFinishWindow::OnFocus() {
    focused.Add(node.Find<Button>("LeaveRun").Clicked.Connect([this] {
        scenes_.LoadNextSceneWithTransitionScene(Constants::Scene::GAMEPLAY);
    }));
}

}  // namespace mapwright
