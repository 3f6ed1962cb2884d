#include "shell/overlays/QuestPopup.h"

#include "engine/base/Log.h"
#include "engine/data/Localization.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/texts/NumberText.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "world/economy/EconomyAnalyticsNames.h"

namespace mapwright {
namespace {

constexpr auto placement = Constants::AdsPlacements::DOUBLE_QUEST_REWARDED;

std::string RewardLabel(const std::vector<PriceAward>& awards) {
    std::string text;
    for (auto& award : awards)
        text += fmt::format("{}{} {}", text.empty() ? "" : "<space=1em>", ToKFormat(award.amount),
                            Constants::Icons::GetIconForResource(award.currency));
    return text;
}

}  // namespace

QuestPopup::QuestPopup(BuildingPopup& popup, WorldSpaceUI& worldSpace, FlyResourceController& flights,
                       IAudioService& audio, Haptics& haptics, RewardedAds& ads,
                       const ResourceSettingsProvider& resources, MapQuestsFeature* quests)
    : popup_(popup),
      worldSpace_(worldSpace),
      flights_(flights),
      audio_(audio),
      haptics_(haptics),
      ads_(ads),
      resources_(resources),
      quests_(quests) {}

bool QuestPopup::IsShownFor(const Building& building) const {
    auto* quest = quests_ ? quests_->Find(building) : nullptr;
    return quest && quest->state.isActive;
}

void QuestPopup::Show(Node& view, Building& building, Scope& shown) {
    auto& quest = *quests_->Find(building);
    state_ = State::InProgress;
    for (auto& task : quest.settings->tasks)
        if (!resources_.TryGetResourceType(task.currency)) Log::Error("QuestPopup", "Resources is not found");
    view.Find<Text>("RewardLabel").Set(RewardLabel(quest.awards));
    for (auto [name, awards] : {std::pair{"RewardButton", QuestAwards::Once}, {"X2Button", QuestAwards::Twice}}) {
        auto& button = view.Find<Button>(name);
        shown.Add(
            button.Clicked.Connect([this, &quest, awards, &button] { OnUpgradeClick(quest, awards, button.node); }));
    }
}

void QuestPopup::Update(Node& view, const Building& building) {
    const bool isCompleted = quests_->Find(building)->IsReadyToCollect();
    const auto before = std::exchange(state_, isCompleted ? State::Completed : State::InProgress);
    view.Find("Completed").SetActive(isCompleted);
    if (!isCompleted) return;
    view.Find("X2Button").Find<Text>("Label").Set(RewardButtonText());
    if (before != state_) ads_.TrackOffer(placement);
}

std::string QuestPopup::RewardButtonText() const {
    return fmt::format("{}{}<cspace=-5>{}</cspace>", ads_.Sign(), ads_.HasTicket() ? "" : " ",
                       Localized(Constants::Localization::UpgradeHouse::QUEST_REWARD_BUTTON, {"2"}));
}

// No ticket and no ad is spent on a quest that wouldn't pay.
void QuestPopup::OnUpgradeClick(const Quest& quest, QuestAwards awards, Node& button) {
    haptics_.Play(HapticPreset::LightImpact);
    if (!quest.IsReadyToCollect()) return;
    if (awards == QuestAwards::Once) return Collect(quest, awards);
    popup_.DoForAd(placement, button, [this, &quest](Building&) { Collect(quest, QuestAwards::Twice); });
}

void QuestPopup::Collect(const Quest& quest, QuestAwards awards) {
    if (quests_->TryCollectQuest(*quest.building, awards) != Refusal::None) return;
    audio_.Play(Constants::Sound::UI::COINS_COLLECT_SINGLE);
    auto place = hexLayout.HexToPixel3(quest.building->hex);
    for (auto& award : quest.awards) {
        worldSpace_.ShowGain(place, award.currency,
                             MultiplySaturated(award.amount, awards == QuestAwards::Twice ? 2 : 1));
        flights_.FlyFrom(worldSpace_.CalculatePosition(place), award.currency);
        place.x += 1;  // beside the one before
    }
    if (popup_.Shown() == quest.building) popup_.Hide();
}

}  // namespace mapwright
