#pragma once
#include "features/events/lost_treasures/LostTreasuresEvent.h"
#include "features/events/ui/EventUiInvoker.h"

namespace mapwright {

class GoalHintRunner;
class GuideStatus;
class LostTreasuresOfferController;
struct LtRuntimeVariables;
struct RuntimeVariables;

// The event's button on the map, and the windows that open by themselves. Once per launch of the game, when the player
// leaves the event's window, it offers the next of the event's packs.
class LostTreasuresUiInvoker : public EventUiInvoker {
public:
    struct Services {
        LostTreasuresEvent& event;
        LostTreasuresInfo& info;
        const LostTreasuresOfferController& offers;
        const GoalHintRunner& goalHints;
        const GuideStatus& guides;
        const RuntimeVariables& thisRun;
        LtRuntimeVariables& variables;
        const EventUiInvoker::Services& common;
    };
    explicit LostTreasuresUiInvoker(const Services& services);

    bool HasUnclaimedRewards() const override { return services_.info.HasForgottenRewards(); }
    std::string_view HudFace() const override;
    int HudMarker() const override { return IsEventActive() ? services_.event.NotificationsCount() : 0; }

    // Shows the window of forgotten chests at each start of the scene, even if another event greets the player.
    void FollowGreeting(ForceUiInvokers& greeting);

private:
    bool IsIntroduced() const override;
    Flow<> ShowWelcomeWindow() override;
    Flow<> ShowMainWindow() override;
    Flow<> ShowForgottenRewardsWindow() override;
    void OnEventFinished() override;
    Flow<> OfferPack();
    int NextPack() const;  // 0 if none may open by itself

    const Services services_;
};

}  // namespace mapwright
