#include <fstream>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/GDPRManager.h"
#include "services/wrapper/UnusedAnalytics.h"

#include <gmock/gmock.h>

namespace mapwright {
namespace {

using Lines = std::vector<std::string>;

class AnalyticsTest : public testing::Test {
protected:
    TemporaryFolder folder;
    Files files{folder.Path()};
    Preferences preferences{files};
    PublisherSettings settings;
    GDPRManager consent{preferences, settings};
    AnalyticsManager analytics{files, consent};
    UnusedAnalytics unused{analytics};
    Lines lines;
    Connection listening = analytics.Sent.Connect([this](const AnalyticsCall& call) { lines.push_back(call.Line()); });
};

TEST_F(AnalyticsTest, EachOperationHasItsNameAndPlaces) {
    const std::pair<std::function<void()>, Lines> cases[] = {
        {[&] { analytics.TrackLevelStarted(3, "Level 1"); }, {R"(trackLevelStarted {"tag":"Level 1","level":3})"}},
        {[&] { analytics.TrackLevelCompleted(3, "Level 1", Json::Object({{"gpm", 5}})); },
         {R"(trackLevelCompleted {"tag":"Level 1","level":3,"score":0,"extra1":"{\"gpm\":5}"})"}},
        {[&] { unused.TrackLevelExtraStarted("event", 2, "CT Level 6"); },
         {R"(trackLevelExtraStarted {"tag":"event_CT Level 6","number":2,"extra1":"","extra2":""})"}},
        {[&] { unused.TrackItem("item_saw", GameItemSourceType::Ads, 4, Json::Object()); },
         {R"(trackEvent {"eventName":"item","eventParam1":4,"eventParam2":2,"eventExtra1":"item_saw","eventExtra2":"{}"})"}},
        {[&] { unused.TrackItemLoss("item_saw", GameItemSourceType::Free, 1); },
         {R"(trackEvent {"eventName":"item_loss","eventParam1":1,"eventParam2":1,"eventExtra1":"item_saw","eventExtra2":""})"}},
        {[&] { unused.TrackLivesOutcome(3, 3, "map"); },
         {R"(trackEvent {"eventName":"lives_outcome","eventParam1":3,"eventParam2":3,"eventExtra1":"map"})",
          R"(trackEvent {"eventName":"lives_loss"})"}},
        {[&] { unused.TrackLivesOutcome(3, 4, "map"); },
         {R"(trackEvent {"eventName":"lives_outcome","eventParam1":3,"eventParam2":4,"eventExtra1":"map"})"}},
        {[&] { unused.TrackOfferList({"a", "b", "c"}); },
         {R"(trackEvent {"eventName":"offers","eventExtra1":"a,b,c"})"}},
        {[&] { unused.TrackOfferShown("spring", "shop", 60); },
         {R"(trackEvent {"eventName":"offer_shown","eventParam1":60,"eventExtra1":"spring","eventExtra2":"shop"})"}},
        {[&] { analytics.TrackTutorialStep("hexes", 12); },
         {R"(trackTutorialStep {"tutorialName":"hexes","stepName":"12"})"}},
        {[&] { analytics.TrackSoftIncome("city", "coins", 5, 20); },
         {R"(trackSoftIncome {"amount":5,"total":20,"place":"city","extra":"coins"})"}},
        {[&] { unused.TrackCloudStorageReadError(""); },
         {R"(trackEvent {"eventName":"vrk_read_storage_error","eventExtra1":"{\"vrk_id\":null}"})"}},
        {[&] { unused.TrackCloudAuth(CloudPlatformType::GPGS, "me", ""); },
         {R"(trackEvent {"eventName":"nakama_token","eventExtra1":"me"})",
          R"(trackEvent {"eventName":"vrk_auth_nakama","eventExtra1":"{\"type\":\"gpgs\",\"vrk_id\":\"me\"}"})"}},
        {[&] { unused.TrackCloudSelectProgress(CloudResult::Server, ""); },
         {R"(trackEvent {"eventName":"vrk_select_progress","eventExtra1":"{\"result\":\"server\",\"vrk_id\":\"me\"}"})"}},
        {[&] { unused.TrackInGameEventResult("CT", 90, "last", "won", Json::Object({{"rank", 1}})); },
         {R"(trackEvent {"eventName":"event_result","eventParam1":0,"eventExtra1":)"
          R"("{\"rank\":1,\"event_name\":\"CT\",\"event_time\":90,\"completion_type\":\"won\"}","eventExtra2":"last"})"}},
        {[&] { unused.TrackMigrationToLocalStorageFailed(""); },
         {R"(trackEvent {"eventName":"ls_migration_failed","eventExtra1":"{}"})"}},
    };
    for (auto& [track, expected] : cases) {
        lines.clear();
        track();
        EXPECT_EQ(lines, expected);
    }
}

TEST_F(AnalyticsTest, ThePlayerMayForbidIt) {
    unused.TrackScreen("shop");
    consent.RevokeGdprConsent();
    unused.TrackScreen("settings");
    EXPECT_EQ(lines, Lines{R"(trackScreen {"screen":"shop"})"});

    std::ifstream log(folder.Path() / "analytics.log");
    std::string line;
    EXPECT_TRUE(std::getline(log, line));
    EXPECT_THAT(line, testing::EndsWith(lines[0]));
    EXPECT_FALSE(std::getline(log, line));
}

TEST_F(AnalyticsTest, WhatThePlayerMayHaveForbiddenStaysForbidden) {
    files.WriteData("preferences.json", R"({"GdprConsent": )");
    for (int start = 0; start < 2; ++start) {
        Log::Capture warnings;
        Preferences damaged(files);
        EXPECT_FALSE(GDPRManager(damaged, settings).GetGdprStatus());
        damaged.SetInt("HapticKey", start);
    }
}

}  // namespace
}  // namespace mapwright
