#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/data/Json.h"
#include "engine/flow/Event.h"

namespace spdlog {
class logger;  // NOLINT(readability-identifier-naming)
}

namespace mapwright {

class Files;
class GDPRManager;

// A call to analytics: an operation with named arguments.
struct AnalyticsCall {
    std::string_view operation;
    Json::Members arguments;
    std::string Line() const;  // trackEvent {"eventName":"offers","eventExtra1":"spring"}
};

// The tracking operations that the game uses; UnusedAnalytics.h has the others. Each call writes a line to
// analytics.log, beside the player's saves, or does nothing if the player has withdrawn consent. Extra data is an
// object and is sent as its text, except for chunks.
class AnalyticsManager {
    using Text = std::string_view;

public:
    AnalyticsManager(const Files& files, const GDPRManager& consent);
    ~AnalyticsManager();

    void Send(Text operation, Json::Members arguments = {});
    Event<const AnalyticsCall&> Sent;

    void TrackApplicationLoaded();
    void TrackClick(Text screen, Text element);
    void TrackRewardedOffer(Text place);

    void TrackEvent(Text eventName);
    void TrackEvent(Text eventName, Text extra1);
    void TrackEvent(Text eventName, Text extra1, Text extra2);
    void TrackEvent(Text eventName, int param1, Text extra1, Text extra2);
    void TrackEvent(Text eventName, int param1, int param2, Text extra1);
    void TrackEvent(Text eventName, int param1, int param2, Text extra1, Text extra2);
    void TrackEvent(Text eventName, Text name, int metric, int metric2, const Json& extraData);
    void TrackTagEvent(Text eventName, Text tag, int param1, int param2, Text extra1, Text extra2);

    void TrackLevelStarted(int level, Text levelName = {}, const Json& extraData = {});
    void TrackLevelCompleted(int level, Text levelName = {}, const Json& extraData = {});
    void TrackChunkStarted(Text chunkName, int sequenceNumber, const Json& extraData = {});
    void TrackChunkCompleted(const Json& extraData = {});
    void TrackTutorialStep(Text tutorialName, int step);
    void TrackTutorialStep(Text tutorialName, Text stepName);

    void TrackSoftIncome(int amount, int total);
    void TrackSoftIncome(Text place, Text currencyName, int amount, int total);
    void TrackSoftOutcome(int amount, int total);
    void TrackSoftOutcome(Text place, Text currencyName, int amount, int total);
    void TrackHardIncome(int amount, int total);
    void TrackHardIncome(Text place, Text currencyName, int amount, int total);
    void TrackHardOutcome(int amount, int total);
    void TrackHardOutcome(Text place, Text currencyName, int amount, int total);

private:
    friend class UnusedAnalytics;
    static std::string ToText(const Json& extraData);
    void Level(Text operation, int level, Text levelName, const Json& extraData);
    void Chunk(Text operation, const Json& extraData);
    void Money(Text operation, int amount, int total);
    void Money(Text operation, Text place, Text currencyName, int amount, int total);

    const GDPRManager& consent_;
    std::unique_ptr<spdlog::logger> log_;
};

}  // namespace mapwright
