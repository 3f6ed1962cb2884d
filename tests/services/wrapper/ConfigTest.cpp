#include "LocalServer.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Record.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/flow/Loop.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/InternetReachabilityManager.h"
#include "services/wrapper/PublisherSettings.h"
#include "services/wrapper/WebRequestExtensions.h"

#include <gmock/gmock.h>

namespace mapwright {
namespace {

template <class T>
Flow<> Take(Flow<T> flow, std::optional<T>& result) {
    result = co_await std::move(flow);
}

class ConfigTest : public testing::Test {
protected:
    TemporaryFolder folder;
    Loop loop;
    Scope scope;
    Files files{folder.Path()};
    Preferences preferences{files};
    PublisherSettings settings{.applicationVersion = "1.12.0", .appKey = "abcdefg"};

    template <class T>
    T Wait(Flow<T> flow) {
        std::optional<T> result;
        scope.Start(Take(std::move(flow), result));
        EXPECT_TRUE(loop.RunUntil([&] { return result.has_value(); }));
        return result.value_or(T());
    }
};

TEST_F(ConfigTest, DocumentsOfTheRecordCanBeRead) {
    ConfigManager manager(files, preferences, settings);
    int documents = 0;
    auto check = [&](std::string_view name, auto& value) {
        if constexpr (std::is_same_v<decltype(value), std::string&>) {
            std::string error;
            EXPECT_TRUE(value.empty() || Json::Parse(value, &error)) << name << ": " << error;
            documents += !value.empty();
        }
    };
    manager.GetConfig().Fields(check);
    EXPECT_EQ(documents, std::ssize(files.List("Assets/Config")));
    const auto tools = Json::Parse(files.TryRead("Assets/Settings/Inventory.json").value()).value();
    EXPECT_EQ(Json::Parse(manager.GetConfig().inventoryUpgradesInfo).value()["inventoryItemUpgradeInfos"].Size(),
              tools["items"].Size());
    EXPECT_EQ(manager.GetConfigVersion(), "1.12.0.0");
}

TEST_F(ConfigTest, AFileBesideTheSavesChangesFields) {
    files.WriteData("KwoWrapperGameConfig.json",
                    R"({"game_settings": {"boosterMaxCount": 7, "shopGroup": {"VisibleItems": ["Coins"]}}})");
    ConfigManager changed(files, preferences, settings);
    EXPECT_EQ(changed.GetConfig().boosterMaxCount, 7);
    EXPECT_EQ(changed.GetConfig().shopGroup, R"({"VisibleItems":["Coins"]})");

    files.WriteData("KwoWrapperGameConfig.json",
                    R"({"game_settings": {"boosterMaxCount": "many", "priceEpicChets": 2, "priceEpicChest": 1}})");
    Log::Capture log;
    ConfigManager manager(files, preferences, settings);
    EXPECT_EQ(manager.GetConfig().boosterMaxCount, 5);
    EXPECT_EQ(manager.GetConfig().priceEpicChest, 1) << "one mistake costs one field";
    EXPECT_TRUE(log.Contains("boosterMaxCount"));
    EXPECT_TRUE(log.Contains("priceEpicChets"));

    files.WriteData("KwoWrapperGameConfig.json",
                    "{\"game_settings\": {\n\"hubConfig\": {\"a\": 1},\n\"shopGroup\": {\n\"VisibleItem\": []}}}");
    const auto shopGroup = Json::Parse(ConfigManager(files, preferences, settings).GetConfig().shopGroup);
    EXPECT_EQ(shopGroup.value()["VisibleItem"].Line(), 4);
    EXPECT_TRUE(log.Contains("\"hubConfig\" here (line 2)"));

    files.WriteData("KwoWrapperGameConfig.json",
                    "{\"game_settings\": {\"boosterMaxCount\": 7,\n\"boosterMaxCount\": 8}}");
    EXPECT_EQ(ConfigManager(files, preferences, settings).GetConfig().boosterMaxCount, 8);
    EXPECT_TRUE(log.Contains("\"boosterMaxCount\" stands here twice (line 2)"));

    for (auto* misplaced : {R"({"boosterMaxCount": 7})", R"({"game_settings": [{"boosterMaxCount": 7}]})"}) {
        files.WriteData("KwoWrapperGameConfig.json", misplaced);
        log.Take();
        EXPECT_EQ(ConfigManager(files, preferences, settings).GetConfig().boosterMaxCount, 5);
        EXPECT_EQ(log.Take().size(), 1u) << misplaced;
    }
}

TEST_F(ConfigTest, NoMapStartsWhileTheShippedNumbersCantBeRead) {
    folder.Write("assets/Settings/GameConfig.json", R"({"boosterMaxCount": )");
    Log::Capture log;
    const Files ownFiles(folder.Path(), folder.Path() / "assets");
    ConfigManager manager(ownFiles, preferences, settings);
    EXPECT_THROW(manager.RequireShipped(), std::runtime_error);
    folder.Write("assets/Settings/GameConfig.json", R"({"boosterMaxCount": 8})");
    manager.RequireShipped();
    EXPECT_EQ(manager.GetConfig().boosterMaxCount, 8);
}

TEST_F(ConfigTest, ADocumentIsTheFileOfItsNameUntilItIsTuned) {
    folder.Write("assets/Config/hubConfigJson.json", "[1]");
    folder.Write("assets/Config/offersData.json", "[2]");
    files.WriteData("KwoWrapperGameConfig.json", R"({"game_settings": {"offersData": [4]}})");
    folder.Write("assets/Settings/GameConfig/shopGroup.json", "[5]");
    folder.Write("assets/Settings/GameConfig/shopGroup.json~", "[\"as it was before\"]");
    folder.Write("assets/Settings/GameConfig/levelChian.json", "[6]");
    folder.Write("assets/Settings/GameConfig/levelChain.json.txt", "[7]");
    const Files ownFiles(folder.Path(), folder.Path() / "assets");
    Log::Capture log;
    ConfigManager manager(ownFiles, preferences, settings);
    EXPECT_EQ(manager.GetConfig().hubConfigJson, "[1]");
    EXPECT_EQ(manager.GetConfig().offersData, "[4]");
    EXPECT_EQ(manager.GetConfig().shopGroup, "[5]");
    EXPECT_TRUE(log.Contains("levelChian.json changes nothing"));
    EXPECT_TRUE(log.Contains("levelChain.json.txt changes nothing"));
    EXPECT_FALSE(log.Contains("json~"));
}

TEST_F(ConfigTest, ADocumentThatNobodyCouldTuneStopsTheGame) {
    ConfigManager manager(files, preferences, settings);
    EXPECT_EQ(manager.GetConfig().Document("shopGroup"), manager.GetConfig().shopGroup);
    EXPECT_THROW((void)manager.GetConfig().Document("albumJson"), std::logic_error);
}

TEST_F(ConfigTest, ADownloadIsTriedAsOftenAsAsked) {
    LocalServer broken("", "500 Broken"), sound("texts");
    EXPECT_FALSE(Wait(TryDownloadData(sound.Address(), 0)).succeeded);
    EXPECT_EQ(Wait(TryDownloadData(broken.Address(), 3)).errorMessage, "HTTP 500");
    EXPECT_EQ(broken.Requests().size(), 3);

    settings.configurationService = sound.Address();
    EXPECT_EQ(Wait(TryDownloadConfig(settings, 7, 3)).data, "texts");
    EXPECT_THAT(sound.Requests(), testing::ElementsAre(testing::ContainsRegex(
                                      "^GET /config/abcdefg.version=1.12.0&mervox=7&embedded=1&_=[1-8][0-9]{8} ")));
    settings.applicationVersion = "1.2.3.4";
    EXPECT_THAT(GetConfigUrl(settings, 7), testing::Not(testing::HasSubstr("embedded")));
}

TEST_F(ConfigTest, VersionAndRecordAreFetchedTogether) {
    LocalServer server(R"({"game_settings": {"boosterMaxCount": 9}, "runtime": {"segment": 4},
                           "Versions": [{"Version": "1.12.0.4"}, {"Version": "1.12.0.8"}], "game_mesages": []})");
    settings.configurationService = server.Address();
    Log::Capture log;
    ConfigManager manager(files, preferences, settings);
    EXPECT_EQ(manager.GetConfig().boosterMaxCount, 5);
    loop.Step();
    EXPECT_EQ(manager.GetConfig().boosterMaxCount, 9);
    EXPECT_TRUE(log.Contains("nothing is called \"game_mesages\" here (line 2)"));
    EXPECT_EQ(manager.GetConfigVersion(), "1.12.0.4");
    EXPECT_THAT(server.Requests().at(0), testing::StartsWith("GET /config/abcdefg?version=1.12.0&device_id="));

