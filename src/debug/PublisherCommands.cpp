#include "debug/PublisherCommands.h"

#include <fmt/ranges.h>

#include "engine/base/Log.h"
#include "engine/flow/Commands.h"
#include "services/wrapper/AdsManager.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/LocalizationManager.h"

namespace mapwright {
namespace {

Flow<> DownloadTexts(LocalizationManager& texts, const PublisherSettings& settings, int sdkVersion) {
    const auto error = co_await texts.DownloadLocalization(settings, sdkVersion);
    if (!error.empty()) Log::Warning("PublisherCommands", "No texts were downloaded: {}", error);
}

}  // namespace

PublisherCommands::PublisherCommands(Commands& commands, LocalizationManager& texts, AdsManager& ads,
                                     AnalyticsManager& analytics, ConfigManager& config,
                                     const PublisherSettings& settings) {
    constexpr std::size_t kept = 30;
    scope_.Add(analytics.Sent.Connect([this](const AnalyticsCall& call) {
        told_.push_back(call.Line());
        if (told_.size() > kept) told_.pop_front();
    }));
    scope_.Add(commands.Add("analytics", "", [this] { return fmt::format("{}", fmt::join(told_, "\n")); }));
    scope_.Add(commands.Add("language", "CODE", [&texts](std::string code) {
        const auto language = ToSystemLanguage(code);
        if (!texts.Speaks(language)) throw Commands::Error(fmt::format("there are no texts in \"{}\"", code));
        texts.OverrideSystemLanguage(language);
    }));
    scope_.Add(commands.Add("download_texts", "SDK_VERSION",
                            [&, this](int sdkVersion) { scope_.Start(DownloadTexts(texts, settings, sdkVersion)); }));
    scope_.Add(commands.Add("skip_ads", "", [&ads] { ads.ShowAds = false; }));
    scope_.Add(commands.AddState("ad", [&ads] { return std::string(ads.ShownPlacement()); }));
    scope_.Add(commands.AddState("config", [&config] { return config.GetConfigVersion(); }));
}

}  // namespace mapwright
