#include "engine/run/Scenes.h"

#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"

namespace mapwright {

Scene::Scene(std::string sceneName, Node& parent, Container& application)
    : name(std::move(sceneName)), container(&application), root(parent.AddChild(name)) {
    container.Give(*this);
    container.Give(GetScope());
    root.SetActive(false);
    root.SetContainer(container);
    root.place.anchorMin = {0, 0};
    root.place.anchorMax = {1, 1};
}

// Flows and components end before the services that they use.
Scene::~Scene() {
    auto& stage = root.GetStage();
    root.Remove();
    stage.FreeRemovedNodes();
}

Scenes::Scenes(Loop& loop, Stage& stage, Container& application)
    : loop_(loop), stage_(stage), application_(application) {
    step_ = loop.On(StepPhase::Tick, [this] { Step(); });
}

std::shared_ptr<SceneLoad> Scenes::Load(const std::string& name, SceneMode mode) {
    auto script = scripts_.find(name);
    if (script == scripts_.end()) throw std::logic_error(fmt::format("There is no scene \"{}\"", name));
    auto load = loads_.emplace_back(std::make_shared<SceneLoad>());
    load->mode_ = mode;
    load->scene_ = std::make_unique<Scene>(name, stage_.Root(), application_);
    auto prepare = [](std::function<Flow<>(Scene&)> work, SceneLoad& loading) -> Flow<> {
        if (work) co_await work(*loading.scene_);
        loading.isReady_ = true;
    };
    load->scene_->GetScope().Start(prepare(script->second.prepare, *load));
    return load;
}

Flow<> Scenes::Unload(std::string name) {
    leaving_.push_back(name);
    while (Find(name)) co_await NextFrame();
}

Scene* Scenes::Find(std::string_view name) const {
    auto found = std::ranges::find(scenes_, name, &Scene::name);
    return found == scenes_.end() ? nullptr : found->get();
}

// Scenes begin and end here, where none of their code is on the call stack.
void Scenes::Step() {
    for (auto& name : std::exchange(leaving_, {}))
        std::erase_if(scenes_, [&](auto& scene) { return scene->name == name; });
    for (std::size_t i = 0; i < loads_.size();) {
        auto load = loads_[i];
        if (load->isReady_ && load->allowedInStep_ < loop_.StepCount() && load->allowedInStep_) {
            loads_.erase(loads_.begin() + static_cast<std::ptrdiff_t>(i));
            Begin(*load);
        } else {
            ++i;
        }
    }
}

void Scenes::Begin(SceneLoad& load) {
    if (load.mode_ == SceneMode::Replacing) scenes_.clear();
    auto& scene = *scenes_.emplace_back(std::move(load.scene_));
    scene.root.SetActive(true);
    if (auto& begin = scripts_.find(scene.name)->second.begin) begin(scene);
}

void SceneLoad::Allow() { allowedInStep_ = Loop::Current().StepCount(); }

}  // namespace mapwright
