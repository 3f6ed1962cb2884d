#pragma once
#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace mapwright {

// How a variant of the pass looks and is called. Pictures are named by address.
struct BattlePassSettings {
    std::string nameKey, descriptionKey, tipKey, infoKey;
    std::string icon, taskIcon, completedTaskIcon, boostMainIcon;
    std::string boostNameKey, boostHeaderDescriptionKey, boostDescriptionKey;
    std::string boostOfferId;

    void Fields(RecordFields& field);
};

// assets/Settings/BattlePass.json
struct BattlePassSettingsRepository {
    struct Entry {
        std::string id;
        BattlePassSettings settings;

        void Fields(RecordFields& field);
    };

    std::vector<Entry> entries;
    std::string silverLaneIcon, silverLaneRibbonIcon, goldLaneIcon, goldLaneRibbonIcon;

    // For a variant that isn't known, those of the first one.
    const BattlePassSettings& FindSettingsOrDefaultById(std::string_view id) const;
    void Fields(RecordFields& field);
};

}  // namespace mapwright
