#include "services/core/lifecycle/Features.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace mapwright {
namespace {

using testing::ElementsAre;

std::vector<std::string> told;

struct Feature : IGameplayFeature {
    explicit Feature(std::string name) : name(std::move(name)) {}
    void Initialize() override {
        told.push_back(name + " begins");
        if (fails) throw std::runtime_error("no map");
    }
    void StartLogic() override { told.push_back(name + " starts"); }
    void Tick() override { told.push_back(name + " ticks"); }
    void Dispose() override { told.push_back(name + " ends"); }
    std::string name;
    bool fails = false;
};
struct Coins : Feature {
    using Feature::Feature;
};

class FeaturesTest : public testing::Test {
protected:
    FeaturesTest() { told.clear(); }
    Coins coins{"coins"};
    Feature hub{"hub"};
    Scope scene;
    RuntimeFeaturesComposer features{scene};
};

TEST_F(FeaturesTest, AreActiveFromWhenTheirConditionHoldsToTheEnd) {
    Event<int> sectorUnlocked;
    int sectors = 0;
    features.ActivateFeature(hub, [&] { return sectors >= 2; }, sectorUnlocked);
    features.ActivateFeature(coins, [] { return true; });
    EXPECT_TRUE(features.IsFeatureActive<Coins>());
    EXPECT_FALSE(features.IsFeatureActive(hub));
    features.Tick();
    while (sectors < 4) sectorUnlocked.Raise(++sectors);
    EXPECT_TRUE(features.IsFeatureActive(hub));
    scene.End();
    EXPECT_THAT(told, ElementsAre("coins begins", "coins ticks", "hub begins", "coins ends", "hub ends"));
}

TEST_F(FeaturesTest, CoreFeaturesStartOnceAndEndInTheirOrderActiveOrNot) {
    Feature waiting{"waiting"}, late{"late"};
    CoreFeaturesComposer core{scene};
    auto disabled = core.FeatureDisable.Connect(
        [](IGameplayFeature& feature) { told.push_back(dynamic_cast<Feature&>(feature).name + " is off"); });
    core.InitializeFeature(waiting);
    core.InitializeFeature(coins);
    core.ActivateFeature(hub);
    core.StartFeature(hub);
    core.StartLogic();
    EXPECT_FALSE(core.IsFeatureActive(coins));
    core.ActivateFeature(coins);
    core.ActivateFeature(late);
    scene.End();
    EXPECT_THAT(told, ElementsAre("waiting begins", "coins begins", "hub begins", "hub starts", "waiting starts",
                                  "coins starts", "late begins", "late starts", "hub ends", "hub is off", "coins ends",
                                  "coins is off", "late ends", "late is off", "waiting ends"));
}

TEST_F(FeaturesTest, OneThatCantBeginIsLeftOut) {
    coins.fails = true;
    EXPECT_THROW(features.ActivateFeature(coins), std::runtime_error);
    EXPECT_FALSE(features.IsFeatureActive(coins));
    features.Tick();
    EXPECT_THAT(told, ElementsAre("coins begins"));
}

}  // namespace
}  // namespace mapwright
