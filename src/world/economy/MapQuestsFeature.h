#pragma once
#include <deque>

#include "engine/flow/Scope.h"
#include "world/economy/Interval.h"
#include "world/economy/Refusal.h"
#include "world/economy/ResourcePriceCalculator.h"
#include "world/economy/WalletService.h"

namespace mapwright {

class GpmService;
class SaveService;
class TryUnlockSectorCommand;
class GameStateDataLayer;

// A camp that asks for goods and pays for them. Its hex stays reserved while the camp is away.
struct Quest {
    static constexpr std::int32_t noIndex = -1;

    Building* building = nullptr;
    const MapData::QuestData* settings = nullptr;  // from the level's file
    QuestData state;                               // what is saved
    std::vector<PriceAward> awards;                // what it pays now

    bool IsReadyToCollect() const;  // everything has been delivered
};

enum class QuestAwards { Once, Twice };

// Offers the main map's quests. Each first appears when the player has come far enough; some appear again after more
// hexes, more time or both.
class MapQuestsFeature {
public:
    struct Services {
        Map& map;
        Buildings& buildings;
        const ResourcePriceCalculator& prices;
        const GpmService& gpm;
        WalletService& wallet;
        TryUnlockSectorCommand& sectors;
        GameStateDataLayer& gameState;
        const KwoWrapperGameConfig& config;
        const Files& files;
        SaveService& saves;
    };
    explicit MapQuestsFeature(const Services& services);

    // Call this when the level is loaded, with the last sector that the player unlocked.
    void Initialize(const PlayStateData& saved, int sector);
    void CalculateAwards();  // call this when everything that raises prices is in place
    void Save(PlayStateData& saved) const;

    const std::deque<Quest>& Quests() const { return quests_; }
    int CompletedQuestsAmount() const { return completedQuestsAmount_; }  // on this level
    const Quest* Find(const Building& building) const;

    // Takes the goods, pays the awards and sends the camp away.
    Refusal TryCollectQuest(const Building& building, QuestAwards awards = QuestAwards::Once);

    Event<const Quest&> OnMapQuestActivate;
    Event<const Quest&> OnMapQuestComplete;    // it can be collected
    Event<const Quest&> OnMapQuestDeactivate;  // it has been collected
    Event<> QuestCollected{CallOrder::NewestFirst};

private:
    bool IsReadyForFirstTime(const Quest& quest, int sector) const;
    bool IsReadyToActivateAgain(const Quest& quest) const;
    void ActivateFirstTimes(int sector);
    void ActivateQuest(Quest& quest);
    void Show(const Quest& quest);
    void OnOpened(Hex hex);
    void ActivateAgainAfterTime();

    std::vector<PriceAward> CalculateRewardForQuest(Quest& quest) const;
    Amount CalculateCoinRewardFor(Quest& quest) const;
    Amount CalculateCycledCrystalReward(const Quest& quest) const;

    const Services services_;
    std::vector<std::int32_t> questCrystalRewards_;  // by quest number, starting over after the last
    std::deque<Quest> quests_;
    int completedQuestsAmount_ = 0;
    Interval betweenChecks_{1};
    Scope listeners_;
};

}  // namespace mapwright
