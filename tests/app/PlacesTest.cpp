#include "app/Places.h"

#include <gmock/gmock.h>

#include "RealGame.h"
#include "app/GameplayComposer.h"
#include "app/GameplayDirector.h"
#include "debug/AutoPlayer.h"
#include "engine/base/Random.h"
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

// The event's map will have most of the main map's rooms, in another order.
TEST(Places, TheRoomsPlayAlikeInTheOrderOfEitherMap) {
    auto play = [](Places places) {
        for (auto& [phase, order] : GameplayPlaces())
            for (auto place : order)
                if (std::ranges::count(places[phase], place) == 0) places[phase].push_back(place);
        Random::Seed(1);
        RealGame game;
        game.application.scenes.Know("Other", GameplayDirector({GameplayComposer().rooms, places}));
        game.application.scenes.Show("Other");
        game.tester.Run(1);
        AutoPlayer(game.Get<Container>(), [&](double seconds) {
            game.tester.Run(static_cast<float>(seconds));
        }).Play(120);
        return game.application.commands.State();
    };
    EXPECT_EQ(play(CtPlaces()), play(GameplayPlaces()));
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
