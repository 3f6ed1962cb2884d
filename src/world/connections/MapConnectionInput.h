#pragma once
#include <optional>
#include <vector>

#include "services/audio/IAudioService.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"
#include "world/map/MapRules.h"

namespace mapwright {

// Lets fingers draw, find and break lines.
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
        bool isBlocked = false;           // no line is made if the finger is lifted now
        std::optional<Hex> blocker = {};  // what stands in its way
    };
    // A line that couldn't be made. The map uses it to show why.
    struct RefusedLine : Preview {
        double time;
    };
    // A line that the player has removed. The map shows it breaking.
    struct BrokenLine {
        Vec2 start, end;
        double time;
    };

    explicit MapConnectionInput(const Services& services) : services_(services) {}

    // Breaks restored lines that are blocked by now or carry nothing. Camps come and go, so a line stays if one has
    // appeared under it.
    void CheckConnections();

    void StartConnection(Building& from);
    void Tick();
    // If the line was blocked when the finger was lifted, makes the map show it and plays a sound.
    void RefuseIfBlocked();
    // Stops drawing, and creates the line if it is wanted and possible.
    void FinishConnection(bool isNeedCreateConnection);
    bool IsBuildingNewWay() const { return from_; }
    const Building* Target() const { return to_; }  // where the line would end if the finger were lifted now
    const std::optional<Preview>& GetPreview() const { return preview_; }
    const std::optional<RefusedLine>& LastRefusedLine() const { return refused_; }
    const std::optional<BrokenLine>& LastBrokenLine() const { return broken_; }
    // The buildings that the line being drawn could lead to; the map highlights them.
    const std::vector<const Building*>& ConnectableBuildings() const { return connectable_; }
    // Whether `to` has a use for any goods of `from`.
    static bool CanReceive(const Building& from, const Building& to);

    // Returns the line that a finger is meant for. Players aim at the middle of a line, so the nearest middle decides
    // among lines that are about equally near.
    ConnectionId FindConnection(Vec2 screenPoint) const;
    Vec2 MiddleOnScreen(ConnectionId connection) const;
    void BreakConnection(ConnectionId connection);

private:
    bool IsOwnedByPlayer(Hex hex) const;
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
