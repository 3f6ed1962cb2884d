#include "services/persistence/LevelSlot.h"

#include "CaptureGame.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MapComposer.h"

namespace mapwright {
namespace {

struct FoundShells {
    std::string currentLevelName;
    int count = 0;

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("count", count);
    }
};

struct Beach {
    Beach(SaveService& saves, PlayedLevel& level) : shells(saves, level, "foundShells") {}
    LevelSlot<FoundShells> shells;
};

class LevelSlotTest : public CaptureGame {
protected:
    LevelSlotTest() {
        extra = [](Container& scene) { scene.Bind<Beach>(); };
    }
    int& Shells() { return Get<Beach>().shells->count; }
};

TEST_F(LevelSlotTest, ARecordEndsWithItsLevelAndWithNothingElse) {
    const struct {
        std::string_view after;
        std::function<void()> happen;
        int left;
    } cases[] = {
        {"a pause", [] {}, 3},
        {"the loss of the map's record", [&] { Get<PlayedLevel>().Map()->currentLevelName.clear(); }, 3},
        {"the level, which comes again", [&] { Get<MapComposer>().FinishLevel(); }, 0},
        {"the level", [&] { Get<FinishLevelCommand>().ForceCompleteLevels(1); }, 0},
    };
    Launch();
    for (auto& [after, happen, left] : cases) {
        SCOPED_TRACE(after);
        *Get<Beach>().shells = {};
        Shells() = 3;
        Log::Capture log;
        happen();
        Launch();
        EXPECT_EQ(Shells(), left);
    }
}

TEST_F(LevelSlotTest, ASecondSlotInTheFirstSceneOfALevelFindsWhatTheFirstOneLeft) {
    Launch();
    Get<MapComposer>().FinishLevel();
    Launch();
    for (int count : {0, 1}) {
        LevelSlot<FoundShells> shells(Get<SaveService>(), Get<PlayedLevel>(), "foundShells");
        EXPECT_EQ(shells->count++, count);
    }
}

TEST_F(LevelSlotTest, EachMapHasARecordOfItsOwn) {
    Launch();
    Shells() = 3;
    Enter();
    EXPECT_EQ(std::exchange(Shells(), 5), 0);
    GoTo(Constants::Scene::GAMEPLAY);
    EXPECT_EQ(Shells(), 3);
    Enter();
    EXPECT_EQ(Shells(), 5);
}

}  // namespace
}  // namespace mapwright
