#pragma once
#include <string>
#include <string_view>

#include "engine/run/Scenes.h"

namespace mapwright {

class SaveService;

// Switches from one scene to the next. Everything is saved before a new scene begins.
class SceneManagerService {
public:
    SceneManagerService(Scenes& scenes, SaveService& saves);

    // Changes the scene under cover of the transition scene. The scene that calls this ends soon after. Until then a
    // second call, such as after a double tap, does nothing.
    void LoadNextSceneWithTransitionScene(std::string_view name);
    // Restarts the scene that the player sees, for example after a level.
    void RestartCurrentScene();
    // Restarts the game, as if it had just been opened.
    void RestartGame();

    // For the scenes that cover a change. The new scene loads below them; `Begin` ends once the new scene has started.
    std::shared_ptr<SceneLoad> LoadNextScene() { return scenes_.Load(nextSceneName_, SceneMode::Adding); }
    Flow<> Begin(std::shared_ptr<SceneLoad> load);

    Flow<> WaitTransitionSceneFullUnloaded();
    // Whether the player was in that scene just before this one began.
    bool HasComeFrom(std::string_view scene) const { return previousSceneName_ == scene; }

    Event<> SceneChangeStarted;
    Event<> SceneStarted;  // raised by the scene itself once it can be played

private:
    Flow<> ChangeScene();
    Flow<> Replace(std::string name);
    void SaveAndAllow(SceneLoad& load);

    Scenes& scenes_;
    SaveService& saves_;
    std::string previousSceneName_, nextSceneName_;
    RunningFlow change_;
    Scope scope_;
};

}  // namespace mapwright
