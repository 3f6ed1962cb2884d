#pragma once
#include "features/events/lost_treasures/LostTreasuresEvent.h"
#include "features/events/ui/EventUiInvoker.h"

namespace mapwright {

class GuideStatus;

// The event's button on the map, and the windows that open by themselves.
class LostTreasuresUiInvoker : public EventUiInvoker {
public:
    LostTreasuresUiInvoker(LostTreasuresEvent& event, LostTreasuresInfo& info, const GuideStatus& guides,
                           const Services& services);

    bool HasUnclaimedRewards() const override { return info_.HasForgottenRewards(); }
    std::string_view HudFace() const override;
    int HudMarker() const override { return IsEventActive() ? event_.NotificationsCount() : 0; }

private:
    bool IsIntroduced() const override;
    Flow<> ShowWelcomeWindow() override;
    Flow<> ShowMainWindow() override;
    Flow<> ShowForgottenRewardsWindow() override;
    void OnEventFinished() override;

    LostTreasuresEvent& event_;
    LostTreasuresInfo& info_;
    const GuideStatus& guides_;
};

}  // namespace mapwright
