#pragma once
#include <span>

#include "features/events/lost_treasures/LostTreasuresExcavationService.h"
#include "features/events/lost_treasures/ui/ExcavationStone.h"

namespace mapwright {

class FlyResourceController;
class Haptics;
class IAudioService;
struct LtRuntimeVariables;

// The board: the stones of the stage, and what the next one costs. A new stage first shows its rewards, and a tap
// anywhere shuffles them. The service decides what happens; the panel only shows it.
class LostTreasuresExcavationPanel : public Component {
public:
    struct Services {
        LostTreasuresExcavationService& excavation;
        RewardService& rewards;
        WalletService& wallet;
        FlyResourceController& flights;
        Haptics& haptics;
        IAudioService& audio;
        const LtRuntimeVariables& runtime;
    };
    LostTreasuresExcavationPanel(Node& owner, const Services& services);
    void Fields(RecordFields&) {}

    void OnActivated() override;
    bool IsOpeningStone() const { return state_ == State::OpeningStone && node.Active(); }
    bool IsReady() const { return state_ == State::Ready && node.Active(); }

    Event<> StoneOpened;                   // and its reward was shown
    Event<std::string_view> StoneRefused;  // with the reason

private:
    struct PlacedStone {
        ExcavationStone* view;
        Vec2 home;
    };

    void FindStones();
    std::span<PlacedStone> Stones();  // only those that the stage uses
    enum class State { Preview, Ready, OpeningStone };
    void Enter(State state);
    void SetupStones();
    void ShowPrices();
    void UpdateDebugPanel();

    bool NeedToPlayShuffleAnimation() const;
    Flow<> Play();
    void ShowAllRewards();
    Flow<> PlayShuffleAnimation();
    Flow<> AnimateRandomStones();

    void OnStoneClicked(int stoneIndex);
    Flow<> OpenStone(int stoneIndex, OpenedStone opened);
    RunningFlow ShowPayout(const OpenedStone& opened, Vec2 from);

    const Services services_;
    ResourceStorage& pickaxes_;
    std::vector<PlacedStone> stones_;
    State state_ = State::Preview;
};

}  // namespace mapwright
