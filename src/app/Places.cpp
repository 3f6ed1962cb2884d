#include "app/Places.h"

namespace mapwright {

// clang-format off
namespace {

const std::vector<std::string_view> mapTicks = {
    "GoalService", "ConnectionsService", "Buildings", "RuntimeFeaturesComposer", "MapComposer", "MapInputComposer",
    "AnalyticsService", anywhere,
};

}  // namespace

Places ApplicationPlaces() {
    return {
        {Phase::Initialize, {
            "LocalizationManager", "TimeService", "AutomaticSaves", anywhere,
        }},
    };
}

Places GameplayPlaces() {
    return {
        {Phase::Initialize, {
            // Old saves are converted first, and records that were read before that are read again. Then come the
            // records that everything else needs.
            "UserDataMigrationService", "RestoredRecords", "GameStateDataLayer", "LevelRepository", "WalletService",
            "AlarmOfflineClockManager", "CameraOff",
            // What the map is made from.
            "GoalInfoProvider", "OfflineInfoService", "GuideManager", "InventoryFeature",
            "BoosterFeature", "RailroadService", "HubAdvisorFeature", "SoftUpgradesService",
            // The map, and the services that read its tiles and buildings.
            "Buildings", "MapComposer", "Villages", "GoalService", "AnalyticsService", "ResourceAnalyticsService",
            "InGameInAppInfoProvider", "IAPComposer", "MapView", "WorldSpaceUI", "TilesPricesUI", "PopupsController",
            "RocketWindowInvoker", "BuildingUiInvoker", "NoInternetWindowInvoker",
            // Features that depend on the player's progress.
            "RuntimeFeaturesComposer", "MapChestFeature", "InvestorFeature", "MapCoinsFeature", "MapEnemiesFeature",
            "SkipTicketFeature", "DailyRewardsFeature", "BuildingOverloadFeature", "HubFeature", "GameEventManager",
            // Touch input, and what responds to it.
            "MapInputComposer", "DragCamera", "LevelMapInfoProvider", "FeedbackService",
            "InactivityInterstitialAdManager", "DailyRewardsUiInvoker", "AdsBannerController", "LevelMapIconCache",
            "PointerService", "BuildingSoundService", "HubAnalyticService",
            "InventoryNotificationService", anywhere,
            // Steps that need everything else to be in place.
            "MapComposer.PostInitialize", "UiComposer",
        }},
        {Phase::StartLogic, {
            "FirstTick",
            "ApplicationLoaded", "InventoryFeature", "CoreFeaturesComposer",
            "OfflineIncomeService", "IAPComposer", "OfflineInfoService", "CameraOn", "SoftUpgradesService", "UiComposer",
            anywhere,
        }},
        {Phase::StartCore, {
            "ForceUiInvokers", "GuideComposer", "CameraIntro", "ForceUiInvokers.Show", "TransitionScene",
            "AdsService", anywhere,
        }},
        {Phase::Tick, mapTicks},
        {Phase::LateTick, {
            "DragCamera", "WorldSpaceUI", "MapSectors", "PointerService", anywhere,
        }},
    };
}

Places CtPlaces() {
    return {
        {Phase::Initialize, {
            // The event's record comes before the LevelRepository, since it chooses the level.
            "RestoredRecords", "GameStateDataLayer", "CtDataLayer", "LevelRepository", "GlobalEventTimer",
            "AlarmOfflineClockManager", "AnalyticsService",
            // What the map is made from.
            "OfflineInfoService", "GuideManager", "InventoryFeature", "BoosterFeature",
            "HubAdvisorFeature", "SoftUpgradesService",
            // The map, and the services that read its tiles and buildings.
            "Buildings", "MapComposer", "RuntimeFeaturesComposer", "InvestorFeature", "MapCoinsFeature",
            "SkipTicketFeature", "AdvisorsFeature", "HubFeature", "InGameInAppInfoProvider", "IAPComposer", "MapView",
            "WorldSpaceUI", "TilesPricesUI", "PopupsController", "GoalService",
            // Touch input, and what responds to it.
            "MapInputComposer", "DragCamera", "FeedbackService", "CtInsideEvent", "InactivityInterstitialAdManager",
            "ResourceAnalyticsService", "OfflineIncomeDataLayer", "CtShopPackManager", "AdsBannerController",
            "PointerService", "HubAnalyticService",
            // The bots join.
            "MapComposer.PostInitialize", "BuildingSoundService", "InventoryNotificationService", anywhere,
            "UiComposer",
        }},
        {Phase::StartLogic, {
            "FirstTick",
            "OfflineIncomeService", "IAPComposer", "OfflineInfoService", "InventoryFeature", "CoreFeaturesComposer",
            "SoftUpgradesService", "MapComposer", "UiComposer",
            anywhere,
        }},
        {Phase::StartCore, {
            "GuideComposer", "CameraIntro", "ForceUiInvokers", "ForceUiInvokers.Show", "TransitionScene",
            "AdsService", anywhere,
        }},
        {Phase::Tick, mapTicks},
        {Phase::LateTick, {
            "DragCamera", "MapSectors", "WorldSpaceUI", "PointerService", anywhere,
        }},
    };
}

// clang-format on

}  // namespace mapwright
