#include "features/capture/economy/CtSoftUpgradesRecord.h"

#include "features/capture/record/CtDataLayer.h"
#include "features/level_features/soft_upgrades/SoftUpgradeItem.h"

namespace mapwright {

CtSoftUpgradesRecord::CtSoftUpgradesRecord(CtDataLayer& event, const LevelData& level,
                                           const SoftUpgradeCatalogue& catalogue)
    : event_(event) {
    auto& record = event->run.softUpgradeData;
    if (record.levelName != level.name) record = {.levelName = level.name};
    for (auto& item : catalogue.items) MemberOf(item.id);
}

// If the record doesn't know the item yet, adds it with nothing bought.
CtSoftUpgradeMemberData& CtSoftUpgradesRecord::MemberOf(int id) const {
    auto& members = event_->run.softUpgradeData.softUpgradesData;
    const auto found = std::ranges::find(members, id, &CtSoftUpgradeMemberData::softUpgradeId);
    return found != members.end() ? *found : members.emplace_back(CtSoftUpgradeMemberData{.softUpgradeId = id});
}

int CtSoftUpgradesRecord::BoughtStages(int id) const { return MemberOf(id).currentStage; }

int CtSoftUpgradesRecord::FreeStages(int id) const { return MemberOf(id).freeCount; }

void CtSoftUpgradesRecord::SetBought(int id) {
    auto& member = MemberOf(id);
    ++member.currentStage;
    member.freeCount = std::max(member.freeCount - 1, 0);
}

void CtSoftUpgradesRecord::SetItemFree(int id) { ++MemberOf(id).freeCount; }

}  // namespace mapwright
