#include "world/connections/MapInputHandlers.h"

#include <algorithm>

#include "engine/flow/Container.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/core/session/RuntimeVariables.h"
#include "world/connections/FingerErrors.h"
#include "world/connections/MapConnectionInput.h"
#include "world/connections/SignsAndPrices.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {

namespace {

constexpr float longTapTimeDuration = 0.35f;

// If the player breaks lines by a long press, this also works for a line beside a pickup or under a building's signs.
bool IsHeldOnLine(const Finger& finger, const PlayerPrefsService& player, const MapConnectionInput& lines) {
    return player.IsLongTapBreakConnectionEnabled && finger.seconds >= longTapTimeDuration && !HasLeft(finger) &&
           lines.FindConnection(finger.position) != ConnectionId::None;
}

class DragCameraInputHandler : public IMapInputHandler {
public:
    explicit DragCameraInputHandler(DragCamera& camera) : camera_(camera) {}
    MapInputPlace InputPlace() const override { return MapInputPlace::NoAction; }
    bool CanHandle(const Finger&) override { return true; }
    void ProcessDown(const Finger&) override { camera_.StartDrag(); }
    void ProcessUp(const Finger&) override { camera_.StopDrag(); }

private:
    DragCamera& camera_;
};

// Also drags the camera, since most players who touch closed land want to see more of it.
class OpenHexInputHandler final : public DragCameraInputHandler {
public:
    OpenHexInputHandler(DragCamera& camera, const MapRules& rules, const SignsAndPrices& signs, OpenHexCommand& openHex)
        : DragCameraInputHandler(camera), rules_(rules), signs_(signs), openHex_(openHex) {}

    MapInputPlace InputPlace() const override { return MapInputPlace::OpenHex; }
    bool CanHandle(const Finger&) override {
        clicked_ = signs_.FindLand();
        if (signs_.FindBuilding()) return false;
        const auto refusal = rules_.isHexPricedAtTouch ? openHex_.Ask(clicked_) : openHex_.Check(clicked_);
        return refusal.IsDone() || (refusal == Refusal::NotEnoughCurrency && !rules_.isHexPricedAtTouch);
    }
    void ProcessUp(const Finger& finger) override {
        if (finger.tap && signs_.IsPriceMeant(clicked_)) std::ignore = openHex_.TryOpenHex(clicked_);
        DragCameraInputHandler::ProcessUp(finger);
    }

private:
    const MapRules& rules_;
    const SignsAndPrices& signs_;
    OpenHexCommand& openHex_;
    Hex clicked_;
};

void TakeByTap(IMapPickups& pickups, Hex hex, const Finger& finger, Haptics& haptics) {
    if (!finger.tap || !pickups.Contains(hex)) return;
    pickups.Take(hex);
    haptics.Play(HapticPreset::LightImpact);
}

class PickupInputHandler final : public IMapInputHandler {
public:
    PickupInputHandler(IMapPickups& pickups, const MapUserInput& userInput, Haptics& haptics)
        : pickups_(pickups), userInput_(userInput), haptics_(haptics) {}

    MapInputPlace InputPlace() const override { return pickups_.Kind().place; }
    bool CanHandle(const Finger&) override {
        clicked_ = *userInput_.DownHex();
        return !userInput_.AllowedDownHex() && pickups_.Contains(clicked_);  // in a lesson, the hex itself is meant
    }
    void ProcessDown(const Finger&) override {
        if (!WaitsForTap()) pickups_.Take(clicked_);
    }
    void ProcessUp(const Finger& finger) override {
        if (WaitsForTap()) TakeByTap(pickups_, clicked_, finger, haptics_);
    }
    bool ShouldContinueHandling(const Finger& finger) const override { return !WaitsForTap() || !HasLeft(finger); }

private:
    bool WaitsForTap() const { return pickups_.Kind().takenBy == TakenBy::Tap; }

    IMapPickups& pickups_;
    const MapUserInput& userInput_;
    Haptics& haptics_;
    Hex clicked_;
};

// A tap just beside a pickup is meant for the pickup, unless the finger is clearly closer to the middle of a line. Also
// drags the camera, as a finger on free land does.
class MissedPickupInputHandler final : public DragCameraInputHandler {
public:
    MissedPickupInputHandler(IMapPickups& pickups, const MapInputHandlers::Services& services)
        : DragCameraInputHandler(services.camera),
          pickups_(pickups),
          userInput_(services.userInput),
          lines_(services.lines),
          player_(services.player),
          haptics_(services.haptics) {}

