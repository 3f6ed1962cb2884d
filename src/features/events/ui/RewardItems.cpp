#include "features/events/ui/RewardItems.h"

#include "features/rewards/RewardService.h"
#include "features/rewards/ui/ChestInfoWindow.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/RewardCell.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void RewardItems::Fill(Node& original, const std::vector<RewardData>& rewards) const {
    FillList(original, rewards, [this](Node& cell, const RewardData& reward) {
        cell.Get<RewardItem>().Set(rewards_.GetInfo(reward));
        cell.catchesTouches = Constants::Chest::IsChest(reward.Guid);
        const auto kind = Constants::Chest::IsEpic(reward.Guid) ? ChestKind::Epic : ChestKind::Common;
        StartOnClick(cell.LifeScope(), {&cell.Get<Button>()},
                     [this, kind] { return navigator_.Show<ChestInfoWindow>(ChestInfoWindow::Data{kind, false}); });
    });
}

}  // namespace mapwright
