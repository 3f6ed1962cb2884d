#include "world/levels/SceneManagerService.h"

#include <utility>

#include "engine/flow/Loop.h"
#include "services/core/ids/ContentNames.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

SceneManagerService::SceneManagerService(Scenes& scenes, SaveService& saves)
    : scenes_(scenes), saves_(saves), nextSceneName_(Constants::Scene::GAMEPLAY) {}

void SceneManagerService::LoadNextSceneWithTransitionScene(std::string_view name) {
    if (!change_.IsOver()) return;
    previousSceneName_ = std::exchange(nextSceneName_, name);
    change_ = scope_.Start(ChangeScene());
}

Flow<> SceneManagerService::ChangeScene() {
    co_await Replace(std::string(Constants::Scene::TRANSITION));
    while (!scenes_.Find(Constants::Scene::TRANSITION)) co_await NextFrame();
}

void SceneManagerService::RestartCurrentScene() {
    auto* scene = scenes_.Active();
    if (!scene) return;
    previousSceneName_ = scene->name;
    scope_.Start(Replace(scene->name));
}

void SceneManagerService::RestartGame() {
    previousSceneName_.clear();
    nextSceneName_ = Constants::Scene::GAMEPLAY;
    scope_.Start(Replace(std::string(Constants::Scene::FIRST_ENTER)));
}

Flow<> SceneManagerService::Replace(std::string name) {
    auto load = scenes_.Load(name, SceneMode::Replacing);
    while (!load->IsReady()) co_await NextFrame();
    SaveAndAllow(*load);
}

Flow<> SceneManagerService::Begin(std::shared_ptr<SceneLoad> load) {
    SaveAndAllow(*load);
    co_await SceneStarted.Next();
}

Flow<> SceneManagerService::WaitTransitionSceneFullUnloaded() {
    while (scenes_.Find(Constants::Scene::TRANSITION)) co_await NextFrame();
}

void SceneManagerService::SaveAndAllow(SceneLoad& load) {
    SceneChangeStarted.Raise();
    saves_.CommitAndWait();
    load.Allow();
}

}  // namespace mapwright
