#include "world/connections/MapInputHandlers.h"

#include "world/economy/GameplaySignals.h"

namespace mapwright {

namespace {

class DragCameraInputHandler : public IMapInputHandler {
public:
    explicit DragCameraInputHandler(DragCamera& camera) : camera_(camera) {}
    bool CanHandle(const Finger&) override { return true; }
    void ProcessDown(const Finger&) override { camera_.StartDrag(); }
    void ProcessUp(const Finger&) override { camera_.StopDrag(); }

private:
    DragCamera& camera_;
};

// Also drags the camera, since most fingers that go down on closed land want to see more of it.
class OpenHexInputHandler final : public DragCameraInputHandler {
public:
    OpenHexInputHandler(DragCamera& camera, const MapUserInput& userInput, const Map& map, OpenHexCommand& openHex)
        : DragCameraInputHandler(camera), userInput_(userInput), map_(map), openHex_(openHex) {}

    bool CanHandle(const Finger&) override {
        clicked_ = *userInput_.DownHex();
        auto* tile = map_.Find(clicked_);
        return tile && tile->allowOpen && !tile->open;
    }
    void ProcessUp(const Finger& finger) override {
        if (finger.tap) std::ignore = openHex_.TryOpenHex(clicked_);
        DragCameraInputHandler::ProcessUp(finger);
    }

private:
    const MapUserInput& userInput_;
    const Map& map_;
    OpenHexCommand& openHex_;
    Hex clicked_;
};

class MapCoinInputHandler final : public IMapInputHandler {
public:
    MapCoinInputHandler(IMapCoinsFeature& coins, const MapUserInput& userInput)
        : coins_(coins), userInput_(userInput) {}
    bool CanHandle(const Finger&) override { return coins_.ContainCoin(*userInput_.DownHex()); }
    void ProcessDown(const Finger&) override { coins_.CollectCoin(*userInput_.DownHex()); }

private:
    IMapCoinsFeature& coins_;
    const MapUserInput& userInput_;
};

class MapChestInputHandler final : public IMapInputHandler {
public:
    MapChestInputHandler(IMapChestsService& chests, const MapUserInput& userInput, Haptics& haptics)
        : chests_(chests), userInput_(userInput), haptics_(haptics) {}
    bool CanHandle(const Finger&) override {
        clicked_ = *userInput_.DownHex();
        return chests_.Contains(clicked_);
    }
    void ProcessUp(const Finger& finger) override {
        if (!finger.tap) return;
        chests_.OnChestClicked(clicked_);
        haptics_.Play(HapticPreset::LightImpact);
    }
    bool ShouldContinueHandling(const Finger& finger) const override { return IsStill(finger); }

private:
    IMapChestsService& chests_;
    const MapUserInput& userInput_;
    Haptics& haptics_;
    Hex clicked_;
};

// A tap on a building opens its popup; a finger that leaves it draws a line, if lines may start there.
class BuildingInputHandler final : public IMapInputHandler {
public:
    BuildingInputHandler(const MapUserInput& userInput, MapConnectionInput& connectionInput, const Map& map,
                         const MapRules& rules, Buildings& buildings, Signals& signals)
        : userInput_(userInput),
          connectionInput_(connectionInput),
          map_(map),
          rules_(rules),
          buildings_(buildings),
          signals_(signals) {}

    bool CanHandle(const Finger&) override {
        auto hex = *userInput_.DownHex();
        clicked_ = buildings_.TryGetBuilding(hex);
        if (!clicked_ || !clicked_->open || !rules_.IsMine(map_.At(hex))) return false;
        return IsInteractable(clicked_->Type()) || CanStartLine();
    }
    void ProcessDown(const Finger&) override {
        if (CanStartLine()) connectionInput_.StartConnection(*clicked_);
    }
    void ProcessUp(const Finger& finger) override {
        bool isReleasedHere = userInput_.UpHex() == clicked_->hex && userInput_.IsUpAllowed();
        if (finger.tap && isReleasedHere && IsInteractable(clicked_->Type()))
            signals_.Get<ClickOnBuildingSignal>().Raise({*clicked_});
        if (!connectionInput_.IsBuildingNewWay()) return;
        auto* tile = map_.Find(userInput_.CurrentHex());
        connectionInput_.FinishConnection(!finger.cancelled && userInput_.IsUpAllowed() && tile &&
                                          rules_.IsMine(*tile));
    }
    bool ShouldContinueHandling(const Finger& finger) const override { return CanStartLine() || IsStill(finger); }

private:
    bool CanStartLine() const { return clicked_->connectable.maxOutTransfersCount != 0; }

