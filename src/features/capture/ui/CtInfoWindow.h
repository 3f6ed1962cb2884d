#pragma once
#include "features/events/PassTable.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

class CtAnalyticsService;
class CtBattlePassEvent;
class CtDataLayer;
class CtUiInvoker;
class GlobalEventTimer;
class Haptics;
class IAudioService;
class LeaderboardEvent;
class Navigator;
class RewardService;
class RuntimeFeaturesComposer;
class SceneManagerService;

enum class CtInfoPage { Leaderboard, BattlePass };

// Shows a run of the territory event: the time left, the ranking and the pass. Each scene has its own version of this
// window.
class BaseCtInfoWindow : public Window, public IDisableBuildingSound {
public:
    struct Services {
        CtBattlePassEvent& battlePass;
        LeaderboardEvent& leaderboard;
        CtDataLayer& event;
        CtAnalyticsService& analytics;
        const RewardService& rewards;
        Haptics& haptics;
        IAudioService& audio;
        Navigator& navigator;
    };

    BaseCtInfoWindow(Node& view, const Services& given) : Window(view), services(given) {}
    void SetData(CtInfoPage page) { firstPage_ = page; }
    static CtInfoPage Sample() { return CtInfoPage::BattlePass; }

protected:
    virtual bool IsEventActive() const = 0;
    virtual std::int64_t CountdownEnd() const = 0;

    void OnShow() override;
    void OnFocus() override { UpdateLeaderboard(); }  // the player may have edited their profile
    void UpdateVisuals();

    const Services services;

private:
    void ListenToRun();
    void ListenToButtons();
    void UpdateHeader();

    void OpenPage(CtInfoPage page);
    void UpdateMarkers();

    void FillLeaderboard();
    void UpdateLeaderboard();
    int RankOfRow(int index) const;

    void FillBattlePass();
    void UpdateBattlePass();
    void ShowStage(Node& row, int stage);
    void ScrollToCurrentStage();
    void OnRewardClicked(PassCell cell, const Node& view);
    Flow<> OnPremiumButtonClicked(KeptText placement);

    CtInfoPage firstPage_ = CtInfoPage::BattlePass;
};

// The window on the main map, where "Go" leads to the event's own map.
class CtInfoWindow : public BaseCtInfoWindow {
public:
    CtInfoWindow(Node& view, const Services& given, const CtUiInvoker& invoker, RuntimeFeaturesComposer& features,
                 SceneManagerService& scenes)
        : BaseCtInfoWindow(view, given), invoker_(invoker), features_(features), scenes_(scenes) {}

private:
    void OnShow() override;
    bool IsEventActive() const override;
    std::int64_t CountdownEnd() const override;
    void UpdateGoButton();

    const CtUiInvoker& invoker_;
    RuntimeFeaturesComposer& features_;
    SceneManagerService& scenes_;
};

// The window on the event's own map.
class CtInsideInfoWindow : public BaseCtInfoWindow {
public:
    CtInsideInfoWindow(Node& view, const Services& given, const GlobalEventTimer& timer)
        : BaseCtInfoWindow(view, given), timer_(timer) {}

private:
    bool IsEventActive() const override { return true; }
    std::int64_t CountdownEnd() const override;

    const GlobalEventTimer& timer_;
};

}  // namespace mapwright
