#pragma once
#include "engine/flow/Signals.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/ui/Navigator.h"
#include "world/economy/GoalBuilding.h"

namespace mapwright {

class GoalService;
class GuideStatus;
class LevelMapIconCache;
class LevelMapInfoProvider;

// Shows where the rocket flies next and how many goals are done. Once the goals are done and their chest is open, the
// player leaves the level here. Before that, the button leads to the goals, except during a lesson.
class RocketWindow : public Window {
public:
    struct Services {
        GoalBuilding& rocket;
        const LevelMapInfoProvider& levels;
        LevelMapIconCache& icons;
        const ResourceSettingsProvider& resources;
        GoalService& goals;
        const GuideStatus& guides;
        Navigator& navigator;
        Scope& scene;
    };
    RocketWindow(Node& view, const Services& services) : Window(view), services_(services) {}

protected:
    void OnShow() override;
    void OnFocus() override;

private:
    void ShowNextLevel();
    void ShowProgress();
    void ShowTask();
    Flow<> OnButtonClicked();

    const Services services_;
};

// Opens the window when the player taps the rocket, and when they have just opened its hex.
class RocketWindowInvoker {
public:
    RocketWindowInvoker(Signals& signals, Buildings& buildings, const GoalBuilding& rocket, Navigator& navigator);

private:
    void OpenRocketWindow(const Building& building);

    const GoalBuilding& rocket_;
    Navigator& navigator_;
    Scope scope_;
};

}  // namespace mapwright
