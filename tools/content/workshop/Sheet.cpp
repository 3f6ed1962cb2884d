#include "content/workshop/Sheet.h"

#include <stdexcept>

#include "app/StartGame.h"
#include "engine/data/Localization.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Application.h"
#include "engine/widgets/Visuals.h"
#include "features/guides/OnlyGuides.h"
#include "features/windows/level_map/LevelMapIconCache.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/levels/LevelChain.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {

void DrawSheet(const std::string& path, const std::set<std::string>& levels) {
    TemporaryFolder data;
    const Files files(data.Path());
    const auto config = KwoWrapperGameConfig::Load(files);
    const auto settings = GameSettings::Load(files);
    auto chain = ReadJson<LevelChain>(config.levelChain).NamesAmong(settings.levels.mainLevels);
    if (!levels.empty()) std::erase_if(chain, [&](auto& name) { return !levels.contains(name); });
    const int count = static_cast<int>(chain.size()), columns = std::min(count, count > 8 ? 9 : 4);
    const int rows = (count + columns - 1) / columns;
    const int width = 2340 / columns, height = width * 5 / 4;

    Application application(
        {.screen = {ScreenMode::Headless, columns * width, rows * height}, .dataFolder = data.Path()});
    StartGame(application, {.gameplay = {OnlyGuides({})}});
    if (!ReachMap(application)) throw std::runtime_error("The game doesn't start.");
    for (auto& node : application.stage.Root().Children()) node->SetActive(false);
    auto& icons = application.scenes.Active()->container.Get<LevelMapIconCache>();

    const Vec2 size = application.stage.Size(),
               cell = size * Vec2{1.f / static_cast<float>(columns), 1.f / static_cast<float>(rows)};
    auto addNode = [&](Vec2 position, Vec2 nodeSize) -> Node& {
        auto& node = application.stage.Root().AddChild();
        node.place = {
            .anchorMin = {0, 1}, .anchorMax = {0, 1}, .pivot = {0, 1}, .position = position, .size = nodeSize};
        return node;
    };
    addNode({}, size).Add<Shape>().style.fill = Color::FromHex(0x4FB0DE);
    for (int number = 0; auto& name : chain) {
        const Vec2 corner = cell * Vec2{static_cast<float>(number % columns), static_cast<float>(-(number / columns))};
        addNode(corner - cell * Vec2{-0.02f, 0.13f}, cell * Vec2{0.96f, 0.87f}).Add<IslandPicture>().island =
            icons.GetOrLoadIcon(name);
        ++number;
        auto& title = addNode(corner, cell * Vec2{1, 0.13f}).Add<Text>();
        auto* level = LevelsSettings::Find(settings.levels.mainLevels, name);
        title.text = fmt::format("{}. {}\n<size=70%>{}", PlaceInChain(name, settings.levels, config) + 1,
                                 Localized(level->mapData.front().headerNameKey), name);
        title.style.size = cell.y * 0.06f;
    }
    application.loop.Run(0.1);
    for (int frame = 0; frame < 2; ++frame) application.Draw();  // pictures are sharp from their second frame on
    if (!application.SavePicture(path)) throw std::runtime_error(path + " can't be written");
}

}  // namespace mapwright
