#include "features/transport/goods/TransportUserData.h"

#include "world/economy/Building.h"

namespace mapwright {

TransportData& TransportUserDataProvider::DataFor(Building& building) {
    auto isUnknown = [&](auto& kind) { return !building.FindByResource(kind.first); };
    for (auto& [place, entry] : record_->data) {
        if (place != building.hex) continue;
        if (std::erase_if(entry.toSend, isUnknown) + std::erase_if(entry.inQueue, isUnknown) > 0)
            record_.BackUpSave("A station or port has no place for some saved goods");
        return entry;
    }
    return record_->data.emplace_back(building.hex, TransportData{}).second;
}

}  // namespace mapwright
