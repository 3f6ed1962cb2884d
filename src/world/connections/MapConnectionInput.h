#pragma once
#include <optional>
#include <vector>

#include "services/audio/IAudioService.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"
#include "world/map/MapRules.h"

namespace mapwright {

// How lines are drawn with a finger, found under one and broken.
class MapConnectionInput {
public:
    struct Services {
        ConnectionsService& connections;
        Map& map;
        Buildings& buildings;
        const MapRules& rules;
        const DragCamera& camera;
        const MapUserInput& userInput;
        IAudioService& audio;
    };
    // The line that follows the finger.
    struct Preview {
        Vec2 start, end;
        bool isBlocked = false;           // lifting the finger now makes no line
        std::optional<Hex> blocker = {};  // what stands in its way
    };
    // A line that couldn't be made, for the map to show why.
    struct RefusedLine : Preview {
        double time;
    };
    // One that the player has removed, for the map to show that it goes.
    struct BrokenLine {
        Vec2 start, end;
        double time;
    };

    explicit MapConnectionInput(const Services& services) : services_(services) {}

    // Breaks restored lines that something has come to stand in the way of, or that carry nothing.
    void CheckConnections();

    void StartConnection(Building& from);
    void Tick();
    // Shows and tells that no line can be made to where the finger was lifted.
    void RefuseIfBlocked();
    // Makes the line when it can be made.
    void FinishConnection(bool isNeedCreateConnection);
    bool IsBuildingNewWay() const { return from_; }
    const Building* Target() const { return to_; }  // what a line is made to when the finger is lifted now
    const std::optional<Preview>& GetPreview() const { return preview_; }
    const std::optional<RefusedLine>& LastRefusedLine() const { return refused_; }
    const std::optional<BrokenLine>& LastBrokenLine() const { return broken_; }
    // The buildings that could receive a line from where the present one starts; the map makes them shine.
    const std::vector<const Building*>& ConnectableBuildings() const { return connectable_; }
    // Whether the one has a use for any goods of the other.
    static bool CanReceive(const Building& from, const Building& to);

    // The one that a finger means. Players aim at a line's middle, so that counts among lines that are about as near.
    ConnectionId FindConnection(Vec2 screenPoint) const;
    void BreakConnection(ConnectionId connection);

private:
    bool IsMine(Hex hex) const;
    void FindConnectableBuildings();
    Building* FindCandidate() const;
    Building* ChooseTarget(Building* target, bool& isRefused) const;

    const Services services_;

    Building* from_ = nullptr;
    Building* to_ = nullptr;
    std::optional<Preview> preview_;
    std::optional<RefusedLine> refused_;
    std::optional<BrokenLine> broken_;
    std::vector<const Building*> connectable_;
};

}  // namespace mapwright
