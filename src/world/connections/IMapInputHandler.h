#pragma once
// How a feature responds to fingers on the map. Things that lie on hexes and are only picked up need no handler:
//
//     class MapChestFeature : public IMapPickups {
//         PickupKind Kind() const override { return {MapInputPlace::Chest, TakenBy::Tap}; }
//         bool Contains(Hex hex) const override;
//         void Take(Hex hex) override;
//     };
//     scene.Bind<MapChestFeature>().As<IMapPickups>();
//
// Anything else needs a handler, which learns from MapUserInput where the finger is:
//
//     scene.Bind<CtOpenHexAsBotInputHandler>().As<IMapInputHandler>();
//
// Both are called as long as the scene exists, so a feature that is switched off has to decline.
#include "engine/device/Input.h"
#include "world/map/Hex.h"

namespace mapwright {

// A finger rolls a little as it lands: until it leaves the circle of a tap, it counts as being where it landed.
inline bool HasLeft(const Finger& finger) { return finger.farthest > Input::Settings().tapDistance; }
inline Vec2 AimOf(const Finger& finger) { return HasLeft(finger) ? finger.position : finger.start; }

// The order in which handlers are asked whether they want a finger; on the event map coins come before OpenHex. Within
// a place the handler that was bound last is asked first, so a feature can override the map's own.
enum class MapInputPlace { First, OpenHex, Coin, Chest, Building, BreakConnection, NoAction };

// Something that a finger can do on the map.
class IMapInputHandler {
public:
    virtual ~IMapInputHandler() = default;
    virtual MapInputPlace InputPlace() const = 0;
    virtual bool CanHandle(const Finger& finger) = 0;
    virtual void ProcessDown(const Finger&) {}
    virtual void ProcessUpdate(const Finger&) {}
    // Called when the finger is lifted or another handler takes over. `finger.tap` says whether it was a tap.
    virtual void ProcessUp(const Finger&) {}
    // Returning false passes the finger to the next handler that wants it. If there is none, this handler keeps it.
    virtual bool ShouldContinueHandling(const Finger&) const { return true; }
};

enum class TakenBy {
    Touch,  // as soon as the finger lands, which then does nothing else
    Tap,    // with a light vibration; if the finger moves on, later handlers get it
};
struct PickupKind {
    MapInputPlace place;
    TakenBy takenBy;
};

// Things of one kind that lie on hexes. A tap just beside one takes it too, even if a touch is enough on its hex.
class IMapPickups {
public:
    virtual ~IMapPickups() = default;
    virtual PickupKind Kind() const = 0;
    virtual bool Contains(Hex hex) const = 0;
    virtual void Take(Hex hex) = 0;
};

}  // namespace mapwright
