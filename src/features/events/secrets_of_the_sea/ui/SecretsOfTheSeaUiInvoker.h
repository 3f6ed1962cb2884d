#pragma once
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "features/events/ui/EventUiInvoker.h"

namespace mapwright {

// The event's button on the map. The event has no welcome window: it greets the player with its chart.
class SecretsOfTheSeaUiInvoker : public EventUiInvoker {
public:
    SecretsOfTheSeaUiInvoker(SecretsOfTheSeaEvent& event, const Services& services)
        : EventUiInvoker(event, std::nullopt, services), event_(event) {}

    bool HasUnclaimedRewards() const override { return event_.HasForgottenRewards(); }
    std::string_view HudFace() const override;
    int HudMarker() const override;

private:
    bool MayWelcome() const override { return !event_.IsSeenByPlayer(); }
    bool IsIntroduced() const override { return true; }
    Flow<> ShowWelcomeWindow() override { return ShowMainWindow(); }
    Flow<> ShowMainWindow() override;
    Flow<> ShowForgottenRewardsWindow() override;
    void OnEventFinished() override;

    const SecretsOfTheSeaEvent& event_;
};

}  // namespace mapwright
