#include "features/events/lost_treasures/ui/LostTreasuresRewardPanels.h"

#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"
#include "services/core/resources/KnownResources.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

// Ranks chests first, then random cards from legendary to uncommon, then everything else, and currencies last.
std::pair<bool, std::optional<int>> RankOf(const RewardData& reward) {
    const bool isChest = Constants::Chest::IsChest(reward.Guid);
    if (!Constants::RandomItem::IsRandomItem(reward.Guid))
        return {isChest, Constants::UserResource::IsGlobalResource(reward.Guid) ? -1 : 0};
    const auto rarity = ToRarity(reward.Guid);
    return {isChest, rarity ? std::optional(ToWeight(*rarity)) : std::nullopt};
}

}  // namespace

void LostTreasuresRoundRewardPanel::OnActivated() {
    struct Row {
        RewardData reward;
        bool isClaimed;
    };
    std::vector<Row> rows;
    for (int index = 0; auto& listed : excavation_.RewardsData()) {
        const bool isClaimed = index++ < excavation_.CurrentRewardIndex();
        if (auto reward = listed ? listed : excavation_.SelectedTopReward()) rows.push_back({*reward, isClaimed});
    }
    std::ranges::stable_sort(rows, std::greater(), [](auto& row) { return RankOf(row.reward); });
    FillList(node.Find("Reward"), rows, [this](Node& cell, const Row& row) {
        auto& item = cell.Get<LostTreasuresRewardItem>();
        item.Setup(row.reward, rewards_);
        item.SetClaimed(row.isClaimed);
    });
}

void LostTreasuresTopRewardPanel::OnActivated() {
    const bool isFirstChoice = excavation_.SelectedTopRewardIndex() < 0;
    const bool givesUpStage = !isFirstChoice && !excavation_.IsTopRewardClaimed();
    node.Find("Close").SetActive(!isFirstChoice);
    node.Find("Obtained").SetActive(!givesUpStage);
    node.Find("ResetHint").SetActive(givesUpStage);
    FillList(node.Find("Reward"), excavation_.TopRewardsData(),
             [this](Node& cell, const RewardData& reward, int index) {
                 cell.Get<LostTreasuresRewardItem>().Setup(reward, rewards_);
                 cell.LifeScope().Add(cell.Get<Button>().Clicked.Connect([this, index] {
                     Mark(index);
                     ignoring_ = Scope();  // the player has seen the panel
                 }));
             });
    Mark(std::max(excavation_.SelectedTopRewardIndex(), 0));
    node.Find<BuyButton>("Select").Sell([this] { return excavation_.CheckTopReward(); }, [this] { Choose(); });
    ignoring_ = Scope();
    if (!isFirstChoice) ignoring_.Start(IgnoreTapsUntilPause(node.Find("Select")));  // it lies where "Reset" was
}

std::vector<Handle<Node>> LostTreasuresTopRewardPanel::Items() const {
    auto& list = RowList::Of(node.Find("Reward"));
    std::vector<Handle<Node>> items;
    for (int index = 0; index < list.Count(); ++index) items.emplace_back(list.At(index));
    return items;
}

void LostTreasuresTopRewardPanel::Mark(int itemIndex) {
    selectedTopRewardIndex_ = itemIndex;
    for (int index = 0; auto& item : Items()) item->Find("Selected").SetActive(index++ == itemIndex);
}

void LostTreasuresTopRewardPanel::Choose() {
    if (excavation_.TrySetSelectedTopRewardIndex(selectedTopRewardIndex_).IsDone()) Chosen.Raise();
}

}  // namespace mapwright
