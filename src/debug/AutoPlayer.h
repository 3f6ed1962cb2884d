#pragma once
#include <string>
#include <vector>

#include "app/LevelWithoutWindow.h"
#include "debug/GoodsRoutes.h"

namespace mapwright {

class AdvisorRoster;
struct GoalInfo;
class HubAdvisorFeature;
class HubBuildingService;
class Inventory;

// Plays a level as a sensible newcomer would, with nothing but the player's own actions and at a person's pace: it
// connects what produces to what pays most, opens the hex that leads to the next building, upgrades what pays for
// itself soon, buys sectors, and serves quests and the rocket. Where no line gets through, it uses trains and boats.
// What its goals ask for comes first; it claims them, and raises its items with the cards from their chests. Once the
// village is open, it summons advisors and puts them to work.
class AutoPlayer {
public:
    enum class DeedKind { Progress, Pastime };
    struct Deed {
        double second;  // since it began to play
        std::string what;
        DeedKind kind;
    };

    // On any map: `pass` lets so many seconds of game time go by.
    AutoPlayer(Container& scene, std::function<void(double seconds)> pass);
    explicit AutoPlayer(LevelWithoutWindow& level)
        : AutoPlayer(level.Scene(), [&level](double seconds) { level.Play(seconds); }) {}

    // It is given a common chest so often, beside those that it earns.
    std::optional<double> secondsPerChest;
    // Until so many hexes are open it sees no goals, like a newcomer.
    int hexesBeforeGoals = 0;
    // A complete goal stays so long until it is claimed.
    int secondsBeforeClaim = 0;
    // It takes no investor's offer, and calls no advisors with them.
    bool keepsCrystals = false;

    // Until all goals are claimed and the level's chest is open, or for this long and while it may. Tells whether the
    // level is finished.
    bool Play(double seconds, const std::function<bool()>& mayGoOn = [] { return true; });
    // On the map of the territory event, which has no end of its own, for so long and while it may.
    void Compete(double seconds, const std::function<bool()>& mayGoOn = [] { return true; });
    // On either map, for so long and while it may, only what lies on the map itself: what windows offer is left to
    // fingers.
    void Work(double seconds, const std::function<bool()>& mayGoOn);
    // One deed at most, in no time. Tells whether there was one.
    bool DoSomething();

    const std::vector<Deed>& Deeds() const { return deeds_; }
    // Between two deeds, in seconds. Neither a pastime nor what it has done before, such as moving a line, ends it.
    double LongestWait() const;
    std::vector<std::string> Unused() const;  // buildings that have no line at the end
    // What it did when, where it waited longest and which buildings it never used.
    std::string Report() const;

private:
    void PickUpCoins();  // in passing: that is no deed
    // Each does one thing at most, and tells whether it did.
    bool ClaimGoal();
    bool OpenLevelChest();
    bool UpgradeForGoal();
    bool BuySoftUpgradeForGoal();
    bool CollectQuest();
    bool OpenChest();
    bool UpgradeItem();
    bool OpenMapChest();
    bool BuySoftUpgrade();
    bool StartBooster();
    bool EmployAdvisor();
    bool SummonAdvisor();
    bool RaiseAdvisor(Inventory& advisors);
    bool AppointAdvisor(AdvisorRoster& roster);
    bool AppointMinister(HubAdvisorFeature& advisors);
    bool PayInvestor();
    bool UseVillage();
    bool Build(HubBuildingService& village);
    bool Repair();
    bool GrowCity();
    bool SeeToLines();
    bool ConnectOne();
    bool ArrangeTransport();
    bool Arrange(Building& stop, GoodsRoutes::Hop hop, ResourceId goods);
    bool UnlockSector();
    bool OpenHex();
    bool CaptureForGoods();
    bool RollMachine();
    bool Upgrade();
    bool TryUpgrade(Building& building);
    bool BuyAnySoftUpgrade();

    bool IsMine(const Building& building) const;
    bool HasFinishedLevel() const;
    bool IsAskedFor(const std::function<bool(const GoalInfo&)>& matches) const;  // by a goal that isn't complete
    bool IsSavingUp() const;
    bool AdvancesAGoal(const Building& from, const GoodsRoutes::Way& way) const;

    int StepsToNextBuilding(const HexTile& tile) const;
    const HexTile* LandThatPaysMost() const;  // on the way to goods for the city, on the event's map
    void Note(std::string what, DeedKind kind = DeedKind::Progress);
    static std::string Describe(const Building& building);

    Container& scene_;
    std::function<void(double)> pass_;
    Buildings& buildings_;
    double start_;
    int chests_ = 0, quests_ = 0;
    std::vector<Deed> deeds_;

    std::unique_ptr<GoodsRoutes> routes_;
    std::size_t deedsAtLook_ = 0;
    double nextLook_ = 0;
    int changesInARow_ = 0;
};

}  // namespace mapwright
