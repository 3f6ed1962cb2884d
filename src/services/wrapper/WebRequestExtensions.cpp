#include "services/wrapper/WebRequestExtensions.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "engine/device/Web.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {
namespace {

constexpr float secondsForAttempt = 60;

Flow<Download> TryDownload(std::function<Flow<WebAnswer>()> ask, int attempts) {
    Download failed;
    for (; attempts > 0; --attempts) {
        auto answer = co_await ask();
        if (answer.status / 100 == 2) co_return Download{true, std::move(answer.text)};
        failed.errorMessage = answer.status == 0 ? answer.error : fmt::format("HTTP {}", answer.status);
    }
    co_return failed;
}

}  // namespace

Flow<Download> TryDownloadData(std::string url, int attempts) {
    return TryDownload([=] { return WebGet(url, secondsForAttempt); }, attempts);
}

std::string GetConfigUrl(const PublisherSettings& settings, int sdkVersion) {
    WebFields query{{"version", settings.applicationVersion}, {"mervox", fmt::to_string(sdkVersion)}};
    if (std::ranges::count(settings.applicationVersion, '.') == 2) query.emplace_back("embedded", "1");
    query.emplace_back("_", fmt::to_string(Random::Range(100'000'000, 900'000'000)));
    return fmt::format("{}config/{}?{}", settings.configurationService, settings.appKey, EncodeWebFields(query));
}

Flow<Download> TryDownloadConfig(const PublisherSettings& settings, int sdkVersion, int attempts) {
    return TryDownloadData(GetConfigUrl(settings, sdkVersion), attempts);
}

Flow<Download> TryDownloadTexts(const PublisherSettings& settings, int attempts) {
    constexpr int sdkVersion = 1;
    const auto question =
        Json::Object({{"version", settings.applicationVersion}, {"mervox", sdkVersion}, {"v", 1}, {"embedded", true}});
    return TryDownload([address = settings.localizationService + settings.appKey,
                        body = question.Write()] { return WebPostJson(address, body, secondsForAttempt); },
                       attempts);
}

}  // namespace mapwright
