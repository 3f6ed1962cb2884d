#include "features/events/battle_pass/BattlePassSettings.h"

#include <algorithm>

namespace mapwright {

void BattlePassSettings::Fields(RecordFields& field) {
    field("nameKey", nameKey);
    field("descriptionKey", descriptionKey);
    field("tipKey", tipKey);
    field("infoKey", infoKey);
    field("icon", icon);
    field("taskIcon", taskIcon);
    field("completedTaskIcon", completedTaskIcon);
    field("boostMainIcon", boostMainIcon);
    field("boostNameKey", boostNameKey);
    field("boostHeaderDescriptionKey", boostHeaderDescriptionKey);
    field("boostDescriptionKey", boostDescriptionKey);
    field("boostOfferId", boostOfferId);
}

void BattlePassSettingsRepository::Entry::Fields(RecordFields& field) {
    field("id", id);
    field("settings", settings);
}

void BattlePassSettingsRepository::Fields(RecordFields& field) {
    field("entries", entries);
    field("silverLaneIcon", silverLaneIcon);
    field("silverLaneRibbonIcon", silverLaneRibbonIcon);
    field("goldLaneIcon", goldLaneIcon);
    field("goldLaneRibbonIcon", goldLaneRibbonIcon);
}

const BattlePassSettings& BattlePassSettingsRepository::FindSettingsOrDefaultById(std::string_view id) const {
    static const BattlePassSettings none;
    if (auto entry = std::ranges::find(entries, id, &Entry::id); entry != entries.end()) return entry->settings;
    return entries.empty() ? none : entries.front().settings;
}

}  // namespace mapwright
