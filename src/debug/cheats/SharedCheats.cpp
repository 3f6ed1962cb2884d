#include "debug/cheats/SharedCheats.h"

#include "debug/cheats/BuildManifest.h"
#include "engine/device/Clipboard.h"
#include "engine/widgets/Visuals.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/DragCamera.h"
#include "world/economy/GpmService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/WalletService.h"
#include "world/levels/LevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

// Appends the versions that the publisher offers to `versions`, which begins with the running one.
Flow<> ListVersions(ConfigManager& config, std::shared_ptr<std::vector<std::string>> versions) {
    for (auto& version : co_await config.GetConfigVersions())
        if (version != config.GetConfigVersion()) versions->push_back(version);
}

Flow<> SetConfig(std::string version, ConfigManager& config, SceneManagerService& scenes) {
    if (co_await config.SetConfigVersion(version)) scenes.RestartCurrentScene();
}

void ShowSectorNumbers(const MapSectors& sectors, WorldSpaceUI& worldSpace, Node& layer) {
    for (int sector = 1; sector <= sectors.MaxSector(); ++sector) {
        const auto place = hexLayout.HexToPixel3(sectors.GetSectorLockPosition(sector));
        auto& follower = worldSpace.RegisterExternalUi([place] { return place; });
        follower.MoveTo(layer);
        auto& text = follower.AddChild(fmt::format("sector {}", sector)).Add<Text>();
        text.text = fmt::to_string(sector);
        text.style.size = 100;
        text.style.color = Color{1, 0, 1, 1};
    }
}

Amount Fitted(std::uint64_t number) {
    return static_cast<Amount>(std::min<std::uint64_t>(number, std::numeric_limits<Amount>::max()));
}

ResourceStorage& StorageOf(const CurrencyField& field, WalletService& wallet) {
    if (auto* storage = wallet.TryGetStorage(field.currency)) return *storage;
    throw Commands::Error(fmt::format("Cant find storage for {}", field.currency.Text()));
}

void Change(ResourceStorage& storage, Amount amount) { amount > 0 ? storage.Add(amount) : storage.Remove(-amount); }

Amount Step(const CurrencyField& field, WalletService& wallet, int way) {
    auto& storage = StorageOf(field, wallet);
    const Amount amount = way > 0 ? field.step : std::min(field.step, storage.Count());
    if (field.source.empty())
        Change(storage, way * amount);
    else if (way > 0)
        wallet.Accrue(PriceAward{field.currency, amount}, field.source);
    else if (amount > 0)
        wallet.Withdraw({field.currency, amount}, field.source);
    return storage.Count();
}

std::vector<std::string> LanguageNames(SystemLanguage current) {
    std::vector<std::string> names{std::string(NameOf(current))};
    for (auto language : projectLanguages)
        if (language != current) names.emplace_back(NameOf(language));
    return names;
}

}  // namespace

void AddRemoteConfigCheats(Cheats& cheats, ConfigManager& config, Preferences& preferences, const Files& files,
                           SceneManagerService& scenes, Scope& scene) {
    const auto versions = std::make_shared<std::vector<std::string>>(1, config.GetConfigVersion());
    auto select = [&](std::string version) { return SetConfig(std::move(version), config, scenes); };
    auto choice = cheat::Dropdown(std::function([versions] { return *versions; }), select, 400);
    // The publisher is asked once, when a tester first sees the row.
    choice.read = [&, versions] {
        scene.Start(ListVersions(config, versions));
        return config.GetConfigVersion();
    };
    cheats.Add("RemoteConfig",
               {{"Versions", cheat::Label(DescribeVersions(config.GetConfigVersion(), BuildManifest::Load(files)))},
                {"Select Version", std::move(choice)},
                {"Copy IDFA", cheat::Button([] { SetClipboardText(IdfaDataProvider::GetIdfa()); })},
                {"Copy IDFV", cheat::Button([&] { SetClipboardText(DeviceId(preferences)); })}});
}

