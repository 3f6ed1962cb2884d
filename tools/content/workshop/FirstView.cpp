#include "content/workshop/FirstView.h"

#include <algorithm>
#include <array>
#include <limits>

#include "world/connections/DragCamera.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

constexpr std::array screens{Vec2{1080, 1920}, Vec2{1080, 2340}, Vec2{1440, 1920}};
constexpr float columnWidth = 187, columnLength = 825, barsAbove = 160, barsBelow = 420, buildingRadius = 75;

// A place may lie beside a column of icons, or below it.
float RoomAround(Vec2 point, Vec2 screen) {
    const float toSide = std::min(point.x, screen.x - point.x), toTop = screen.y - barsAbove - point.y;
    return std::min({toSide, std::max(toSide - columnWidth, toTop - columnLength), toTop, point.y - barsBelow}) -
           buildingRadius;
}

}  // namespace

float FirstView::RoomAt(Hex look) const {
    float least = std::numeric_limits<float>::max();
    for (Vec2 screen : screens) {
        Input nobody;
        MapSectors sectors(land_, MainMapRules(), sectors_);
        DragCamera camera(land_, sectors, nobody);
        camera.SetScreen(screen);
        camera.MoveCameraToHex(look);
        camera.Tick();  // which keeps it over the land
        for (Hex place : places_)
            least = std::min(least,
                             RoomAround(camera.MainCamera().WorldToScreen(hexLayout.HexToPixel3(place)).point, screen));
    }
    return least;
}

Hex FirstView::Improve(Hex look) const {
    std::vector<Hex> choice{look};
    for (Hex hex : look.Neighbours())
        if (land_.Find(hex)) choice.push_back(hex);
    return std::ranges::max(choice, {}, [this](Hex hex) { return RoomAt(hex); });
}

}  // namespace mapwright
