#include "app/StartGame.h"

#include "app/FirstEnterScene.h"
#include "core/ContentNames.h"
#include "engine/Application.h"

namespace mapwright {

void StartGame(Application& application) {
    const std::string first(Constants::Scene::FIRST_ENTER);
    application.scenes.Know(first, FirstEnterScene());
    application.scenes.Show(first);
}

}  // namespace mapwright
