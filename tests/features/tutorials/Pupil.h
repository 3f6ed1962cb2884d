#pragma once
#include <gmock/gmock.h>

#include <regex>

#include "RealGame.h"
#include "debug/AutoPlayer.h"
#include "debug/FollowGuide.h"
#include "features/guides/Lesson.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {

// Does what the guides' hands show, and plays on alone in between. Notes the reports and gifts of the guides.
class Pupil {
public:
    explicit Pupil(Module guides = allGuides, ScreenSettings screen = {})
        : game([this](Container& scene) { Install(scene); }, screen, std::move(guides)) {}

    void Run(std::string_view command) { game.application.commands.Run(command); }
    std::string Running() { return std::string(game.Get<GuideStatus>().Guide()); }

    // Plays until this guide runs or is complete, and follows others on the way.
    void PlayUntil(std::string_view guide) {
        AutoPlayer player(game.application.scenes.Active()->container, {});
        for (int move = 0; move < 2000 && Running() != guide; ++move) {
            if (game.Get<GuideStatus>().IsGuideComplete(guide)) return;
            if (!Running().empty()) {
                Run("follow_guide");
                continue;
            }
            game.Get<Navigator>().CloseAll();
            if (!player.DoSomething()) game.Get<WalletService>().Coin().Add(500);
            game.tester.Run(0.2f);
        }
        ASSERT_EQ(Running(), guide);
    }

    std::map<std::string, std::string> steps;          // by the guide's title: "1 2 3"
    std::map<std::string, std::vector<Amount>> gifts;  // by its name
    RealGame game;

private:
    void Install(Container& scene) {
        AddStep(scene, Phase::StartLogic, anywhere, AddFollowGuide);
        AddStep(scene, Phase::StartLogic, anywhere,
                [this](AnalyticsManager& analytics, Signals& signals, GuideStatus& guides, Scope& scope) {
                    scope.Add(analytics.Sent.Connect([this](const AnalyticsCall& call) {
                        std::smatch found;
                        const auto line = call.Line();
                        if (!std::regex_search(line, found,
                                               std::regex(R"re(^trackTutorialStep.*"([^"]+)","stepName":"(\d+)")re")))
                            return;
                        auto& own = steps[found[1]];
                        own += (own.empty() ? "" : " ") + found.str(2);
                    }));
                    scope.Add(signals.Get<AccrueCurrencySignal>().Connect(
                        [this, &guides](const AccrueCurrencySignal& signal) {
                            if (signal.source == "tutorial" || signal.source.empty())
                                gifts[std::string(guides.Guide())].push_back(signal.amount);
                        }));
                });
    }
};

}  // namespace mapwright
