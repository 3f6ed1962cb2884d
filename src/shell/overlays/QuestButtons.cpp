#include "shell/overlays/QuestButtons.h"

#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/SoundIds.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "world/economy/EconomyAnalyticsNames.h"

namespace mapwright {

bool QuestButtons::IsShownFor(const Building& building) const {
    auto* quest = quests_ ? quests_->Find(building) : nullptr;
    return quest && quest->IsReadyToCollect();
}

void QuestButtons::Show(Node& view, Building& building, Scope& shown) {
    auto &once = view.Find<Button>("CollectButton"), &twice = view.Find<Button>("CollectTwiceButton");
    once.node.Find<Text>("Label").SetKey(Constants::Localization::UpgradeHouse::QUEST_REWARD_BUTTON);
    twice.node.Find<Text>("Label").Set(fmt::format("x2 {}", popup_.WatchSign()));
    shown.Add(once.Clicked.Connect([this, &building] { Collect(building, QuestAwards::Once); }));
    shown.Add(twice.Clicked.Connect([this, &twice] {
        popup_.DoForAd(Constants::AdsPlacements::DOUBLE_QUEST_REWARDED, twice.node,
                       [this](Building& quest) { Collect(quest, QuestAwards::Twice); });
    }));
}

void QuestButtons::Collect(const Building& quest, QuestAwards awards) {
    if (quests_->TryCollectQuest(quest, awards) != Refusal::None) return;
    audio_.Play(Constants::Sound::UI::COINS_COLLECT_SINGLE);
    auto place = hexLayout.HexToPixel3(quest.hex);
    for (auto& award : quests_->Find(quest)->awards) {
        worldSpace_.ShowGain(place, award.currency, award.amount * (awards == QuestAwards::Twice ? 2 : 1));
        flights_.FlyFrom(worldSpace_.CalculatePosition(place), award.currency);
        place.x += 1;  // beside the one before
    }
    if (popup_.Shown() == &quest) popup_.Hide();
}

}  // namespace mapwright
