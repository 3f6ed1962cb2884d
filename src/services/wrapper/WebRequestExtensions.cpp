#include "services/wrapper/WebRequestExtensions.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/device/Web.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {

Flow<Download> TryDownloadData(std::string url, int attempts) {
    constexpr float secondsForAttempt = 60;
    Download failed;
    for (; attempts > 0; --attempts) {
        auto answer = co_await WebGet(url, secondsForAttempt);
        if (answer.status / 100 == 2) co_return Download{true, std::move(answer.text)};
        failed.errorMessage = answer.status == 0 ? answer.error : fmt::format("HTTP {}", answer.status);
    }
    co_return failed;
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

}  // namespace mapwright