    MapInputPlace InputPlace() const override { return MapInputPlace::BreakConnection; }
    bool CanHandle(const Finger& finger) override {
        if (userInput_.AllowedDownHex() || userInput_.AllowedUpHex() || userInput_.closedPopup) return false;
        const auto missed = userInput_.FindBeside([this](Hex hex) { return pickups_.Contains(hex); });
        if (!missed) return false;
        clicked_ = *missed;
        const auto line = lines_.FindConnection(finger.position);
        const auto wayTo = [&](Vec2 target) { return (target - finger.position).Length(); };
        return line == ConnectionId::None || wayTo(userInput_.PointOnLabel(clicked_, {})) <
                                                 wayTo(lines_.MiddleOnScreen(line)) + FingerErrors::inFavourOfPickups;
    }
    void ProcessUp(const Finger& finger) override {
        DragCameraInputHandler::ProcessUp(finger);
        TakeByTap(pickups_, clicked_, finger, haptics_);
    }
    bool ShouldContinueHandling(const Finger& finger) const override { return !IsHeldOnLine(finger, player_, lines_); }

private:
    IMapPickups& pickups_;
    const MapUserInput& userInput_;
    const MapConnectionInput& lines_;
    const PlayerPrefsService& player_;
    Haptics& haptics_;
    Hex clicked_;
};

// A tap on a building, or just beside it, opens its popup. A finger that is dragged off the building, or off the land
// just below it, draws a line if lines may start there.
class BuildingInputHandler final : public IMapInputHandler {
public:
    struct Services {
        const MapUserInput& userInput;
        MapConnectionInput& connectionInput;
        DragCamera& camera;
        const Map& map;
        const MapRules& rules;
        const SignsAndPrices& signs;
        Buildings& buildings;
        Signals& signals;
        const PlayerPrefsService& player;
        const RuntimeVariables* thisRun;
    };
    explicit BuildingInputHandler(const Services& services) : services_(services) {}

    MapInputPlace InputPlace() const override { return MapInputPlace::Building; }
    bool CanHandle(const Finger& finger) override {
        clicked_ = Find(*services_.userInput.DownHex());
        isBeside_ = !clicked_ && !HasLeft(finger);
        if (isBeside_) clicked_ = FindMeant(finger);
        return clicked_;
    }
    void ProcessDown(const Finger&) override {
        const bool isNear = !isBeside_ || services_.userInput.HexAbove() == clicked_->hex;
        if (isNear && CanStartLine(*clicked_))
            services_.connectionInput.StartConnection(*clicked_);
        else if (isBeside_)
            services_.camera.StartDrag();
    }
    void ProcessUp(const Finger& finger) override {
        if (isBeside_) services_.camera.StopDrag();
        const bool isReleasedHere = isBeside_ || services_.userInput.UpHex() == clicked_->hex;
        if (finger.tap && isReleasedHere && services_.userInput.IsUpAllowed(clicked_->hex) &&
            IsInteractable(clicked_->Type()))
            services_.signals.Get<ClickOnBuildingSignal>().Raise({*clicked_});
        if (!services_.connectionInput.IsBuildingNewWay()) return;
        services_.connectionInput.Tick();  // a quick finger may have moved on since the last frame
        // A finger that only rested, or was cancelled, asks for no line. If a second finger lands, a blocked line isn't
        // shown as refused.
        const bool isLineMeant = HasLeft(finger) && !finger.cancelled;
        if (isLineMeant && services_.userInput.UpHex()) services_.connectionInput.RefuseIfBlocked();
        auto* target = services_.connectionInput.Target();
        services_.connectionInput.FinishConnection(isLineMeant && target &&
                                                   services_.userInput.IsUpAllowed(target->hex) &&
                                                   services_.rules.IsOwnedByPlayer(services_.map.At(target->hex)));
    }
    bool ShouldContinueHandling(const Finger& finger) const override {
        return isBeside_ ? !IsHeldOnLine(finger, services_.player, services_.connectionInput)
                         : CanStartLine(*clicked_) || !HasLeft(finger);
    }

private:
    Building* Find(Hex hex) const {
        auto* building = services_.buildings.TryGetBuilding(hex);
        if (!building || !building->open || !MayTouch(services_.map.At(hex))) return nullptr;
        return IsInteractable(building->Type()) || CanStartLine(*building) ? building : nullptr;
    }
    // Signs hang over the lower edge of a hex, where lines may run. A player who closes a popup taps beside buildings
    // on purpose.
    Building* FindMeant(const Finger& finger) const {
        auto& input = services_.userInput;
        if (input.AllowedDownHex() || input.AllowedUpHex()) return nullptr;
        const auto isMeant = [&](Hex hex) {
            auto* building = Find(hex);
            return building && building != input.closedPopup;
        };
        if (services_.signs.IsForSale(input.CurrentHex())) {
            auto* building = services_.signs.FindBuilding();
            return building == input.closedPopup ? nullptr : building;
        }
        if (isMeant(input.HexAbove())) return Find(input.HexAbove());
        if (input.closedPopup) return nullptr;
        if (auto* factory = services_.signs.FindBuilding()) return factory;
        if (services_.connectionInput.FindConnection(finger.position) != ConnectionId::None) return nullptr;
        const auto beside = input.FindBeside(isMeant);
        return beside ? Find(*beside) : nullptr;
    }
    // Testers may open the popups of rivals' buildings.
    bool MayTouch(const HexTile& tile) const {
        return services_.rules.IsOwnedByPlayer(tile) ||
               (services_.thisRun && services_.thisRun->CanInteractWithBotBuildings);
    }
    static bool CanStartLine(const Building& building) {
        return building.connectable.maxOutTransfersCount != 0 && !building.isDamaged;
    }

