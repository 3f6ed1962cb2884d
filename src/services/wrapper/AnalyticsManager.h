#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Json.h"
#include "engine/flow/Event.h"

namespace spdlog {
class logger;  // NOLINT(readability-identifier-naming)
}

namespace mapwright {

class Files;
class GDPRManager;

enum class GameItemSourceType { Free = 1, Ads, SoftCurrency, HardCurrency, IAP, BattlePass };
enum class CloudPlatformType { GPGS, GC, FB, Device };
enum class CloudResult { Local, Server };

// What is told to those who study how the game is played: an operation with named arguments.
struct AnalyticsCall {
    std::string_view operation;
    Json::Members arguments;
    std::string Line() const;  // trackEvent {"eventName":"offers","eventExtra1":"spring"}
};

// Every tracking operation of the game. On this device they make the lines of analytics.log, beside the player's saves;
// after the player has withdrawn his consent they are dropped. Extra data is an object and travels as its text.
class AnalyticsManager {
    using Text = std::string_view;

public:
    AnalyticsManager(const Files& files, const GDPRManager& consent);
    ~AnalyticsManager();

    void Send(Text operation, Json::Members arguments = {});
    Event<const AnalyticsCall&> Sent;

    void TrackApplicationLoaded();
    void TrackScreen(Text screen);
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
    void TrackLevelFailed(int level, Text levelName = {}, const Json& extraData = {});
    void TrackLevelExtraStarted(Text levelType, int sequenceNumber, Text levelName = {}, const Json& extraData = {});
    void TrackLevelExtraCompleted(Text levelType, int sequenceNumber, Text levelName = {}, const Json& extraData = {});
    void TrackLevelExtraFailed(Text levelType, int sequenceNumber, Text levelName = {}, const Json& extraData = {});
    void TrackChunkStarted(Text chunkName, int sequenceNumber, const Json& extraData = {});
    void TrackChunkCompleted(const Json& extraData = {});
    void TrackChunkFailed(const Json& extraData = {});
    void TrackTutorialStep(Text tutorialName, int step);
    void TrackTutorialStep(Text tutorialName, Text stepName);
    void TrackTutorialCompleted();

    void TrackItem(Text itemName);
    void TrackItem(Text itemName, GameItemSourceType source, int ownedItems, const Json& extraData = {});
    void TrackItemLoss(Text itemName);
    void TrackItemLoss(Text itemName, GameItemSourceType source, int ownedItems, const Json& extraData = {});
    void TrackItemMerge(Text itemName, int fromRarity, int toRarity);
    void TrackItemEquip(Text itemName, int rarity, const Json& extraData = {});
    void TrackItemUnequip(Text itemName, int rarity, const Json& extraData = {});

    void TrackSoftIncome(int amount, int total);
    void TrackSoftIncome(Text place, Text currencyName, int amount, int total);
    void TrackSoftOutcome(int amount, int total);
    void TrackSoftOutcome(Text place, Text currencyName, int amount, int total);
    void TrackHardIncome(int amount, int total);
    void TrackHardIncome(Text place, Text currencyName, int amount, int total);
    void TrackHardOutcome(int amount, int total);
    void TrackHardOutcome(Text place, Text currencyName, int amount, int total);
    void TrackLivesIncome(int amount, int total, Text place);
    void TrackLivesOutcome(int amount, int total, Text place);

    void TrackBattlePassUnlocked(Text battlePassName);
    void TrackBattlePassStarted(Text battlePassName, int battlePassNumber);
    void TrackBattlePassFailed(Text battlePassName, int stepNumber);
    void TrackBattlePassFinished(Text battlePassName, int stepCount, int timeFromStartMin);
    void TrackBattlePassUpgrade(Text newBattlePassName, int stepNumber, int timeFromStartMin);
    void TrackBattlePassScrolled(Text battlePassName, int stepNumber, int timeFromStartMin);
    void TrackBattlePassFirstShow(Text battlePassName, int stepNumber, int timeFromStartMin);
    void TrackBattlePassClick(Text battlePassName, int stepNumber, int timeFromStartMin);
    void TrackBattlePassProgress(Text receivedFrom, Text battlePassName, int stepNumber, int timeFromStartMin);
    void TrackBattlePassRewardTaken(Text receivedFrom, Text battlePassName, int stepNumber, int timeFromStartMin);

    void TrackOfferList(const std::vector<std::string>& offerNames);
    void TrackOfferAvailable(Text offerName, int remainingTime);
    void TrackOfferUnavailable(Text offerName);
    void TrackOfferShown(Text offerName, Text place, int remainingTime);
    void TrackOfferClosed(Text offerName, Text place, int remainingTime);
    void TrackOfferPurchaseAttempt(Text offerName, Text place, int remainingTime);
    void TrackOfferPurchaseSuccess(Text offerName, Text place, int remainingTime);
    void TrackOfferPurchaseFailed(Text offerName, Text place, int remainingTime);

    void TrackInGameEventAvailable(Text inGameEventName);
    void TrackInGameEventScreenOpen(Text inGameEventName, Text screenName);
    void TrackInGameEventStarted(Text inGameEventName);
    void TrackInGameEventMilestone(Text inGameEventName, int spendTime, Text milestoneName, Json progressState = {});
    void TrackInGameEventResult(Text inGameEventName, int durationTime, Text milestoneName, Text completionType,
                                Json progressState = {});

    // Saves in a cloud. The user is known once TrackCloudAuth was told.
    std::string UserId;
    void TrackPlatformAuth(CloudPlatformType platform, Text error);
    void TrackCloudAuth(CloudPlatformType platform, Text userId, Text error);
    void TrackCloudPlatformLink(CloudPlatformType platform, Text error);
    void TrackCloudShowProgressSelection(Text reason);
    void TrackCloudSelectProgress(CloudResult result, Text error);
    void TrackCloudStorageReadError(Text error);
    void TrackCloudStorageWriteError(Text error);
    void TrackMigrationToLocalStorageStarted(const Json& extraData);
    void TrackMigrationToLocalStorageCompleted();
    void TrackMigrationToLocalStorageFailed(Text error);

private:
    void Level(Text operation, int level, Text levelName, const Json& extraData);
    void LevelExtra(Text operation, Text levelType, int sequenceNumber, Text levelName, const Json& extraData);
    void Chunk(Text operation, const Json& extraData);
    void Money(Text operation, int amount, int total);
    void Money(Text operation, Text place, Text currencyName, int amount, int total);

    const GDPRManager& consent_;
    std::unique_ptr<spdlog::logger> log_;
};

}  // namespace mapwright
