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
// connects producers to the buildings that pay most, opens the hex that leads to the next building, buys upgrades that
// soon pay for themselves, buys sectors, and serves quests and the rocket. Where no line gets through, it uses trains
// and boats. Whatever its goals ask for comes first; it claims the goals, and upgrades its items with the cards from
// their chests. Once the village is open, it summons advisors and puts them to work.
class AutoPlayer {
public:
    enum class DeedKind { Progress, Pastime };
    struct Deed {
        double second;  // since it began to play
        std::string what;
        DeedKind kind;
    };

    // Plays on any map. `pass` lets that many seconds of game time go by.
    AutoPlayer(Container& scene, std::function<void(double seconds)> pass);
    explicit AutoPlayer(LevelWithoutWindow& level)
        : AutoPlayer(level.Scene(), [&level](double seconds) { level.Play(seconds); }) {}

    // If set, it gets a common chest each time this many seconds have passed, in addition to those that it earns.
    std::optional<double> secondsPerChest;
    // It ignores goals until more hexes than this are open, since a newcomer doesn't see them earlier.
    int hexesBeforeGoals = 0;
    // It waits this long before it claims a goal that is complete.
    int secondsBeforeClaim = 0;
    // If set, it spends no crystals on the investor's offers or on summoning advisors.
    bool keepsCrystals = false;

    // Plays until all goals are claimed and the level's chest is open, but for `seconds` at most and while `mayGoOn` is
    // true. Returns whether the level is finished.
    bool Play(double seconds, const std::function<bool()>& mayGoOn = [] { return true; });
    // Plays on the event's map, which is never finished, for `seconds` at most and while `mayGoOn` is true.
    void Compete(double seconds, const std::function<bool()>& mayGoOn = [] { return true; });
    // Plays on either map, but does only what can be done on the map itself. Windows are left to the caller.
    void Work(double seconds, const std::function<bool()>& mayGoOn);
    // Does one thing at most, without letting time pass. Returns whether it did anything.
    bool DoSomething();

    const std::vector<Deed>& Deeds() const { return deeds_; }
    // Returns the longest time between two deeds, in seconds. Pastimes don't count as deeds here, and neither does
    // anything that it had done before, such as moving a line.
    double LongestWait() const;
    std::vector<std::string> Unused() const;  // mines and factories that have no line at the end
    // Returns what it did and when, its longest wait, and the mines and factories that have no line at the end.
    std::string Report() const;

private:
    void PickUpCoins();  // this doesn't count as a deed
    // Each of these does one thing at most, and returns whether it did anything.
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

    bool IsOwnedByPlayer(const Building& building) const;
    bool HasFinishedLevel() const;
    bool IsAskedFor(const std::function<bool(const GoalInfo&)>& matches) const;  // by a goal that isn't complete
    bool IsSavingUp() const;
    bool AdvancesAGoal(const Building& from, const GoodsRoutes::Way& way) const;

    int StepsToNextBuilding(const HexTile& tile) const;
    const HexTile* LandThatPaysMost() const;  // for bringing goods to the city on the event's map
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
