#include "services/wrapper/AnalyticsManager.h"

#include <spdlog/sinks/rotating_file_sink.h>
#include <spdlog/spdlog.h>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "services/wrapper/GDPRManager.h"

namespace mapwright {
namespace {

using Text = std::string_view;

constexpr std::size_t maximumLogBytes = 1 << 20;
constexpr int olderLogs = 1;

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

std::string AnalyticsManager::ToText(const Json& extraData) { return extraData.IsNull() ? "" : extraData.Write(); }

void AnalyticsManager::TrackApplicationLoaded() { Send("trackApplicationLoaded"); }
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

void AnalyticsManager::TrackChunkStarted(Text name, int number, const Json& data) {
    Json::Members arguments{{"name", name}, {"sequenceNumber", number}};
    if (!data.IsNull()) arguments.emplace_back("customData", data);
    Send("trackChunkStarted", std::move(arguments));
}
void AnalyticsManager::Chunk(Text operation, const Json& data) {
    Send(operation, data.IsNull() ? Json::Members() : Json::Members{{"customData", data}});
}
void AnalyticsManager::TrackChunkCompleted(const Json& data) { Chunk("trackChunkCompleted", data); }

void AnalyticsManager::TrackTutorialStep(Text tutorial, int step) { TrackTutorialStep(tutorial, fmt::to_string(step)); }
void AnalyticsManager::TrackTutorialStep(Text tutorial, Text step) {
    Send("trackTutorialStep", {{"tutorialName", tutorial}, {"stepName", step}});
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

}  // namespace mapwright
