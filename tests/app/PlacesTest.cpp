#include "app/Places.h"

#include <gmock/gmock.h>

#include "RealGame.h"
#include "services/core/lifecycle/Features.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

TEST(Places, EachStandsOnceInItsPhase) {
    for (auto& places : {ApplicationPlaces(), GameplayPlaces(), CtPlaces()})
        for (auto& [phase, order] : places) {
            EXPECT_THAT(order, testing::Contains(anywhere));
            for (auto place : order) EXPECT_EQ(std::ranges::count(order, place), 1) << place;
        }
}

TEST(Places, ASceneHasHadItsFirstFrameWhenItsLogicStarts) {
    std::vector<Phase> phases;
    RealGame game{[&](Container& scene) {
        for (auto phase : {Phase::Initialize, Phase::StartLogic, Phase::Tick, Phase::LateTick})
            AddStep(scene, phase, anywhere, [&phases, phase](Scope&) { phases.push_back(phase); });
    }};
    phases.resize(4);
    EXPECT_EQ(phases, (std::vector{Phase::Initialize, Phase::Tick, Phase::LateTick, Phase::StartLogic}));
}

TEST(Places, AFeatureIsSwitchedOffBeforeItAndItsServicesEnd) {
    using Diary = std::vector<std::string>;
    struct Hub : IGameplayFeature {
        explicit Hub(Diary& diary) : diary(diary) {}
        ~Hub() override { diary.push_back("gone"); }
        void Initialize() override { diary.push_back("on"); }
        void Dispose() override { diary.push_back("off"); }
        Diary& diary;
    };
    Diary diary;
    RealGame game([&](Container& scene) {
        scene.Give(diary);
        scene.Bind<Hub>();
        AddStep(scene, Phase::Initialize, "HubFeature",
                [](RuntimeFeaturesComposer& features, Hub& hub) { features.ActivateFeature(hub); });
    });
    game.Get<SceneManagerService>().RestartCurrentScene();
    game.tester.Run(0.1f);
    EXPECT_THAT(diary, testing::ElementsAre("on", "off", "gone", "on"));
}

}  // namespace
}  // namespace mapwright
