#pragma once
#include <functional>
#include <map>

#include "engine/flow/Container.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class Loop;

// A part of the game with an interface and services of its own. Anything that must outlive it belongs elsewhere.
class Scene {
public:
    Scene(std::string sceneName, Node& parent, Container& application);
    ~Scene();

    const std::string name;
    Container container;  // has its services, itself and its scope; components below the root get services from it
    Node& root;           // fills the stage; inactive until the scene begins
    Scope& GetScope() { return root.LifeScope(); }
};

// How a scene starts. `prepare` runs before the scene can be seen, and may take many steps. `begin` runs once the scene
// is allowed to begin and the scenes that it replaces have ended.
struct SceneScript {
    std::function<Flow<>(Scene&)> prepare = {};
    std::function<void(Scene&)> begin = {};
};

enum class SceneMode { Replacing, Adding };

// A scene that is being loaded.
class SceneLoad {
public:
    float Progress() const { return isReady_ ? 0.9f : 0; }
    bool IsReady() const { return isReady_; }
    // Lets the scene begin in a later step, as soon as it is ready.
    void Allow();

private:
    friend class Scenes;
    std::unique_ptr<Scene> scene_;
    SceneMode mode_;
    bool isReady_ = false;
    std::optional<std::int64_t> allowedInStep_;
};

class Scenes {
public:
    Scenes(Loop& loop, Stage& stage, Container& application);

    void Register(std::string name, SceneScript script) { scripts_[std::move(name)] = std::move(script); }

    std::shared_ptr<SceneLoad> Load(const std::string& name, SceneMode mode);
    // Loads a scene in place of all others, and lets it begin.
    void Show(const std::string& name) { Load(name, SceneMode::Replacing)->Allow(); }
    // Ends a scene, and waits until it has ended.
    Flow<> Unload(std::string name);

    // These return only scenes that have begun. The latest of them is the active one.
    Scene* Find(std::string_view name) const;
    Scene* Active() const { return scenes_.empty() ? nullptr : scenes_.back().get(); }

private:
    void Step();
    void Begin(SceneLoad& load);

    Loop& loop_;
    Stage& stage_;
    Container& application_;
    std::map<std::string, SceneScript, std::less<>> scripts_;
    std::vector<std::shared_ptr<SceneLoad>> loads_;
    std::vector<std::unique_ptr<Scene>> scenes_;
    std::vector<std::string> leaving_;
    Connection step_;
};

}  // namespace mapwright