    const Services services_;
    Building* clicked_ = nullptr;
    bool isBeside_ = false;
};

// Breaks a line by a tap, or by a press of 0.35 seconds if the player prefers that. In a lesson a tap is enough,
// since the lesson's hand shows one. Ignores a finger that has moved, which was meant for something else, and a finger
// on a price that the player can't pay, which was meant for the price.
class BreakConnectionHandler final : public IMapInputHandler {
public:
    struct Services {
        const MapUserInput& userInput;
        MapConnectionInput& connectionInput;
        const ConnectionsService& connections;
        const Map& map;
        const MapRules& rules;
        const SignsAndPrices& signs;
        const PlayerPrefsService& player;
    };
    explicit BreakConnectionHandler(const Services& services) : services_(services) {}

    MapInputPlace InputPlace() const override { return MapInputPlace::BreakConnection; }
    bool CanHandle(const Finger& finger) override {
        if (HasLeft(finger) || services_.signs.IsForSale(services_.signs.FindLand())) return false;
        clicked_ = services_.connectionInput.FindConnection(finger.position);
        auto* connection = services_.connections.Find(clicked_);
        return connection && IsOwnedByPlayer(connection->from->hex) && IsOwnedByPlayer(connection->to->hex);
    }
    void ProcessDown(const Finger&) override { isBroken_ = false; }
    void ProcessUpdate(const Finger& finger) override {
        if (IsLongTapPreferred() && !isBroken_ && finger.seconds >= longTapTimeDuration && CanHandle(finger)) Break();
    }
    void ProcessUp(const Finger& finger) override {
        const bool isTapEnough = !IsLongTapPreferred() || services_.userInput.AllowedUpHex();
        if (isTapEnough && !isBroken_ && finger.tap) Break();
    }
    bool ShouldContinueHandling(const Finger& finger) const override { return isBroken_ || !HasLeft(finger); }

private:
    bool IsOwnedByPlayer(Hex hex) const { return services_.rules.IsOwnedByPlayer(services_.map.At(hex)); }
    bool IsLongTapPreferred() const { return services_.player.IsLongTapBreakConnectionEnabled; }
    void Break() {
        if (!services_.userInput.MayBreakLine()) return;
        services_.connectionInput.BreakConnection(clicked_);
        isBroken_ = true;
    }

    const Services services_;
    ConnectionId clicked_ = ConnectionId::None;
    bool isBroken_ = false;
};

class NoActionInputHandler final : public DragCameraInputHandler {
public:
    NoActionInputHandler(DragCamera& camera, Signals& signals) : DragCameraInputHandler(camera), signals_(signals) {}
    void ProcessUp(const Finger& finger) override {
        DragCameraInputHandler::ProcessUp(finger);
        if (finger.tap) signals_.Get<ClickWithoutActionSignal>().Raise({});
    }

private:
    Signals& signals_;
};

}  // namespace

MapInputHandlers::MapInputHandlers(const Services& services) {
    auto handlers = services.handlers;
    const auto add = [&](std::unique_ptr<IMapInputHandler> handler) {
        handlers.push_back(own_.emplace_back(std::move(handler)).get());
    };
    for (auto* each : services.pickups) {
        add(std::make_unique<PickupInputHandler>(*each, services.userInput, services.haptics));
        add(std::make_unique<MissedPickupInputHandler>(*each, services));
    }
    std::ranges::reverse(handlers);
    std::ranges::stable_sort(handlers, {}, [&](auto* handler) {
        const auto place = handler->InputPlace();
        const bool isFirst = place == MapInputPlace::Coin && services.rules.areCoinsTakenBeforeHexes;
        return std::pair(isFirst ? MapInputPlace::First : place, isFirst);
    });
    auto& camera = *own_.emplace_back(std::make_unique<DragCameraInputHandler>(services.camera));
    logic_.emplace(services.input, services.userInput, std::move(handlers), camera);
}

void BindMapInputHandlers(Container& scene) {
    scene.Bind<SignsAndPrices>();
    scene.Bind<OpenHexInputHandler>().As<IMapInputHandler>();
    scene.Bind<BuildingInputHandler>().As<IMapInputHandler>();
    scene.Bind<BreakConnectionHandler>().As<IMapInputHandler>();
    scene.Bind<NoActionInputHandler>().As<IMapInputHandler>();
    scene.Bind<MapInputHandlers>();
}

}  // namespace mapwright
