// Follows the "Go" of all goals on islands along the chain, with coins for everything, from the usual camera distance
// and from the farthest: check_goals [islands from one to the next]. Fails if the hand of a "Connect" goal doesn't lead
// to a line, if a tap under a hand doesn't buy the land for sale there, or if the advice of a grey "Go" can't be
// followed or doesn't help.
#include <cstdio>

#include "Arguments.h"
#include "app/StartGame.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/data/Localization.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Tester.h"
#include "features/goals/GoalHintTexts.h"
#include "features/goals/GoalService.h"
#include "features/goals/ui/GoalFormatting.h"
#include "features/goals/ui/GoalHintRunner.h"
#include "features/guides/OnlyGuides.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/Navigator.h"
#include "world/connections/DragCamera.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/levels/LevelRepository.h"

namespace mapwright {
namespace {

namespace GoalHints = Constants::Localization::GoalHints;

constexpr int islands = 81, usualStep = 7;

enum class SeenFrom { UsualDistance, Afar };

class Island {
public:
    Island(int finishedBefore, SeenFrom place)
        : place_(place), application_({.screen = {.mode = ScreenMode::Headless}, .dataFolder = folder_.Path()}) {
        auto modules = DebugModules();
        modules.gameplay.push_back(OnlyGuides({}));
        StartGame(application_, modules);
        if (!ReachMap(application_)) throw std::runtime_error("The map doesn't start");
        if (finishedBefore > 0) application_.commands.Run(fmt::format("finish_levels {}", finishedBefore));
        for (auto* command : {"run 5", "mute_offers 1", "skip_ads", "coins 1000000000000"})
            application_.commands.Run(command);
    }

    // Returns how many goals there were, and how many went wrong.
    std::pair<int, int> FollowGoals() {
        int faults = 0, goals = 0;
        for (auto& info : Get<GoalService>().Chain().List()) {
            ++goals;
            const auto goal = std::make_shared<GoalItem>(*Get<GoalKinds>().Find(info.type), info);
            goal->Initialize();
            LookAgain();
            const auto fault = info.type == GoalStrategy::CONNECT_BUILDINGS ? Follow(*goal) : FollowOnce(*goal);
            goal->Dispose();
            if (fault.empty()) continue;
            ++faults;
            std::printf("%s%s, goal %d, %s: %s\n", Get<LevelRepository>().CurrentLevelName().c_str(),
                        place_ == SeenFrom::Afar ? " from afar" : "", info.id,
                        Get<GoalFormatting>().FormatDescription(*goal).c_str(), fault.c_str());
        }
        return {goals, faults};
    }

private:
    template <class Service>
    Service& Get() {
        return application_.scenes.Active()->container.Get<Service>();
    }

    void LookAgain() {
        auto& camera = Get<DragCamera>();
        camera.SetCameraSize(place_ == SeenFrom::Afar ? camera.CameraSizeSettings().max
                                                      : camera.BaseOrthographicSize());
    }

    // Follows one hand, but taps only land for sale: many hands lead to windows, and some only show a place.
    std::string FollowOnce(GoalItem& goal) {
        const auto refusal = goal.CheckHint();
        if (goal.IsCompleted()) return "";
        if (refusal.IsRefused()) return Obey(goal, refusal.reason);
        return ShowHand(goal) && LandUnderHand() ? TapUnderHand() : "";
    }

    // Follows a goal until it is complete. Whatever is bought on the way stays for later goals.
    std::string Follow(GoalItem& goal) {
        constexpr int patience = 500;
        for (int deed = 0; deed < patience; ++deed) {
            if (goal.IsCompleted()) return "";
            const auto refusal = goal.CheckHint();
            auto fault = refusal.IsDone() ? FollowHand(goal) : Obey(goal, refusal.reason);
            if (!fault.empty()) return fault;
        }
        return "it never ends";
    }

    // Does what a grey "Go" asks for. If it gives another reason, that can't be true of a goal that names a building or
    // goods, since its island has them.
    std::string Obey(GoalItem& goal, std::string_view reason) {
        const auto& info = goal.Info();
        const bool hasPlace = !info.buildingNType.empty() || !info.resourceType.empty();
        auto& sectors = Get<MapSectors>();
        bool isTrue = !hasPlace;
        if (reason == GoalHints::ZOOM_OUT) {
            Get<DragCamera>().SetCameraSize(Get<DragCamera>().CameraSizeSettings().max);
            isTrue = goal.IsHintAvailable();
        } else if (reason == GoalHints::OPEN_LAND) {
            isTrue = OpenHex();
        } else if (reason == GoalHints::UNLOCK_REGION) {
            isTrue = Get<TryUnlockSectorCommand>().TryUnlockSector(sectors.Current() + 1).IsDone();
        }
        return isTrue ? "" : fmt::format("\"{}\" isn't true", Localized(reason));
    }

