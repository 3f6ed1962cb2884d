#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Json.h"

namespace mapwright {

class AnalyticsManager;

enum class GameItemSourceType { Free = 1, Ads, SoftCurrency, HardCurrency, IAP, BattlePass };
enum class CloudPlatformType { GPGS, GC, FB, Device };
enum class CloudResult { Local, Server };

// Operations that a publisher's analytics know but this game never uses: it has no lives, merges or cloud saves, and
// reports its items, offers and events in forms of its own. If you add such a feature, its operations are here:
//
//     UnusedAnalytics(analytics).TrackLivesOutcome(1, 5, "map");
class UnusedAnalytics {
    using Text = std::string_view;

public:
    explicit UnusedAnalytics(AnalyticsManager& analytics) : analytics_(analytics) {}

    void TrackScreen(Text screen);
    void TrackLevelFailed(int level, Text levelName = {}, const Json& extraData = {});
    void TrackLevelExtraStarted(Text levelType, int sequenceNumber, Text levelName = {}, const Json& extraData = {});
    void TrackLevelExtraCompleted(Text levelType, int sequenceNumber, Text levelName = {}, const Json& extraData = {});
    void TrackLevelExtraFailed(Text levelType, int sequenceNumber, Text levelName = {}, const Json& extraData = {});
    void TrackChunkFailed(const Json& extraData = {});
    void TrackTutorialCompleted();
    void TrackItem(Text itemName);
    void TrackItem(Text itemName, GameItemSourceType source, int ownedItems, const Json& extraData = {});
    void TrackItemLoss(Text itemName);
    void TrackItemLoss(Text itemName, GameItemSourceType source, int ownedItems, const Json& extraData = {});
    void TrackItemMerge(Text itemName, int fromRarity, int toRarity);
    void TrackItemEquip(Text itemName, int rarity, const Json& extraData = {});
    void TrackItemUnequip(Text itemName, int rarity, const Json& extraData = {});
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
    void LevelExtra(Text operation, Text levelType, int sequenceNumber, Text levelName, const Json& extraData);

    AnalyticsManager& analytics_;
    std::string userId_;  // known after TrackCloudAuth
};

}  // namespace mapwright
