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

// How the map shows one of those who hold land on it.
struct OwnerFace {
    std::string name, avatar;
    Color color;
    int emblem = 0;  // its place in CtOwnerFaces::emblems
};

// Who holds land on the event's map. A bot is a contestant of the event's ranking, and has his name and his face.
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

    // It stays where it is while the scene lives. Nothing for nobody, and for an owner whom nobody knows.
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
