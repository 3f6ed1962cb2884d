#include "services/wrapper/AnalyticsManager.h"

#include <fmt/ranges.h>
#include <spdlog/sinks/rotating_file_sink.h>
#include <spdlog/spdlog.h>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "services/core/texts/LowerCase.h"
#include "services/wrapper/GDPRManager.h"
#include "services/wrapper/WrapperAnalyticsNames.h"

namespace mapwright {
namespace {

using Text = std::string_view;
namespace InGameEvent = Constants::Analytics::Event;

constexpr std::size_t maximumLogBytes = 1 << 20;
constexpr int olderLogs = 1;

std::string ToText(const Json& extraData) { return extraData.IsNull() ? "" : extraData.Write(); }

// Adds what was given: an empty text wasn't.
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

// Nobody is known before the first TrackCloudAuth.
Json User(const std::string& id) { return id.empty() ? Json() : Json(id); }

}  // namespace

std::string AnalyticsCall::Line() const { return fmt::format("{} {}", operation, Json::Object(arguments).Write()); }

AnalyticsManager::AnalyticsManager(const Files& files, const GDPRManager& consent) : consent_(consent) {
    try {
        auto sink = std::make_shared<spdlog::sinks::rotating_file_sink_st>(
            (files.DataFolder() / "analytics.log").string(), maximumLogBytes, olderLogs);
        log_ = std::make_unique<spdlog::logger>("analytics", std::move(sink));
        log_->set_pattern("%Y-%m-%d %H:%M:%S %v");
        log_->flush_on(spdlog::level::info);
    } catch (const spdlog::spdlog_ex& error) { Log::Warning("AnalyticsManager", "{}", error.what()); }
}

AnalyticsManager::~AnalyticsManager() = default;

void AnalyticsManager::Send(Text operation, Json::Members arguments) {
    if (!consent_.GetGdprStatus()) return;
    const AnalyticsCall call{operation, std::move(arguments)};
    if (log_) log_->info(call.Line());
    Sent.Raise(call);
}

void AnalyticsManager::TrackApplicationLoaded() { Send("trackApplicationLoaded"); }
void AnalyticsManager::TrackScreen(Text screen) { Send("trackScreen", {{"screen", screen}}); }
void AnalyticsManager::TrackClick(Text screen, Text element) {
    Send("trackClick", {{"screen", screen}, {"element", element}});
}
void AnalyticsManager::TrackRewardedOffer(Text place) {
    Send("trackRewardedOffer", {{"place", place}, {"extra", ""}, {"eventLimit", 1}});
}

void AnalyticsManager::TrackEvent(Text name) { Send("trackEvent", {{"eventName", name}}); }
void AnalyticsManager::TrackEvent(Text name, Text extra1) {
    Send("trackEvent", {{"eventName", name}, {"eventExtra1", extra1}});
}
void AnalyticsManager::TrackEvent(Text name, Text extra1, Text extra2) {
    Send("trackEvent", {{"eventName", name}, {"eventExtra1", extra1}, {"eventExtra2", extra2}});
}
void AnalyticsManager::TrackEvent(Text name, int param1, Text extra1, Text extra2) {
    Send("trackEvent",
         {{"eventName", name}, {"eventParam1", param1}, {"eventExtra1", extra1}, {"eventExtra2", extra2}});
}
void AnalyticsManager::TrackEvent(Text name, int param1, int param2, Text extra1) {
    Send("trackEvent",
         {{"eventName", name}, {"eventParam1", param1}, {"eventParam2", param2}, {"eventExtra1", extra1}});
}
void AnalyticsManager::TrackEvent(Text name, int param1, int param2, Text extra1, Text extra2) {
    Send("trackEvent", {{"eventName", name},
                        {"eventParam1", param1},
                        {"eventParam2", param2},
                        {"eventExtra1", extra1},
                        {"eventExtra2", extra2}});
}
void AnalyticsManager::TrackEvent(Text eventName, Text name, int metric, int metric2, const Json& extraData) {
    TrackEvent(eventName, metric, metric2, name, ToText(extraData));
}
void AnalyticsManager::TrackTagEvent(Text name, Text tag, int param1, int param2, Text extra1, Text extra2) {
    Send("trackTagEvent", {{"eventName", name},
                           {"tag", tag},
                           {"eventParam1", param1},
                           {"eventParam2", param2},
                           {"eventExtra1", extra1},
                           {"eventExtra2", extra2}});
}

void AnalyticsManager::Level(Text operation, int level, Text name, const Json& data) {
    Json::Members arguments;
    if (!name.empty()) arguments.emplace_back("tag", name);
    arguments.emplace_back("level", level);
    if (operation != "trackLevelStarted" || !data.IsNull()) arguments.emplace_back("score", 0);
    if (!data.IsNull()) arguments.emplace_back("extra1", data.Write());
    Send(operation, std::move(arguments));
}
void AnalyticsManager::TrackLevelStarted(int level, Text name, const Json& data) {
    Level("trackLevelStarted", level, name, data);
}
void AnalyticsManager::TrackLevelCompleted(int level, Text name, const Json& data) {
    Level("trackLevelCompleted", level, name, data);
}
void AnalyticsManager::TrackLevelFailed(int level, Text name, const Json& data) {
    Level("trackLevelFailed", level, name, data);
}

void AnalyticsManager::LevelExtra(Text operation, Text type, int number, Text name, const Json& data) {
    Json::Members arguments{{"tag", name.empty() ? std::string(type) : fmt::format("{}_{}", type, name)}};
    if (operation != "trackLevelExtraStarted") arguments.emplace_back("score", 0);
    arguments.emplace_back("number", number);
    arguments.emplace_back("extra1", ToText(data));
    arguments.emplace_back("extra2", "");
    Send(operation, std::move(arguments));
}
void AnalyticsManager::TrackLevelExtraStarted(Text type, int number, Text name, const Json& data) {
    LevelExtra("trackLevelExtraStarted", type, number, name, data);
}
void AnalyticsManager::TrackLevelExtraCompleted(Text type, int number, Text name, const Json& data) {
    LevelExtra("trackLevelExtraCompleted", type, number, name, data);
}
void AnalyticsManager::TrackLevelExtraFailed(Text type, int number, Text name, const Json& data) {
    LevelExtra("trackLevelExtraFailed", type, number, name, data);
}

void AnalyticsManager::TrackChunkStarted(Text name, int number, const Json& data) {
    Json::Members arguments{{"name", name}, {"sequenceNumber", number}};
    if (!data.IsNull()) arguments.emplace_back("customData", data);
    Send("trackChunkStarted", std::move(arguments));
}
void AnalyticsManager::Chunk(Text operation, const Json& data) {
    Send(operation, data.IsNull() ? Json::Members() : Json::Members{{"customData", data}});
}
void AnalyticsManager::TrackChunkCompleted(const Json& data) { Chunk("trackChunkCompleted", data); }
void AnalyticsManager::TrackChunkFailed(const Json& data) { Chunk("trackChunkFailed", data); }

void AnalyticsManager::TrackTutorialStep(Text tutorial, int step) { TrackTutorialStep(tutorial, fmt::to_string(step)); }
void AnalyticsManager::TrackTutorialStep(Text tutorial, Text step) {
    Send("trackTutorialStep", {{"tutorialName", tutorial}, {"stepName", step}});
}
void AnalyticsManager::TrackTutorialCompleted() { Send("trackTutorialCompleted"); }

void AnalyticsManager::TrackItem(Text item) { Send("trackItem", {{"item", item}}); }
void AnalyticsManager::TrackItem(Text item, GameItemSourceType source, int owned, const Json& data) {
    TrackEvent("item", owned, static_cast<int>(source), item, ToText(data));
}
void AnalyticsManager::TrackItemLoss(Text item) {
    Send("trackItemLoss",
         {{"item", item}, {"ownedItems", 0}, {"sourceId", static_cast<int>(GameItemSourceType::Free)}});
}
void AnalyticsManager::TrackItemLoss(Text item, GameItemSourceType source, int owned, const Json& data) {
    TrackEvent("item_loss", owned, static_cast<int>(source), item, ToText(data));
}
void AnalyticsManager::TrackItemMerge(Text item, int from, int to) {
    TrackTagEvent("item_merge", item, from, to, "", "");
}
void AnalyticsManager::TrackItemEquip(Text item, int rarity, const Json& data) {
    TrackTagEvent("item_equip", item, rarity, 0, ToText(data), "");
}
void AnalyticsManager::TrackItemUnequip(Text item, int rarity, const Json& data) {
    TrackTagEvent("item_unequip", item, rarity, 0, ToText(data), "");
}

void AnalyticsManager::Money(Text operation, int amount, int total) {
    Send(operation, {{"amount", amount}, {"total", total}});
}
void AnalyticsManager::Money(Text operation, Text place, Text currency, int amount, int total) {
    Send(operation, {{"amount", amount}, {"total", total}, {"place", place}, {"extra", currency}});
}
void AnalyticsManager::TrackSoftIncome(int amount, int total) { Money("trackSoftIncome", amount, total); }
void AnalyticsManager::TrackSoftIncome(Text place, Text currency, int amount, int total) {
    Money("trackSoftIncome", place, currency, amount, total);
}
void AnalyticsManager::TrackSoftOutcome(int amount, int total) { Money("trackSoftOutcome", amount, total); }
void AnalyticsManager::TrackSoftOutcome(Text place, Text currency, int amount, int total) {
    Money("trackSoftOutcome", place, currency, amount, total);
}
void AnalyticsManager::TrackHardIncome(int amount, int total) { Money("trackHardIncome", amount, total); }
void AnalyticsManager::TrackHardIncome(Text place, Text currency, int amount, int total) {
    Money("trackHardIncome", place, currency, amount, total);
}
void AnalyticsManager::TrackHardOutcome(int amount, int total) { Money("trackHardOutcome", amount, total); }
void AnalyticsManager::TrackHardOutcome(Text place, Text currency, int amount, int total) {
    Money("trackHardOutcome", place, currency, amount, total);
}
void AnalyticsManager::TrackLivesIncome(int amount, int total, Text place) {
    TrackEvent("lives_income", amount, total, place);
}
void AnalyticsManager::TrackLivesOutcome(int amount, int total, Text place) {
    TrackEvent("lives_outcome", amount, total, place);
    if (total - amount < 1) TrackEvent("lives_loss");
}

void AnalyticsManager::TrackBattlePassUnlocked(Text pass) { TrackEvent("battle_pass_unlocked", 0, 0, pass); }
void AnalyticsManager::TrackBattlePassStarted(Text pass, int number) {
    TrackEvent("battle_pass_started", number, 0, pass);
}
void AnalyticsManager::TrackBattlePassFailed(Text pass, int step) { TrackEvent("battle_pass_failed", step, 0, pass); }
void AnalyticsManager::TrackBattlePassFinished(Text pass, int steps, int minutes) {
    TrackEvent("battle_pass_finished", steps, minutes, pass);
}
void AnalyticsManager::TrackBattlePassUpgrade(Text pass, int step, int minutes) {
    TrackEvent("battle_pass_upgrade", step, minutes, pass);
}
void AnalyticsManager::TrackBattlePassScrolled(Text pass, int step, int minutes) {
    TrackEvent("battle_pass_scrolled", step, minutes, pass);
}
void AnalyticsManager::TrackBattlePassFirstShow(Text pass, int step, int minutes) {
    TrackEvent("battle_pass_first_show", step, minutes, pass);
}
void AnalyticsManager::TrackBattlePassClick(Text pass, int step, int minutes) {
    TrackEvent("battle_pass_click", step, minutes, pass);
}
void AnalyticsManager::TrackBattlePassProgress(Text from, Text pass, int step, int minutes) {
    TrackEvent("battle_pass_progress", step, minutes, pass, from);
}
void AnalyticsManager::TrackBattlePassRewardTaken(Text from, Text pass, int step, int minutes) {
    TrackEvent("battle_pass_reward_taken", step, minutes, pass, from);
}

void AnalyticsManager::TrackOfferList(const std::vector<std::string>& names) {
    TrackEvent("offers", fmt::format("{}", fmt::join(names, ",")));
}
void AnalyticsManager::TrackOfferAvailable(Text offer, int remaining) {
    TrackEvent("offer_available", remaining, offer, "");
}
void AnalyticsManager::TrackOfferUnavailable(Text offer) { TrackEvent("offer_unavailable", offer); }
void AnalyticsManager::TrackOfferShown(Text offer, Text place, int remaining) {
    TrackEvent("offer_shown", remaining, offer, place);
}
void AnalyticsManager::TrackOfferClosed(Text offer, Text place, int remaining) {
    TrackEvent("offer_closed", remaining, offer, place);
}
void AnalyticsManager::TrackOfferPurchaseAttempt(Text offer, Text place, int remaining) {
    TrackEvent("offer_purchase_attempt", remaining, offer, place);
}
void AnalyticsManager::TrackOfferPurchaseSuccess(Text offer, Text place, int remaining) {
    TrackEvent("offer_purchase_success", remaining, offer, place);
}
void AnalyticsManager::TrackOfferPurchaseFailed(Text offer, Text place, int remaining) {
    TrackEvent("offer_purchase_fail", remaining, offer, place);
}

void AnalyticsManager::TrackInGameEventAvailable(Text event) {
    TrackEvent(InGameEvent::EVENT_IS_AVAILABLE, Details({{"event_name", event}}));
}
void AnalyticsManager::TrackInGameEventScreenOpen(Text event, Text screen) {
    TrackEvent(InGameEvent::EVENT_SCREEN_OPEN, Details({{"event_name", event}}), screen);
}
void AnalyticsManager::TrackInGameEventStarted(Text event) {
    TrackEvent(InGameEvent::EVENT_STARTED, Details({{"event_name", event}}));
}
void AnalyticsManager::TrackInGameEventMilestone(Text event, int seconds, Text milestone, Json progress) {
    TrackEvent(InGameEvent::EVENT_MILESTONE, seconds, Details({{"event_name", event}}, std::move(progress)), milestone);
}
void AnalyticsManager::TrackInGameEventResult(Text event, int seconds, Text milestone, Text completion, Json progress) {
    const Json::Members result{{"event_name", event}, {"event_time", seconds}, {"completion_type", completion}};
    TrackEvent(InGameEvent::EVENT_RESULT, 0, Details(result, std::move(progress)), milestone);
}

void AnalyticsManager::TrackPlatformAuth(CloudPlatformType platform, Text error) {
    TrackEvent("vrk_auth_platform", Details({{"type", NameOf(platform)}, {"error", error}}));
}
void AnalyticsManager::TrackCloudAuth(CloudPlatformType platform, Text userId, Text error) {
    UserId = userId;
    TrackEvent("nakama_token", userId);
    TrackEvent("vrk_auth_nakama", Details({{"type", NameOf(platform)}, {"vrk_id", User(UserId)}, {"error", error}}));
}
void AnalyticsManager::TrackCloudPlatformLink(CloudPlatformType platform, Text error) {
    TrackEvent("vrk_link_platform", Details({{"type", NameOf(platform)}, {"vrk_id", User(UserId)}, {"error", error}}));
}
void AnalyticsManager::TrackCloudShowProgressSelection(Text reason) {
    TrackEvent("vrk_show_progress_selection", Details({{"reason", ToLowerCase(reason)}, {"vrk_id", User(UserId)}}));
}
void AnalyticsManager::TrackCloudSelectProgress(CloudResult result, Text error) {
    const Text name = result == CloudResult::Server ? "server" : "local";
    TrackEvent("vrk_select_progress", Details({{"result", name}, {"vrk_id", User(UserId)}, {"error", error}}));
}
void AnalyticsManager::TrackCloudStorageReadError(Text error) {
    TrackEvent("vrk_read_storage_error", Details({{"vrk_id", User(UserId)}, {"error", error}}));
}
void AnalyticsManager::TrackCloudStorageWriteError(Text error) {
    TrackEvent("vrk_write_storage_error", Details({{"vrk_id", User(UserId)}, {"error", error}}));
}
void AnalyticsManager::TrackMigrationToLocalStorageStarted(const Json& data) {
    TrackEvent("ls_migration_started", ToText(data));
}
void AnalyticsManager::TrackMigrationToLocalStorageCompleted() { TrackEvent("ls_migration_completed"); }
void AnalyticsManager::TrackMigrationToLocalStorageFailed(Text error) {
    TrackEvent("ls_migration_failed", Details({{"error", error}}));
}

}  // namespace mapwright
