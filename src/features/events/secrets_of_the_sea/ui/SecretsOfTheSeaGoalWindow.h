#pragma once
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "shell/ui/Window.h"

namespace mapwright {

class GoalFormatting;
class GoalHintRunner;
class Haptics;
class HintPopupService;
class IntervalTickService;
class Navigator;
struct SecretsOfTheSeaRuntimeVariables;

// Shows one mission: its task, its rewards, and a button that claims it or leads to where the player can do it.
class SecretsOfTheSeaGoalWindow : public Window {
public:
    struct Services {
        SecretsOfTheSeaEvent& event;
        const GoalFormatting& formatting;
        const RewardService& rewards;
        GoalHintRunner& hints;
        HintPopupService& answers;
        Navigator& navigator;
        IntervalTickService& ticks;
        Haptics& haptics;
        const SecretsOfTheSeaRuntimeVariables& variables;
    };

    struct Data {
        int id = 1;
        Amount cachedGpm = 0;  // the income from which coins are calculated
    };

    SecretsOfTheSeaGoalWindow(Node& view, const Services& services) : Window(view), services_(services) {}

    void SetData(const Data& data) { data_ = data; }
    static Data Sample() { return {.id = 1, .cachedGpm = 500}; }

private:
    void OnShow() override;
    void OnFocus() override;
    void UpdateVisuals();
    void OnClaimClicked();
    void OnGoClicked();

    const Services services_;
    Data data_;
    std::shared_ptr<GoalItem> goal_;
};

}  // namespace mapwright