void AddCameraCheats(Cheats& cheats, DragCamera& camera, const MapSectors& sectors, WorldSpaceUI& worldSpace,
                     UiHierarchyProvider& interface) {
    const auto [minimum, maximum] = camera.CameraSizeSettings();
    auto setMinimum = [&](float size) { camera.SetNearFarOrthographicSize({size, camera.CameraSizeSettings().max}); };
    auto setMaximum = [&](float size) { camera.SetNearFarOrthographicSize({camera.CameraSizeSettings().min, size}); };
    const auto areNumbersShown = std::make_shared<bool>(false);
    cheats.Add("Camera", {{"Min camera size", cheat::Slider(1, minimum, minimum, setMinimum)},
                          {"Max camera size", cheat::Slider(maximum, 50, maximum, setMaximum)},
                          {"Show sector number", cheat::Button([&, areNumbersShown] {
                               if (!std::exchange(*areNumbersShown, true))
                                   ShowSectorNumbers(sectors, worldSpace, interface.popups);  // over the locks
                           })}});
}

void AddAdsCheats(Cheats& cheats, IAdsManager& ads) {
    cheats.Add("ADs", {{"Is ads on", cheat::Toggle([&] { return ads.IsRewardedEnable; },
                                                   [&](bool areOn) { ads.SwitchAds(areOn); })}});
}

void AddLeaderboardCheats(Cheats& cheats, LeaderboardEvent& leaderboard) {
    cheats.Add("Leaderboard",
               {{"Collected coins",
                 cheat::Input([&](std::uint64_t coins) { leaderboard.SetDebugCollectedCoins(Fitted(coins)); }),
                 "leaderboard_coins"},
                {"Is Debug Enabled", cheat::Flag(LeaderboardEvent::IsDebugEnabled), "leaderboard_details"}});
}

void OpenFreeHexes(Map& map, OpenHexCommand& open) {
    std::vector<Hex> closed;
    for (auto& tile : map.Tiles())
        if (!tile.locked && !tile.open) closed.push_back(tile.hex);
    for (Hex hex : closed) open.OpenHexForFree(hex, HexGiver::Tester);
}

Cheat CurrencyCheat(CurrencyField field, WalletService& wallet) {
    auto label = field.label;
    return {std::move(label), cheat::Currency([=, &wallet] { return wallet.GetAmount(field.currency); },
                                              [=, &wallet](Amount amount) {
                                                  if (amount > field.largest)
                                                      throw Commands::Error("a number that fits");
                                                  StorageOf(field, wallet).Set(std::max<Amount>(amount, 0));
                                              },
                                              [=, &wallet](int way) { return Step(field, wallet, way); })};
}

Cheat IncomeCheat(const IGpmService& income) {
    return {"GPM",
            cheat::Label([&] { return fmt::format("GPM: {}; Global GPM: {}", income.Gpm(), income.GlobalGpm()); })};
}

Cheat BoostSpeedCheat(BoosterFeature& boosters) {
    return {"Boost speed", cheat::Slider(1, 100, 1, [&](int times) { boosters.DebugSetSpeed(times); })};
}

Cheat LanguageCheat(LocalizationManager& texts, const PublisherSettings& settings, SceneManagerService& scenes) {
    return {"Language", cheat::Dropdown(LanguageNames(texts.GetCurrentLanguage()), [&](const std::string& name) {
                texts.ChangeLanguage(*ParseEnum<SystemLanguage>(name), settings);
                scenes.RestartCurrentScene();
            })};
}

Cheat RestartCheat(MapComposer& map, SceneManagerService& scenes) {
    return {"Restart", cheat::Button([&] {
                map.ClearPlayState();
                scenes.RestartCurrentScene();
            })};
}

Cheat LevelCheat(const std::vector<LevelData>& all, LevelRepository& levels, MapComposer& map,
                 SceneManagerService& scenes) {
    return {"Level file name", cheat::Input([&](const std::string& name) {
                if (!LevelsSettings::Find(all, name)) throw Commands::Error("there is no such level");
                if (name != levels.CurrentLevelName()) map.FinishLevel();
                levels.SetCurrentLevel(name);
                levels.Data().completeLevels.Remove(name);  // the event's map would skip a completed level
                scenes.RestartCurrentScene();
            }),
            "level"};
}

Cheat CopyProgressCheat(SaveService& saves, const DatabaseService& database) {
    return {"Progress to copy buffer", cheat::Button([&] {
                saves.Commit();
                SetClipboardText(database.GetState());
            })};
}

}  // namespace mapwright
