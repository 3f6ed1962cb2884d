#pragma once
#include <string>

#include "services/core/ids/SaveIds.h"
#include "services/persistence/LevelSlot.h"
#include "services/query/ThreadSafeList.h"

namespace mapwright {

// A map's record of how many stages of each upgrade are bought, and how many the player may take for free.
class ISoftUpgradesRecord {
public:
    virtual ~ISoftUpgradesRecord() = default;
    virtual int BoughtStages(int id) const = 0;
    virtual int FreeStages(int id) const = 0;
    virtual void SetBought(int id) = 0;  // one more stage; a free one, if there is any
    virtual void SetItemFree(int id) = 0;
};

struct LevelUpgradesData {
    std::string currentLevelName;
    ThreadSafeList<std::int32_t> boughtItemsGuids;  // ids of items, in the order of purchase
    ThreadSafeList<std::int32_t> freeItemsGuids;

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("boughtItemsGuids", boughtItemsGuids);
        field("freeItemsGuids", freeItemsGuids);
    }
};

// The main map's record. It keeps ids that aren't in the catalogue.
class LevelUpgradesDataLayer : public ISoftUpgradesRecord {
public:
    LevelUpgradesDataLayer(SaveService& saves, PlayedLevel& level);

    int BoughtStages(int id) const override;
    int FreeStages(int id) const override;
    void SetBought(int id) override;
    void SetItemFree(int id) override { data_->freeItemsGuids.Add(id); }

private:
    LevelSlot<LevelUpgradesData> data_;
};

}  // namespace mapwright
