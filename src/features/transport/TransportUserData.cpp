#include "features/transport/TransportUserData.h"

namespace mapwright {

TransportUserDataProvider::TransportUserDataProvider(SaveService& saves, std::string_view recordId,
                                                     const TransportLevel& level)
    : record_(saves, recordId) {
    if (record_->currentLevelName == level.name && !level.isNew) return;
    if (!level.isNew && !record_->data.empty()) record_.KeepAside("The saved goods are those of another level");
    *record_ = {.currentLevelName = level.name};
    record_.Save();
}

TransportData& TransportUserDataProvider::DataFor(Hex hex) {
    for (auto& [place, entry] : record_->data)
        if (place == hex) return entry;
    return record_->data.emplace_back(hex, TransportData{}).second;
}

}  // namespace mapwright
