#pragma once
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "shell/ui/Window.h"

namespace mapwright {

class GoalFormatting;
class Haptics;
class Navigator;

// The sea chart. Missions cover it and disappear as they are claimed, so that it is uncovered piece by piece.
class SecretsOfTheSeaWindow : public Window {
public:
    SecretsOfTheSeaWindow(Node& view, SecretsOfTheSeaEvent& event, const GoalFormatting& formatting,
                          const RewardService& rewards, Navigator& navigator, Haptics& haptics);

    Node& ChestView(int chest) { return node.Find(fmt::format("Chest{}", chest + 1)); }

private:
    void OnShow() override;
    void OnBlur() override;

    void SetupMissions();
    void FollowProgress(Node& view, GoalItem& goal);
    void SetupChests();
    void Refresh();
    void UpdateCell(int missionId, const SecretsOfTheSeaGrid& grid);
    void UpdateChestVisuals(int chest, const SecretsOfTheSeaGrid& grid);
    void UpdateFinalChestVisuals(const SecretsOfTheSeaGrid& grid);

    Flow<> OnCellClicked(int missionId);
    void OnChestClicked(int chest);
    void ShowHint(int chest);
    void OnFinalChestClaimClicked();
    Flow<> OnInfoClicked();

    SecretsOfTheSeaEvent& event_;
    const GoalFormatting& formatting_;
    const RewardService& rewards_;
    Navigator& navigator_;
    Haptics& haptics_;
    Node& cellTemplate_;
    Amount cachedGpm_ = 0;  // the income at the time when the window opened
    std::optional<SecretsOfTheSeaGrid> drawn_;
};

}  // namespace mapwright
