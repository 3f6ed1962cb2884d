#pragma once
#include <string>

#include "engine/flow/Flow.h"

namespace mapwright {

struct PublisherSettings;

struct Download {
    bool succeeded = false;
    std::string data;
    std::string errorMessage;  // of the last attempt
};

// Makes up to `attempts` attempts, each of a minute at most, until one succeeds.
Flow<Download> TryDownloadData(std::string url, int attempts = 1);

// Returns the address of the publisher's document. It is different each time, so that no cache answers.
std::string GetConfigUrl(const PublisherSettings& settings, int sdkVersion);
Flow<Download> TryDownloadConfig(const PublisherSettings& settings, int sdkVersion, int attempts);

// Downloads the texts of all languages, as a list of {"Language": "Ukrainian", "Strings": {"key": "text"}}.
Flow<Download> TryDownloadTexts(const PublisherSettings& settings, int attempts);

}  // namespace mapwright
