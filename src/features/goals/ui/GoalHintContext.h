#pragma once
#include "shell/ui/HandHintService.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class Anchors;
class PopupsController;
class SectorLockUI;
struct Building;
struct MapRules;

// The steps that make up the hints of goals. A hint is a flow; it ends as soon as its hand shows, and the hand
// disappears at the next touch. If a step's target is missing, the step does nothing.
//
//     co_await hint.Pause();
//     co_await hint.Open<IShopWindow>(ShopData{"EarnNStars", ShopPosition::Chest});
//     co_await Seconds(0.5f);
//     hint.TapHand("common_chest_free_button");
class GoalHintContext {
public:
    struct Services {
        Navigator& navigator;
        DragCamera& camera;
        HandHintService& hands;
        Anchors& anchors;
        PopupsController& popups;
        const Map& map;
        const MapRules& rules;
        const MapSectors& sectors;
        SectorLockUI* locks;
    };
    explicit GoalHintContext(const Services& services) : services_(services) {}

    // Keeps other windows from opening until the hint opens its own, or is over.
    void BeginTurn() { turn_ = services_.navigator.Lock(); }
    void EndTurn() { turn_ = nullptr; }

    static Flow<> Pause();  // gives a window or a popup time to appear or disappear

    // Returns null in a scene that has no such window.
    template <class T, class... Data>
    Flow<std::shared_ptr<T>> Open(Data... data) {
        turn_ = nullptr;
        if (!services_.navigator.HasWindow<T>()) co_return nullptr;
        co_return co_await services_.navigator.ShowWindow<T>(std::move(data)...);
    }

    Flow<> MoveTo(FractionalHex hex);
    Flow<> MoveToSectorLock(int sector);

    void TapHand(Hex hex);
    void TapHand(const Node& target);
    void TapHand(std::string_view anchor, float rotation = 0);  // in degrees
    void TapHandOnSectorLock(int sector);
    void RemoveHand() { hand_ = {}; }

    // Moves the camera to the place, then shows the hand there. If the player can't reach the place yet, points instead
    // to the nearest hex that they can open, or to the next region's lock.
    Flow<> PointAt(Hex hex);
    Flow<> PointAt(const Building* building);
    Flow<> PointAtSectorLock(int sector);
    Flow<> PointAtConnection(Hex from, Hex to);
    Flow<> OpenPopup(Building& building);
    Flow<> OpenPopupAndPoint(Building& building);  // at its upgrade button or, if it is damaged, at its repair button

private:
    Hex NextHexTo(Hex hex) const;

    const Services services_;
    Hand hand_;
    NavigationLock turn_;
};

}  // namespace mapwright
