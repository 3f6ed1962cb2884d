// Makes levels from their plans in tools/content/levels.json: make_level ["Level 31" ...]. It lays out their maps and
// settings, with provisional goals, upgrades and prices; play_chain --fit sets the final ones. Goals and upgrades stay
// if the buildings do, and prices if the number of sectors does. Pictures of the levels go to build/levels.
// make_level --maps ["Level 31" ...] does the same without drawing them.
// make_level --sheet FILE.png ["Level 31" ...] draws islands side by side.
// make_level --villages ["Level 31" ...] only places the villages and the signs of regions again.
// make_level --capture ["CT Level 1" ...] makes the levels of the territory event from
// tools/content/capture_levels.json.
#include <cstdio>
#include <set>

#include "Arguments.h"
#include "app/StartGame.h"
#include "content/workshop/CaptureWorkshop.h"
#include "content/workshop/LevelDescription.h"
#include "content/workshop/LevelWorkshop.h"
#include "content/workshop/PriceWorkshop.h"
#include "content/workshop/Sheet.h"
#include "content/workshop/Villages.h"
#include "content/workshop/WriteText.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Application.h"
#include "features/guides/OnlyGuides.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/ids/ContentNames.h"
#include "world/connections/DragCamera.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"

using namespace mapwright;

namespace {

void WriteContent(const std::string& address, const auto& record, JsonStyle style = JsonStyle::Compact) {
    WriteText(address, WriteJson(record, style));
}

void ShowWholeMap(DragCamera& camera, const Map& map) {
    Vec2 low, high;
    for (auto& tile : map.Tiles()) {
        const Vec2 place = hexLayout.HexToPixel(tile.hex);
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    const Vec3 corners[] = {{low.x - 2, 0, low.y - 2}, {high.x + 2, 0, high.y + 2}};
    camera.SetClampEnabled(false);
    camera.SetCameraSize(camera.CalculateSizeForBoundVisibility(corners, 0));
    camera.MoveCameraToHex(hexLayout.PixelToHex((low + high) / 2));
}

// Draws the level as the player sees it at the start, from far above.
void DrawLevel(const std::string& name) {
    TemporaryFolder data;
    std::filesystem::create_directories("build/levels");
    Application application({.screen = {.mode = ScreenMode::Headless}, .dataFolder = data.Path()});
    StartGame(application, {.gameplay = {OnlyGuides({})}});
    if (!ReachMap(application)) {
        std::puts("The game doesn't start.");
        return;
    }
    application.scenes.Active()->container.Get<MapComposer>().FinishLevel();
    application.scenes.Active()->container.Get<MainLevelRepository>().SetCurrentLevel(name);
    application.container.Get<SceneManagerService>().RestartCurrentScene();
    application.loop.Run(5);
    auto& scene = application.scenes.Active()->container;
    ShowWholeMap(scene.Get<DragCamera>(), scene.Get<Map>());
    application.loop.Run(1);
    if (!application.SavePicture(fmt::format("build/levels/{}.png", name))) std::puts("It can't be drawn.");
}

void Keep(const LevelData& level, std::vector<LevelData>& levels) {
    const auto known = std::ranges::find(levels, level.name, &LevelData::name);
    (known != levels.end() ? *known : levels.emplace_back()) = level;
}

// All buildings except villages, which no goal names.
std::string BuildingsOf(MapData map, const GameSettings& settings) {
    const auto village = BuildingSettingProvider::ForMainMap(settings).GetByType(BuildingTypes::Village)->guid;
    std::erase_if(map.buildings, [&](auto& building) { return building.resourceType == village; });
    return WriteJson(map.buildings);
}

// Goals and upgrades belong to the buildings of a map: if those change, only the rocket has goals at first.
void MakeMap(const LevelPlan& plan, GameSettings& settings) {
    const Files files;
    const auto draft = LayOutLevel(plan, settings);
    const auto address = Constants::Path::MainLevelRelativePath(plan.name);
    const auto known = files.TryRead(address);
    WriteContent(address, draft.map);
    if (!known || BuildingsOf(MapData::Parse(*known, plan.name), settings) != BuildingsOf(draft.map, settings)) {
        WriteContent(Constants::Path::MainGoalsRelativePath(plan.name), draft.goals);
        WriteText(Constants::Path::MainSoftUpgradeRelativePath(plan.name), "[]");
    }
    const auto prices = Constants::Path::MainSectorInfoRelativePath(plan.name);
    if (ReadJson<std::vector<SectorInfo>>(files.TryRead(prices).value_or("[]")).size() != plan.sectors.size())
        WriteContent(prices, PriceSectors(static_cast<int>(plan.sectors.size())));
    Keep(draft.settings, settings.levels.mainLevels);
    WriteContent("Assets/Settings/Levels.json", settings.levels, JsonStyle::Indented);
    std::printf("%s: %zu hexes, %zu buildings\n", plan.name.c_str(), draft.map.tiles.size(),
                draft.map.buildings.size());
}

void MakeLevel(const LevelPlan& plan, GameSettings& settings) {
    MakeMap(plan, settings);
    DrawLevel(plan.name);
}

void MakeCaptureLevel(const CapturePlan& plan, GameSettings& settings) {
    const auto draft = LayOutCaptureLevel(plan, settings);
    WriteContent(Constants::Path::CaptureTerritoriesRelativePath(plan.name), draft.map);
    Keep(draft.settings, settings.levels.ctLevels);
    WriteContent("Assets/Settings/Levels.json", settings.levels, JsonStyle::Indented);
    std::printf("%s: %zu hexes, %zu buildings\n", plan.name.c_str(), draft.map.tiles.size(),
                draft.map.buildings.size());
}

void RenewVillages(const LevelPlan& plan, GameSettings& settings) {
    const auto address = Constants::Path::MainLevelRelativePath(plan.name);
    auto map = MapData::Parse(Files().TryRead(address).value(), plan.name);
    PlaceVillages(map, plan, BuildingSettingProvider::ForMainMap(settings));
    WriteContent(address, map);
    PlaceSigns(std::ranges::find(settings.levels.mainLevels, plan.name, &LevelData::name)->sectors, map);
    WriteContent("Assets/Settings/Levels.json", settings.levels, JsonStyle::Indented);
}

}  // namespace

int main(int count, char** words) try {
    Arguments arguments(count, words);
    Files files;
    auto settings = GameSettings::Load(files);
    if (const auto picture = arguments.After<std::string>("--sheet")) {
        std::set<std::string> names;
        for (auto& level : arguments.Choose(settings.levels.mainLevels, &LevelData::name)) names.insert(level.name);
        DrawSheet(*picture, names);
        return 0;
    }
    if (arguments.Take("--capture")) {
        const auto plans = ReadJson<std::vector<CapturePlan>>(ReadFile("tools/content/capture_levels.json").value());
        for (auto& plan : arguments.Choose(plans, &CapturePlan::name)) MakeCaptureLevel(plan, settings);
        return 0;
    }
    auto* const make = arguments.Take("--maps") ? MakeMap : arguments.Take("--villages") ? RenewVillages : MakeLevel;
    std::string mistake;
    auto plans = TryReadJson<std::vector<LevelPlan>>(ReadFile("tools/content/levels.json").value(), &mistake);
    if (!plans) {
        std::printf("tools/content/levels.json: %s\n", mistake.c_str());
        return 1;
    }
    std::erase_if(*plans, [](auto& plan) { return plan.sectors.empty(); });  // those are drawn by hand
    int failures = 0;
    for (auto& plan : arguments.Choose(*plans, &LevelPlan::name)) try {
            make(plan, settings);
        } catch (const std::runtime_error& error) {
            std::printf("%s\n", error.what());
            ++failures;
        }
    return failures > 0;
} catch (const std::runtime_error& error) {
    std::printf("%s\n", error.what());
    return 1;
}
