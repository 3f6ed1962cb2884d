#include <gtest/gtest.h>

#include "app/LevelWithoutWindow.h"
#include "engine/data/TemporaryFolder.h"
#include "features/rewards/chests/ChestItems.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/levels/LevelChain.h"

namespace mapwright {
namespace {

struct Packs {
    std::vector<ChestItems> packs;
    void Fields(RecordFields& field) { field("packs", packs); }
};

// Without its tool a building stops at level 3. `tools/content/chests.py` decides which chest brings which tool.
TEST(ChestTuning, ChestsBringTheToolsOfAnIslandBeforeItBegins) {
    constexpr int chestsOfAnIsland = 8, islands = 28;
    const Files files;
    const auto config = KwoWrapperGameConfig::Load(files);
    const auto settings = GameSettings::Load(files);
    const auto chain = ReadJson<LevelChain>(config.levelChain).NamesAmong(settings.levels.mainLevels);
    const auto packs = ReadJson<Packs>(config.jsonCommonChest).packs;
    std::set<ResourceId> brought;
    for (int place = 1; place < islands; ++place) {
        for (int chest = 0; chest < chestsOfAnIsland * place; ++chest)
            for (auto& card : packs.at(chest).loot) brought.insert(IdToGuidConverter::GetGuid(card.id.Text()));
        const TemporaryFolder folder;
        LevelWithoutWindow island(chain.at(place), Files(folder.Path()), settings, config, place);
        for (auto& building : island.Get<Buildings>().All())
            if (auto* tool = island.Get<InventoryFeature>().TryGetItemByResource(building.data->producedResource))
                EXPECT_TRUE(brought.contains(tool->Key())) << chain.at(place) << " asks for " << tool->settings.title;
    }
}

}  // namespace
}  // namespace mapwright
