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

// Everything that differs between the boosters of the two maps.
struct BoosterRules {
    float& speedBoosterTime;  // the remaining seconds, in a saved record
    float& incomeBoosterTime;
    // If there is such an item, both boosters take their value from it, and otherwise from the settings.
    InventoryItem* multiplierItem = nullptr;
    InventoryItem* durationItem = nullptr;
    bool doProducersChangeHands = false;  // if so, a speed boost is applied to them again each second
    std::string_view lesson;              // the buttons appear with it; without one, from the start
};

// The speed booster speeds up producers, lines, trains and boats; the income booster raises what cities pay. Both count
// down only while their map is played. Once either was activated in the scene, a lesson that keeps the player from
// using them pauses both for its first seconds.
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
    // True for every building on the main map, and for the player's own buildings on a map with rivals.
    bool CanHandleBoost(const Building& building) const;

    // These activate the booster once and commit. The caller must already have dealt with the ad and the cap.
    void ClickSpeedButton() { Activate(speed_); }
    void ClickIncomeBoostButton() { Activate(income_); }

    // For testers: sets the speed booster's multiplier, and makes deliveries that many times more frequent at once,
    // whether or not the booster runs.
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
    float lastMultiplier_ = 1;  // the last one that the buildings were given
    Interval second_{1};
    bool isNew_ = false;  // a booster was activated in this scene
    std::string holder_;  // the lesson that held the boosters last, and for how long
    double secondsHeld_ = 0;
    Scope running_;
};

}  // namespace mapwright
