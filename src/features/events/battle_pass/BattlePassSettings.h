#pragma once
#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace mapwright {

// The texts and pictures of a variant of the pass. Pictures are given by address.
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

    // Returns the variant's settings, or those of the first variant if the id is unknown.
    const BattlePassSettings& FindSettingsOrDefaultById(std::string_view id) const;
    void Fields(RecordFields& field);
};

}  // namespace mapwright
