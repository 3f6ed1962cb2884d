#pragma once
#include "features/level_features/boosters/Booster.h"
#include "services/core/lifecycle/Features.h"
#include "world/economy/Interval.h"

namespace mapwright {

class Buildings;
class DragCamera;
class GuideStatus;
class InventoryItem;
class Map;
class SaveService;
struct BoosterSettings;
struct Building;
struct EconomyBonuses;
struct KwoWrapperGameConfig;
struct MapRules;

// All that differs between the boosters of the two maps.
struct BoosterRules {
    float& speedBoosterTime;  // the seconds that remain, in a saved record
    float& incomeBoosterTime;
    // Where there is such an item, both boosters follow it. Without one the settings hold.
    InventoryItem* multiplierItem = nullptr;
    InventoryItem* durationItem = nullptr;
    bool doProducersChangeHands = false;  // then all are looked at each second
    std::string_view lesson;              // brings the buttons; without one they are there from the start
};

// The speed booster hurries producers, lines, trains and boats; the income booster raises what cities pay. Both count
// down only while their map is played, and not in the first seconds in which a lesson keeps the player from using them.
class BoosterFeature : public IGameplayFeature {
public:
    struct Services {
        const BoosterRules& rules;
        const BoosterSettings& settings;
        const KwoWrapperGameConfig& config;
        const Map& map;
        const MapRules& mapRules;
        Buildings& buildings;
        EconomyBonuses& bonuses;
        const GuideStatus& guides;
        SaveService& saves;
        const DragCamera* camera;  // a game without a screen has none
    };
    explicit BoosterFeature(const Services& services);

    void Initialize() override;
    void StartLogic() override;
    void Dispose() override;

    const Booster& SpeedBoost() const { return speed_; }
    const Booster& IncomeBoost() const { return income_; }
    bool IsActiveSpeedBoost() const { return speed_.IsBoostActive(); }
    bool IsActiveMultiplier() const { return income_.IsBoostActive(); }
    bool IsAllBoostMaxTime() const { return speed_.IsMaxLifeTime() && income_.IsMaxLifeTime(); }
    int BoosterMaxCount() const;
    // On the main map every building, among rivals the player's own.
    bool CanHandleBoost(const Building& building) const;

    // One activation, committed. The caller has seen to the ad and to the cap.
    void ClickSpeedButton() { Activate(speed_); }
    void ClickIncomeBoostButton() { Activate(income_); }

    // For testers: the speed booster's multiplier, and so many times more deliveries at once, whether or not it runs.
    void DebugSetSpeed(int multiplier);

    Event<const Booster&> OnBoosterEnabled;
    Event<const Booster&> CountedDown;  // by one second; it may be over now
    Event<> OnUpdateItems;              // multiplier or duration has changed

private:
    void Activate(Booster& booster);
    bool IsHeldByLesson(double seconds);
    void CountDown(Booster& booster);
    void TakeMultiplier();
    void TakeDuration();
    void Push();

    const Services services_;
    Booster speed_, income_;
    float lastMultiplier_ = 1;  // that the buildings were given
    Interval second_{1};
    bool isNew_ = false;  // one was activated in this scene
    std::string holder_;  // the lesson that held the boosters last, and for how long
    double secondsHeld_ = 0;
    Scope running_;
};

}  // namespace mapwright
