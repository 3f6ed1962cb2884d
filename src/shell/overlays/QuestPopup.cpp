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

bool QuestPopup::IsShownFor(const Building& building) const {
    auto* quest = services_.quests ? services_.quests->Find(building) : nullptr;
    return quest && quest->state.isActive;
}

void QuestPopup::Show(Node& view, Building& building, Scope& shown) {
    auto& quest = *services_.quests->Find(building);
    state_ = State::InProgress;
    for (auto& task : quest.settings->tasks)
        if (!services_.resources.TryGetResourceType(task.currency)) Log::Error("QuestPopup", "Resources is not found");
    view.Find<Text>("RewardLabel").Set(RewardLabel(quest.awards));
    for (auto [name, awards] : {std::pair{"RewardButton", QuestAwards::Once}, {"X2Button", QuestAwards::Twice}}) {
        auto& button = view.Find<Button>(name);
        shown.Add(
            button.Clicked.Connect([this, &quest, awards, &button] { OnUpgradeClick(quest, awards, button.node); }));
    }
}

void QuestPopup::Update(Node& view, const Building& building) {
    const bool isCompleted = services_.quests->Find(building)->IsReadyToCollect();
    const auto before = std::exchange(state_, isCompleted ? State::Completed : State::InProgress);
    view.Find("Completed").SetActive(isCompleted);
    if (!isCompleted) return;
    view.Find("X2Button").Find<Text>("Label").Set(RewardButtonText());
    if (before != state_) services_.ads.TrackOffer(placement);
}

std::string QuestPopup::RewardButtonText() const {
    return fmt::format("{}{}<cspace=-5>{}</cspace>", services_.ads.Sign(), services_.ads.HasTicket() ? "" : " ",
                       Localized(Constants::Localization::UpgradeHouse::QUEST_REWARD_BUTTON, {"2"}));
}

// Checks the quest first, so that no ticket or ad is spent on one that can't be collected.
void QuestPopup::OnUpgradeClick(const Quest& quest, QuestAwards awards, Node& button) {
    services_.haptics.Play(HapticPreset::LightImpact);
    if (!quest.IsReadyToCollect()) return;
    if (awards == QuestAwards::Once) return Collect(quest, awards);
    services_.popup.DoForAd(placement, button, [this, &quest](Building&) { Collect(quest, QuestAwards::Twice); });
}

void QuestPopup::Collect(const Quest& quest, QuestAwards awards) {
    if (services_.quests->TryCollectQuest(*quest.building, awards) != Refusal::None) return;
    services_.audio.Play(Constants::Sound::UI::COINS_COLLECT_SINGLE);
    auto& worldSpace = services_.worldSpace;
    auto place = hexLayout.HexToPixel3(quest.building->hex);
    for (auto& award : quest.awards) {
        worldSpace.ShowGain(place, award.currency,
                            MultiplySaturated(award.amount, awards == QuestAwards::Twice ? 2 : 1));
        services_.flights.FlyFrom(worldSpace.CalculatePosition(place), award.currency);
        place.x += 1;  // beside the previous one
    }
    if (services_.popup.Shown() == quest.building) services_.popup.Hide();
}

}  // namespace mapwright
