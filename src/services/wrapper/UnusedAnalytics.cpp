#include "services/wrapper/UnusedAnalytics.h"

#include <fmt/ranges.h>

#include "services/core/texts/LowerCase.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/WrapperAnalyticsNames.h"

namespace mapwright {
namespace {

using Text = std::string_view;
namespace InGameEvent = Constants::Analytics::Event;

// Writes the details with these members added, except for empty texts.
std::string Details(const Json::Members& members, Json details = {}) {
    if (details.IsNull()) details = Json::Object();
    for (auto& [name, value] : members)
        if (value != Json("")) details.Set(name, value);
    return details.Write();
}

Text NameOf(CloudPlatformType platform) {
    constexpr Text names[] = {"gpgs", "gc", "fb", "device"};
    return names[static_cast<int>(platform)];
}

// Returns null before the first TrackCloudAuth.
Json User(const std::string& id) { return id.empty() ? Json() : Json(id); }

}  // namespace

void UnusedAnalytics::TrackScreen(Text screen) { analytics_.Send("trackScreen", {{"screen", screen}}); }
void UnusedAnalytics::TrackLevelFailed(int level, Text name, const Json& data) {
    analytics_.Level("trackLevelFailed", level, name, data);
}
void UnusedAnalytics::LevelExtra(Text operation, Text type, int number, Text name, const Json& data) {
    Json::Members arguments{{"tag", name.empty() ? std::string(type) : fmt::format("{}_{}", type, name)}};
    if (operation != "trackLevelExtraStarted") arguments.emplace_back("score", 0);
    arguments.emplace_back("number", number);
    arguments.emplace_back("extra1", AnalyticsManager::ToText(data));
    arguments.emplace_back("extra2", "");
    analytics_.Send(operation, std::move(arguments));
}
void UnusedAnalytics::TrackLevelExtraStarted(Text type, int number, Text name, const Json& data) {
    LevelExtra("trackLevelExtraStarted", type, number, name, data);
}
void UnusedAnalytics::TrackLevelExtraCompleted(Text type, int number, Text name, const Json& data) {
    LevelExtra("trackLevelExtraCompleted", type, number, name, data);
}
void UnusedAnalytics::TrackLevelExtraFailed(Text type, int number, Text name, const Json& data) {
    LevelExtra("trackLevelExtraFailed", type, number, name, data);
}
void UnusedAnalytics::TrackChunkFailed(const Json& data) { analytics_.Chunk("trackChunkFailed", data); }
void UnusedAnalytics::TrackTutorialCompleted() { analytics_.Send("trackTutorialCompleted"); }
void UnusedAnalytics::TrackItem(Text item) { analytics_.Send("trackItem", {{"item", item}}); }
void UnusedAnalytics::TrackItem(Text item, GameItemSourceType source, int owned, const Json& data) {
    analytics_.TrackEvent("item", item, owned, static_cast<int>(source), data);
}
void UnusedAnalytics::TrackItemLoss(Text item) {
    analytics_.Send("trackItemLoss",
                    {{"item", item}, {"ownedItems", 0}, {"sourceId", static_cast<int>(GameItemSourceType::Free)}});
}
void UnusedAnalytics::TrackItemLoss(Text item, GameItemSourceType source, int owned, const Json& data) {
    analytics_.TrackEvent("item_loss", item, owned, static_cast<int>(source), data);
}
void UnusedAnalytics::TrackItemMerge(Text item, int from, int to) {
    analytics_.TrackTagEvent("item_merge", item, from, to, "", "");
}
void UnusedAnalytics::TrackItemEquip(Text item, int rarity, const Json& data) {
    analytics_.TrackTagEvent("item_equip", item, rarity, 0, AnalyticsManager::ToText(data), "");
}
void UnusedAnalytics::TrackItemUnequip(Text item, int rarity, const Json& data) {
    analytics_.TrackTagEvent("item_unequip", item, rarity, 0, AnalyticsManager::ToText(data), "");
}
void UnusedAnalytics::TrackLivesIncome(int amount, int total, Text place) {
    analytics_.TrackEvent("lives_income", amount, total, place);
}
void UnusedAnalytics::TrackLivesOutcome(int amount, int total, Text place) {
    analytics_.TrackEvent("lives_outcome", amount, total, place);
    if (total - amount < 1) analytics_.TrackEvent("lives_loss");
}
void UnusedAnalytics::TrackBattlePassUnlocked(Text pass) { analytics_.TrackEvent("battle_pass_unlocked", 0, 0, pass); }
void UnusedAnalytics::TrackBattlePassStarted(Text pass, int number) {
    analytics_.TrackEvent("battle_pass_started", number, 0, pass);
}
void UnusedAnalytics::TrackBattlePassFailed(Text pass, int step) {
    analytics_.TrackEvent("battle_pass_failed", step, 0, pass);
}
void UnusedAnalytics::TrackBattlePassFinished(Text pass, int steps, int minutes) {
    analytics_.TrackEvent("battle_pass_finished", steps, minutes, pass);
}
void UnusedAnalytics::TrackBattlePassUpgrade(Text pass, int step, int minutes) {
    analytics_.TrackEvent("battle_pass_upgrade", step, minutes, pass);
}
void UnusedAnalytics::TrackBattlePassScrolled(Text pass, int step, int minutes) {
    analytics_.TrackEvent("battle_pass_scrolled", step, minutes, pass);
}
void UnusedAnalytics::TrackBattlePassFirstShow(Text pass, int step, int minutes) {
    analytics_.TrackEvent("battle_pass_first_show", step, minutes, pass);
}
void UnusedAnalytics::TrackBattlePassClick(Text pass, int step, int minutes) {
    analytics_.TrackEvent("battle_pass_click", step, minutes, pass);
}
void UnusedAnalytics::TrackBattlePassProgress(Text from, Text pass, int step, int minutes) {
    analytics_.TrackEvent("battle_pass_progress", step, minutes, pass, from);
}
void UnusedAnalytics::TrackBattlePassRewardTaken(Text from, Text pass, int step, int minutes) {
    analytics_.TrackEvent("battle_pass_reward_taken", step, minutes, pass, from);
}
void UnusedAnalytics::TrackOfferList(const std::vector<std::string>& names) {
    analytics_.TrackEvent("offers", fmt::format("{}", fmt::join(names, ",")));
}
void UnusedAnalytics::TrackOfferAvailable(Text offer, int remaining) {
    analytics_.TrackEvent("offer_available", remaining, offer, "");
}
void UnusedAnalytics::TrackOfferUnavailable(Text offer) { analytics_.TrackEvent("offer_unavailable", offer); }
void UnusedAnalytics::TrackOfferShown(Text offer, Text place, int remaining) {
    analytics_.TrackEvent("offer_shown", remaining, offer, place);
}
void UnusedAnalytics::TrackOfferClosed(Text offer, Text place, int remaining) {
    analytics_.TrackEvent("offer_closed", remaining, offer, place);
}
void UnusedAnalytics::TrackOfferPurchaseAttempt(Text offer, Text place, int remaining) {
    analytics_.TrackEvent("offer_purchase_attempt", remaining, offer, place);
}
void UnusedAnalytics::TrackOfferPurchaseSuccess(Text offer, Text place, int remaining) {
    analytics_.TrackEvent("offer_purchase_success", remaining, offer, place);
}
void UnusedAnalytics::TrackOfferPurchaseFailed(Text offer, Text place, int remaining) {
    analytics_.TrackEvent("offer_purchase_fail", remaining, offer, place);
}
void UnusedAnalytics::TrackInGameEventAvailable(Text event) {
    analytics_.TrackEvent(InGameEvent::EVENT_IS_AVAILABLE, Details({{"event_name", event}}));
}
void UnusedAnalytics::TrackInGameEventScreenOpen(Text event, Text screen) {
    analytics_.TrackEvent(InGameEvent::EVENT_SCREEN_OPEN, Details({{"event_name", event}}), screen);
}
void UnusedAnalytics::TrackInGameEventStarted(Text event) {
    analytics_.TrackEvent(InGameEvent::EVENT_STARTED, Details({{"event_name", event}}));
}
void UnusedAnalytics::TrackInGameEventMilestone(Text event, int seconds, Text milestone, Json progress) {
    analytics_.TrackEvent(InGameEvent::EVENT_MILESTONE, seconds, Details({{"event_name", event}}, std::move(progress)),
                          milestone);
}
void UnusedAnalytics::TrackInGameEventResult(Text event, int seconds, Text milestone, Text completion, Json progress) {
    const Json::Members result{{"event_name", event}, {"event_time", seconds}, {"completion_type", completion}};
    analytics_.TrackEvent(InGameEvent::EVENT_RESULT, 0, Details(result, std::move(progress)), milestone);
}
void UnusedAnalytics::TrackPlatformAuth(CloudPlatformType platform, Text error) {
    analytics_.TrackEvent("vrk_auth_platform", Details({{"type", NameOf(platform)}, {"error", error}}));
}
void UnusedAnalytics::TrackCloudAuth(CloudPlatformType platform, Text userId, Text error) {
    userId_ = userId;
    analytics_.TrackEvent("nakama_token", userId);
    analytics_.TrackEvent("vrk_auth_nakama",
                          Details({{"type", NameOf(platform)}, {"vrk_id", User(userId_)}, {"error", error}}));
}
void UnusedAnalytics::TrackCloudPlatformLink(CloudPlatformType platform, Text error) {
    analytics_.TrackEvent("vrk_link_platform",
                          Details({{"type", NameOf(platform)}, {"vrk_id", User(userId_)}, {"error", error}}));
}
void UnusedAnalytics::TrackCloudShowProgressSelection(Text reason) {
    analytics_.TrackEvent("vrk_show_progress_selection",
                          Details({{"reason", ToLowerCase(reason)}, {"vrk_id", User(userId_)}}));
}
void UnusedAnalytics::TrackCloudSelectProgress(CloudResult result, Text error) {
    const Text name = result == CloudResult::Server ? "server" : "local";
    analytics_.TrackEvent("vrk_select_progress",
                          Details({{"result", name}, {"vrk_id", User(userId_)}, {"error", error}}));
}
void UnusedAnalytics::TrackCloudStorageReadError(Text error) {
    analytics_.TrackEvent("vrk_read_storage_error", Details({{"vrk_id", User(userId_)}, {"error", error}}));
}
void UnusedAnalytics::TrackCloudStorageWriteError(Text error) {
    analytics_.TrackEvent("vrk_write_storage_error", Details({{"vrk_id", User(userId_)}, {"error", error}}));
}
void UnusedAnalytics::TrackMigrationToLocalStorageStarted(const Json& data) {
    analytics_.TrackEvent("ls_migration_started", AnalyticsManager::ToText(data));
}
void UnusedAnalytics::TrackMigrationToLocalStorageCompleted() { analytics_.TrackEvent("ls_migration_completed"); }
void UnusedAnalytics::TrackMigrationToLocalStorageFailed(Text error) {
    analytics_.TrackEvent("ls_migration_failed", Details({{"error", error}}));
}

}  // namespace mapwright
