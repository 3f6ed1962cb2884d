#pragma once
#include <deque>
#include <string>

#include "engine/flow/Scope.h"

namespace mapwright {

class AdsManager;
class AnalyticsManager;
class Commands;
class ConfigManager;
class LocalizationManager;
struct PublisherSettings;

// Commands for testers: another language, no waiting for ads, and the latest analytics events.
class PublisherCommands {
public:
    PublisherCommands(Commands& commands, LocalizationManager& texts, AdsManager& ads, AnalyticsManager& analytics,
                      ConfigManager& config, const PublisherSettings& settings);

private:
    std::deque<std::string> told_;
    Scope scope_;
};

}  // namespace mapwright