    EXPECT_THAT(Wait(manager.GetConfigVersions()), testing::ElementsAre("1.12.0.4", "1.12.0.8"));
    EXPECT_FALSE(Wait(manager.SetConfigVersion("1.12.0.8"))) << "the service still sends the other one";
    EXPECT_THAT(server.Requests().at(3), testing::StartsWith("POST /debug/bind-config/abcdefg?"));
    EXPECT_FALSE(Wait(manager.SetConfigVersion("2")));
    EXPECT_TRUE(log.Contains("Version not found: 2"));
}

TEST_F(ConfigTest, WhatWasFetchedHoldsWithoutANetworkUntilTheGameIsUpdated) {
    auto start = [this] {
        ConfigManager manager(files, preferences, settings);
        const auto atOnce = manager.GetConfig().boosterMaxCount;
        loop.Step();
        return std::pair(atOnce, manager.GetConfigVersion());
    };
    auto server =
        std::make_unique<LocalServer>(R"({"game_settings": {"boosterMaxCount": 9}, "runtime": {"segment": 4}})");
    settings.configurationService = server->Address();
    EXPECT_EQ(start(), std::pair(5, std::string("1.12.0.4")));
    server.reset();
    Log::Capture log;
    EXPECT_EQ(start(), std::pair(9, std::string("1.12.0.4")));
    settings.applicationVersion = "1.13.0";
    EXPECT_EQ(start(), std::pair(5, std::string("1.13.0.0")));
}

TEST_F(ConfigTest, AServiceMayBeNamedWithoutItsLastSlash) {
    settings =
        ReadJson<PublisherSettings>(R"({"configurationService": "http://a/b", "localizationService": "http://c/"})");
    EXPECT_EQ(settings.configurationService, "http://a/b/");
    EXPECT_EQ(settings.localizationService, "http://c/");
}

TEST_F(ConfigTest, WithoutThePlayersConsentNothingTellsWhoAsks) {
    LocalServer server(R"({"Versions": [{"Version": "1.12.0.8"}]})");
    settings.configurationService = server.Address();
    GDPRManager(preferences, settings).RevokeGdprConsent();
    ConfigManager manager(files, preferences, settings);
    loop.Step();
    EXPECT_THAT(server.Requests().at(0), testing::StartsWith("GET /config/abcdefg?version=1.12.0 "));
    Log::Capture log;
    EXPECT_FALSE(Wait(manager.SetConfigVersion("1.12.0.8")));
    EXPECT_EQ(server.Requests().size(), 1u);
    EXPECT_TRUE(log.Contains("consent"));
}

TEST_F(ConfigTest, AnAnswerThatIsFarTooLongChangesNothing) {
    LocalServer server(R"({"game_settings": {"boosterMaxCount": 9, "a": ")" + std::string(5 << 20, 'a') + R"("}})");
    settings.configurationService = server.Address();
    Log::Capture log;
    ConfigManager manager(files, preferences, settings);
    loop.Step();
    EXPECT_EQ(manager.GetConfig().boosterMaxCount, 5);
    EXPECT_TRUE(log.Contains("longer than 4 MB"));
}

TEST_F(ConfigTest, AFailedFetchChangesNothing) {
    for (auto [answer, told] :
         {std::pair(R"(["boosterMaxCount"])", "gave no object"), {"{\n\"runtime\": }", "line 2"}}) {
        LocalServer server(answer);
        settings.configurationService = server.Address();
        Log::Capture log;
        ConfigManager manager(files, preferences, settings);
        loop.Step();
        EXPECT_EQ(manager.GetConfigVersion(), "1.12.0.0");
        EXPECT_EQ(manager.GetConfig().boosterMaxCount, 5);
        EXPECT_TRUE(log.Contains(told)) << told;
    }
}

TEST_F(ConfigTest, AnyAnswerMeansAConnection) {
    LocalServer server("", "503 Service Unavailable");
    const std::pair<std::string, NetworkReachability> cases[] = {
        {"", NetworkReachability::LocalAreaNetwork},
        {server.Address() + "generate_204", NetworkReachability::LocalAreaNetwork},
        {"http://127.0.0.1:1/", NetworkReachability::NotReachable}};
    for (auto& [address, expected] : cases) {
        settings.connectivityCheck = address;
        InternetReachabilityManager manager(settings);
        EXPECT_FALSE(manager.IsInternetStatusChecked());
        scope.Start(manager.CheckInternetConnection());
        loop.Step();
        EXPECT_TRUE(manager.IsInternetStatusChecked());
        EXPECT_EQ(manager.GetNetworkReachability(), expected) << address;
    }
}

}  // namespace
}  // namespace mapwright
