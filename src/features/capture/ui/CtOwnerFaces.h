#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/math/Geometry.h"

namespace mapwright {

class CtBotService;
class CtDataLayer;
class LeaderboardSettings;
class UserProfileService;
struct MapColorSettings;

// How the map shows an owner of land.
struct OwnerFace {
    std::string name, avatar;
    Color color;
    int emblem = 0;  // its place in CtOwnerFaces::emblems
};

// Knows the face of everyone who owns land on the event's map. A bot has the name and the face of a contestant in the
// event's ranking.
class CtOwnerFaces {
public:
    // Signs that tell the lands apart without their colours. The first one is the player's.
    static constexpr std::string_view emblems[] = {
        "Assets/Pictures/Capture/emblem_crown.svg", "Assets/Pictures/Capture/emblem_circle.svg",
        "Assets/Pictures/Capture/emblem_triangle.svg", "Assets/Pictures/Capture/emblem_square.svg",
        "Assets/Pictures/Capture/emblem_cross.svg"};

    CtOwnerFaces(CtBotService& bots, CtDataLayer& event, const LeaderboardSettings& looks,
                 const UserProfileService& profile, const MapColorSettings& colors)
        : bots_(bots), event_(event), looks_(looks), profile_(profile), colors_(colors) {}

    // Returns nullptr for land without an owner, and for an unknown owner. The pointer stays valid until the scene
    // ends.
    const OwnerFace* Of(std::string_view owner);

private:
    std::optional<OwnerFace> FindFace(std::string_view owner);

    CtBotService& bots_;
    CtDataLayer& event_;
    const LeaderboardSettings& looks_;
    const UserProfileService& profile_;
    const MapColorSettings& colors_;
    std::map<std::string, std::optional<OwnerFace>, std::less<>> faces_;
};

}  // namespace mapwright
