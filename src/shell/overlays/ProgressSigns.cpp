#include "shell/overlays/ProgressSigns.h"

namespace mapwright {
namespace {

// Empty for a building that can wait.
std::string_view SignOf(const Building& building, const MapEconomy& economy) {
    if (IsProducer(building.Type())) return {};  // its label would work out a price for nothing
    const auto label = LabelOf(building, economy);
    if (!label) return {};
    if (label->growth && label->canUpgrade) return "Assets/Pictures/Icons/arrow_up.svg";
    if (!label->takesDeliveries) return {};
    const bool isRocket = building.Type() == BuildingTypes::Goal, isReady = label->goodsCount == 0;
    if (isRocket && (isReady || !building.connectable.isConnectedTo)) return "Assets/Pictures/Buildings/rocket.svg";
    return isReady ? "Assets/Pictures/Icons/gift.svg" : "";
}

}  // namespace

void ProgressSigns::AddSigns(std::vector<EdgeSign>& signs) {
    for (auto& lock : sectors_.SectorLocks())
        if (sectors_.IsSectorAvailableToBuy(lock.sector))
            signs.push_back({lock.hex, "Assets/Pictures/Icons/unlock.svg"});
    for (auto& building : buildings_.All())
        if (auto icon = SignOf(building, economy_); !icon.empty()) signs.push_back({building.hex, icon, &building});
}

}  // namespace mapwright
