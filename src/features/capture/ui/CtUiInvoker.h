#pragma once
#include "features/events/ui/EventUiInvoker.h"

namespace mapwright {

class CaptureTerritoriesEvent;
class GameEventManager;
class GuideStatus;
class OfferController;
class RuntimeGameEventInfo;
class SceneManagerService;
class WalletService;

// The territory event's button on the main map. It is shown during a run and while rewards wait, and also between runs
// if the schedule announces them.
class CtUiInvoker : public EventUiInvoker {
public:
    struct Services {
        const CaptureTerritoriesEvent& event;
        const GameEventManager& events;
        const RuntimeGameEventInfo& calendar;
        const OfferController& offers;
        WalletService& wallet;
        const GuideStatus& guides;
        const SceneManagerService& scenes;
        const EventUiInvoker::Services& common;
    };
    explicit CtUiInvoker(const Services& services);

    bool HasUnclaimedRewards() const override;
    std::string_view HudFace() const override;
    std::int64_t HudTime() const override;  // the end of the run, or the start of the next one
    bool IsHudButtonShown() const override;
    int HudMarker() const override;
    void OnHudButtonClicked() override;

private:
    bool MayWelcome() const override;
    bool IsIntroduced() const override { return true; }
    Flow<> ShowWelcomeWindow() override { return ShowMainWindow(); }
    Flow<> ShowMainWindow() override;
    Flow<> ShowForgottenRewardsWindow() override;
    void OnEventFinished() override;
    bool IsNextRunAnnounced() const;
    bool HasNews() const;

    const Services services_;
};

}  // namespace mapwright