    bool OpenHex() {
        const auto tiles = Get<Map>().Tiles();
        const auto next = std::ranges::find_if(tiles, [](auto& tile) { return tile.allowOpen && !tile.open; });
        if (next == tiles.end()) return false;
        Get<OpenHexCommand>().OpenHexForFree(next->hex, HexGiver::Tester);
        return true;
    }

    bool ShowHand(GoalItem& goal) {
        tester_.Run(1.5f);    // until everything that a hex or a region brings is there
        tester_.Tap({5, 5});  // on the bottom bar, as on "Go": the camera stops following boats
        Get<Navigator>().CloseAll();
        Get<PopupsController>().CloseAll();
        Get<GoalHintRunner>().ShowHint(goal);
        const auto isShown = [this] { return tester_.CanSee("ConnectHand") || tester_.CanSee("TapHand"); };
        return application_.loop.RunUntil(isShown, 200);
    }

    std::string FollowHand(GoalItem& goal) {
        if (!ShowHand(goal)) return "no hand shows";
        return tester_.CanSee("ConnectHand") ? DrawLine(goal) : TapUnderHand();
    }

    std::string DrawLine(GoalItem& goal) {
        const Vec2 from = tester_.Find("ConnectHand").StagePoint();
        Vec2 to = from;
        for (; tester_.CanSee("ConnectHand"); application_.loop.Step()) to = tester_.Find("ConnectHand").StagePoint();
        const auto before = goal.Progress();
        tester_.Drag(from, to, 0.1f);
        return goal.Progress() > before ? "" : "a drag along the hand's way draws nothing";
    }

    // The hex under the hand, if it is for sale.
    std::optional<Hex> LandUnderHand() {
        if (!tester_.CanSee("TapHand")) return std::nullopt;
        const Vec2 point = tester_.Find("TapHand").StagePoint();
        const Hex hex = hexLayout.PixelToHex(Get<DragCamera>().MainCamera().ScreenToGround(point)).HexRound();
        const auto* tile = Get<Map>().Find(hex);
        const bool isForSale = tile && Get<MapRules>().IsForSale(*tile);
        return isForSale && !application_.stage.HitTest(point) ? std::optional(hex) : std::nullopt;
    }

    // Taps under the hand. A lock that isn't for sale yet only says that all land has to be opened first.
    std::string TapUnderHand() {
        if (const auto land = LandUnderHand()) {
            tester_.Tap(tester_.Find("TapHand").StagePoint());
            return Get<Map>().At(*land).open ? "" : "a tap under the hand doesn't buy the land there";
        }
        const auto owned = [this] { return std::pair(Get<Map>().OpenCount(), Get<MapSectors>().Current()); };
        const auto before = owned();
        tester_.Tap(tester_.Find("TapHand").StagePoint());
        const bool isNextForSale = Get<MapSectors>().IsSectorAvailableToBuy(before.second + 1);
        return owned() != before || (!isNextForSale && OpenHex()) ? "" : "a tap under the hand does nothing";
    }

    SeenFrom place_;
    TemporaryFolder folder_;
    Application application_;
    Tester tester_{application_};
};

}  // namespace
}  // namespace mapwright

int main(int count, char** words) {
    using namespace mapwright;
    Arguments arguments(count, words);
    const int step = arguments.Next<int>().value_or(usualStep);
    arguments.End();
    Log::Capture silence;
    Random::Seed(1);
    SetClocksByHand(1'767'571'200);
    int goals = 0, faults = 0;
    for (int finished = 0; finished < islands; finished += step)
        for (auto place : {SeenFrom::UsualDistance, SeenFrom::Afar}) {
            const auto [followed, astray] = Island(finished, place).FollowGoals();
            goals += followed, faults += astray;
        }
    std::printf("%d of %d goals lead astray\n", faults, goals);
    return goals > 0 && faults == 0 ? 0 : 1;
}