    const MapUserInput& userInput_;
    MapConnectionInput& connectionInput_;
    const Map& map_;
    const MapRules& rules_;
    Buildings& buildings_;
    Signals& signals_;
    Building* clicked_ = nullptr;
};

// Breaks a line by a tap, or by a press of 0.35 seconds when the player prefers that.
class BreakConnectionHandler final : public IMapInputHandler {
public:
    BreakConnectionHandler(MapConnectionInput& connectionInput, ConnectionsService& connections, const Map& map,
                           const MapRules& rules, const PlayerPrefsService& player)
        : connectionInput_(connectionInput), connections_(connections), map_(map), rules_(rules), player_(player) {}

    bool CanHandle(const Finger& finger) override {
        clicked_ = connectionInput_.FindConnection(finger.position);
        auto* connection = connections_.Find(clicked_);
        return connection && rules_.IsMine(map_.At(connection->from->hex)) &&
               rules_.IsMine(map_.At(connection->to->hex));
    }
    void ProcessDown(const Finger&) override {
        isLongTap_ = player_.IsLongTapBreakConnectionEnabled;
        isBroken_ = false;
    }
    void ProcessUpdate(const Finger& finger) override {
        constexpr float longTapTimeDuration = 0.35f;
        if (isLongTap_ && !isBroken_ && finger.seconds >= longTapTimeDuration && CanHandle(finger)) Break();
    }
    void ProcessUp(const Finger& finger) override {
        if (!isLongTap_ && finger.tap) Break();
    }
    bool ShouldContinueHandling(const Finger& finger) const override { return isBroken_ || IsStill(finger); }

private:
    void Break() {
        connectionInput_.BreakConnection(clicked_);
        isBroken_ = true;
    }

    MapConnectionInput& connectionInput_;
    ConnectionsService& connections_;
    const Map& map_;
    const MapRules& rules_;
    const PlayerPrefsService& player_;
    ConnectionId clicked_ = ConnectionId::None;
    bool isLongTap_ = false, isBroken_ = false;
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

MapInputHandlers::MapInputHandlers(Input& input, MapUserInput& userInput, DragCamera& camera,
                                   MapConnectionInput& connectionInput, ConnectionsService& connections, const Map& map,
                                   const MapRules& rules, Buildings& buildings, OpenHexCommand& openHex,
                                   Signals& signals, const PlayerPrefsService& player, Haptics& haptics,
                                   IMapChestsService* chests, IMapCoinsFeature* coins)
    : logic_(
          input, userInput,
          [&] {
              MapInputHandlersLogic::Handlers handlers;
              handlers.push_back(std::make_unique<OpenHexInputHandler>(camera, userInput, map, openHex));
              if (coins) {
                  auto place = rules.owners == HexOwners::PlayerOnly ? handlers.end() : handlers.begin();
                  handlers.insert(place, std::make_unique<MapCoinInputHandler>(*coins, userInput));
              }
              if (chests) handlers.push_back(std::make_unique<MapChestInputHandler>(*chests, userInput, haptics));
              handlers.push_back(
                  std::make_unique<BuildingInputHandler>(userInput, connectionInput, map, rules, buildings, signals));
              handlers.push_back(
                  std::make_unique<BreakConnectionHandler>(connectionInput, connections, map, rules, player));
              handlers.push_back(std::make_unique<NoActionInputHandler>(camera, signals));
              return handlers;
          }(),
          std::make_unique<DragCameraInputHandler>(camera)) {}

}  // namespace mapwright
