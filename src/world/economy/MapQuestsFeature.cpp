#include "world/economy/MapQuestsFeature.h"

#include <algorithm>

#include "services/core/ids/ResourceIds.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "services/query/Query.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GpmService.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {
namespace {

bool RepeatsByHexes(const Quest& quest) { return quest.settings->repeatOpenHexesCount > 0; }
bool RepeatsByInterval(const Quest& quest) { return quest.settings->repeatInterval > 0; }

}  // namespace

bool Quest::IsReadyToCollect() const {
    // The camp may hold more than it asks for, if a newer version of the level asks for less.
    return state.isActive && std::ranges::all_of(building->storages, [](auto* storage) {
               return storage->Limit() != ResourceStorage::noLimit && storage->Count() >= storage->Limit();
           });
}

MapQuestsFeature::MapQuestsFeature(const Services& services)
    : services_(services),
      questCrystalRewards_(ReadTunedOrShipped<std::vector<std::int32_t>>(
          services.config, services.files, "questCrystalRewardSequence",
          [](auto& crystals) { return std::ranges::all_of(crystals, [](auto count) { return count >= 0; }); })) {}

void MapQuestsFeature::Initialize(const PlayStateData& saved, int sector) {
    auto& buildings = services_.buildings;
    completedQuestsAmount_ = saved.completedQuestsAmount;
    for (auto& building : buildings.All()) {
        auto* settings = FindAt(buildings.Level().questsData, building.hex);
        if (building.Type() != BuildingTypes::Quest || !settings) continue;
        Quest& quest =
            quests_.emplace_back(Quest{&building, settings, {.hex = building.hex, .questIndex = Quest::noIndex}, {}});
        auto state = std::ranges::find(saved.quests, quest.state.hex, &QuestData::hex);
        if (state != saved.quests.end()) quest.state = *state;
        // Game time restarts with the game, so the saved time may lie in the future.
        quest.state.repeatCompletedTime = std::min(quest.state.repeatCompletedTime, static_cast<float>(buildings.now));
        if (!quest.state.activatedOnce)
            quest.state.activatedOnce = quest.state.isActive = IsReadyForFirstTime(quest, sector);
        for (auto* storage : building.storages)
            listeners_.Add(storage->OnStorageFull.Connect([this, &quest] {
                if (quest.IsReadyToCollect()) OnMapQuestComplete.Raise(quest);
            }));
        if (quest.state.isActive)
            Show(quest);
        else
            buildings.Hide(building);
        if (quest.IsReadyToCollect()) OnMapQuestComplete.Raise(quest);
    }
    listeners_.Add(services_.sectors.OnSectorUnlocked.Connect([this](int unlocked) { ActivateFirstTimes(unlocked); }));
    listeners_.Add(services_.map.Opened.Connect([this](Hex opened) { OnOpened(opened); }));
    listeners_.Add(buildings.Advanced.Connect([this](double seconds) {
        if (betweenChecks_.IsOver(seconds)) ActivateAgainAfterTime();
    }));
}

void MapQuestsFeature::CalculateAwards() {
    for (auto& quest : quests_)
        if (quest.state.isActive && services_.map.At(quest.building->hex).open)
            quest.awards = CalculateRewardForQuest(quest);
}

void MapQuestsFeature::Save(PlayStateData& saved) const {
    saved.completedQuestsAmount = completedQuestsAmount_;
    saved.quests.clear();
    for (auto& quest : quests_) saved.quests.Add(quest.state);
}

const Quest* MapQuestsFeature::Find(const Building& building) const {
    return From(quests_).FirstOrDefault([&](auto& quest) { return quest.building == &building; });
}

bool MapQuestsFeature::IsReadyForFirstTime(const Quest& quest, int sector) const {
    auto& settings = *quest.settings;
    return settings.lockBySector == 0 || (sector >= settings.lockBySector &&
                                          services_.map.OpenCount(sector) >= settings.openHexesCountAfterUnlockSector);
}

bool MapQuestsFeature::IsReadyToActivateAgain(const Quest& quest) const {
    auto& settings = *quest.settings;
    auto& state = quest.state;
    if (!state.activatedOnce || state.isActive || !(RepeatsByHexes(quest) || RepeatsByInterval(quest))) return false;
    if (RepeatsByHexes(quest) && state.repeatOpenHexesCounter < settings.repeatOpenHexesCount) return false;
    return !RepeatsByInterval(quest) ||
           static_cast<float>(services_.buildings.now) >= state.repeatCompletedTime + settings.repeatInterval;
}

