#include "engine/flow/Commands.h"
#include "features/guides/GuideManager.h"
#include "features/guides/Lesson.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

struct GuideState {
    std::string name;
    std::optional<GuideHand> hand;

    void Fields(RecordFields& field) {
        field("name", name);
        field("hand", hand);
    }
};

LevelGuideSettings LoadSettings(Container& scene) { return ReadGuideSettings(scene, "Assets/Settings/Guides.json"); }

void JoinScene(GuideManager& guides, IFinishLevelNotificator& finish, Scope& scope) {
    scope.Add(finish.LevelFinishing.Connect([&guides] { guides.FinishLevel(); }));
    guides.InstantiateLevelGuides();
}

void AddGuideCommands(GuideManager& guides, GuideStatus& status, Lesson& lesson, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("guide", [&] { return GuideState{std::string(status.Guide()), lesson.ShownHand()}; }));
    scope.Add(commands.Add("skip_guide", "", [&] { guides.SkipCurrentGuide(); }));
    scope.Add(commands.Add("skip_level_guides", "", [&] { guides.SkipGameGuide(); }));
    scope.Add(commands.Add("skip_guides", "", [&] { guides.SkipAllGuides(); }));
}

}  // namespace

void InstallGuides(Container& scene) {
    scene.BindResultOf(LoadSettings);
    scene.Bind<GuideManager>();
    scene.Bind<LessonServices>();
    scene.Bind<Lesson>();
    AddStep(scene, Phase::Initialize, "GuideManager", &GuideManager::CompleteSkippedGuides);
    AddStep(scene, Phase::StartLogic, anywhere, AddGuideCommands);
    AddStep(scene, Phase::StartCore, "GuideComposer", JoinScene);
}

}  // namespace mapwright
