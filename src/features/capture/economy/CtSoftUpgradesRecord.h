#pragma once
#include "features/level_features/soft_upgrades/LevelUpgradesDataLayer.h"

namespace mapwright {

class CtDataLayer;
struct CtSoftUpgradeMemberData;
struct LevelData;
struct SoftUpgradeCatalogue;

// Keeps the stages of the event's upgrades in the event's record. They are cleared for each new level and each new run.
class CtSoftUpgradesRecord : public ISoftUpgradesRecord {
public:
    CtSoftUpgradesRecord(CtDataLayer& event, const LevelData& level, const SoftUpgradeCatalogue& catalogue);

    int BoughtStages(int id) const override;
    int FreeStages(int id) const override;
    void SetBought(int id) override;
    void SetItemFree(int id) override;

private:
    CtSoftUpgradeMemberData& MemberOf(int id) const;

    CtDataLayer& event_;
};

}  // namespace mapwright