void MapQuestsFeature::ActivateFirstTimes(int sector) {
    for (auto& quest : quests_)
        if (!quest.state.activatedOnce && IsReadyForFirstTime(quest, sector)) ActivateQuest(quest);
}

void MapQuestsFeature::ActivateQuest(Quest& quest) {
    quest.state.activatedOnce = quest.state.isActive = true;
    quest.state.repeatOpenHexesCounter = 0;
    quest.state.questIndex = services_.gameState->totalOpenQuests++;
    quest.awards = CalculateRewardForQuest(quest);
    Show(quest);
    OnMapQuestActivate.Raise(quest);
}

void MapQuestsFeature::Show(const Quest& quest) {
    services_.buildings.Spawn(*quest.building);
    if (services_.map.At(quest.building->hex).open && !quest.building->open)
        services_.buildings.SetOpen(*quest.building);
}

void MapQuestsFeature::OnOpened(Hex hex) {
    for (auto& quest : quests_)
        if (quest.state.activatedOnce && RepeatsByHexes(quest)) ++quest.state.repeatOpenHexesCounter;
    ActivateFirstTimes(services_.map.At(hex).sector);
    for (auto& quest : quests_) {
        if (RepeatsByHexes(quest) && IsReadyToActivateAgain(quest)) ActivateQuest(quest);
        if (quest.building->hex == hex && quest.state.isActive) quest.awards = CalculateRewardForQuest(quest);
    }
}

void MapQuestsFeature::ActivateAgainAfterTime() {
    for (auto& quest : quests_)
        if (RepeatsByInterval(quest) && IsReadyToActivateAgain(quest)) ActivateQuest(quest);
}

Refusal MapQuestsFeature::TryCollectQuest(const Building& building, QuestAwards awards) {
    auto* quest = const_cast<Quest*>(Find(building));
    if (!quest || !quest->building->open || !quest->IsReadyToCollect()) return Refusal::NotAvailable;
    quest->state.isActive = false;
    quest->state.repeatCompletedTime = static_cast<float>(services_.buildings.now);
    ++completedQuestsAmount_;
    for (auto* storage : quest->building->storages) storage->Remove(storage->Count());
    for (int time = awards == QuestAwards::Twice ? 2 : 1; time > 0; --time)
        for (auto& award : quest->awards) services_.wallet.Accrue(award, Constants::Analytics::Income::QUEST);
    OnMapQuestDeactivate.Raise(*quest);
    services_.buildings.BreakBuildingConnections(*quest->building);
    services_.buildings.Hide(*quest->building);
    QuestCollected.Raise();
    services_.saves.Commit();
    return Refusal::None;
}

std::vector<PriceAward> MapQuestsFeature::CalculateRewardForQuest(Quest& quest) const {
    std::vector<PriceAward> awards;
    Amount crystals = CalculateCycledCrystalReward(quest);
    for (auto& award : quest.settings->awards) {
        if (award.currency == Constants::UserResource::COIN) {
            awards.push_back({award.currency, CalculateCoinRewardFor(quest)});
            continue;
        }
        if (crystals > 0) awards.push_back({Constants::UserResource::CRYSTAL, crystals});
        if (award.currency != Constants::UserResource::CRYSTAL) awards.push_back(award);
    }
    return awards;
}

Amount MapQuestsFeature::CalculateCoinRewardFor(Quest& quest) const {
    Amount sales = 0;
    for (auto& task : quest.settings->tasks)
        sales = AddSaturated(
            sales, services_.prices.CalculateAmountWithMaxCity(task.currency, {BuildingId::Unknown, task.amount}, 2));
    if (quest.state.capturedGpm == 0) quest.state.capturedGpm = static_cast<float>(services_.gpm.Gpm());
    Amount bonus = RoundHalfEven(quest.state.capturedGpm * services_.config.questGpmBonusCoefficient);
    return RoundToPosition(AddSaturated(sales, bonus), 10);
}

Amount MapQuestsFeature::CalculateCycledCrystalReward(const Quest& quest) const {
    if (questCrystalRewards_.empty()) return 0;
    auto index = static_cast<std::size_t>(std::max(quest.state.questIndex, 0));
    return questCrystalRewards_[index % questCrystalRewards_.size()];
}

}  // namespace mapwright
