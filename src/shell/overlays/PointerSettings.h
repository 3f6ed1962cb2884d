#pragma once
#include <limits>
#include <string_view>

#include "engine/math/Geometry.h"

namespace mapwright {

enum class PointerLayer { TopHud, BackHud };  // BackHud is hidden while a window is open
// What happens once the camera has reached the target. Any touch stops a move that would open the building's popup,
// except at the place of the sign, where a player may tap twice.
enum class PointerArrival { Look, OpenPopup };

// One kind of sign at the edge of the screen.
struct PointerKind {
    std::string_view name;  // of its signs, for `tap` and among the Anchors
    std::string_view icon;
    Color color;
    PointerLayer layer = PointerLayer::BackHud;
    PointerArrival arrival = PointerArrival::Look;
    Vec3 offsetFromBuildingCenter{0, 0, 0.3f};  // it points at the hex's centre minus this
    float timeReturn = 0.7f;                    // seconds of the camera's move
    // How many targets can have a sign, including those in sight. A target that has a sign keeps it, and the others
    // wait.
    int maxCount = std::numeric_limits<int>::max();
    int maxShown = std::numeric_limits<int>::max();  // at a time; targets in sight don't count here
    float size = 1;
};

// NOLINTBEGIN(readability-identifier-naming): they read like the values of an enum.
namespace PointerSettings {

inline constexpr PointerKind NewSectorPointer{.name = "NewSectorPointer",
                                              .icon = "Assets/Pictures/Icons/unlock.svg",
                                              .color = Color::FromHex(0xFF9F45),
                                              .layer = PointerLayer::TopHud,
                                              .offsetFromBuildingCenter = {}};

inline constexpr PointerKind CityPointer{.name = "CityPointer",
                                         .icon = "Assets/Pictures/Icons/arrow_up.svg",
                                         .color = Color::FromHex(0x4BC45F),
                                         .layer = PointerLayer::TopHud};

inline constexpr PointerKind GoalPointer{.name = "GoalPointer",
                                         .icon = "Assets/Pictures/Buildings/rocket.svg",
                                         .color = Color::FromHex(0x2D75BD),
                                         .offsetFromBuildingCenter = {0, 0.35f, 0.3f}};

// Its icon shows the goods that pile up.
inline constexpr PointerKind BuildingOverloadPointer{.name = "BuildingOverloadPointer",
                                                     .color = Color::FromHex(0xFFB3A3),
                                                     .arrival = PointerArrival::OpenPopup,
                                                     .maxShown = 2,
                                                     .size = 0.75f};

inline constexpr PointerKind MapQuestsPointer{.name = "MapQuestsPointer",
                                              .icon = "Assets/Pictures/Icons/gift.svg",
                                              .color = Color::FromHex(0xB66BF0),
                                              .arrival = PointerArrival::OpenPopup,
                                              .maxCount = 3};

}  // namespace PointerSettings
// NOLINTEND(readability-identifier-naming)

}  // namespace mapwright
