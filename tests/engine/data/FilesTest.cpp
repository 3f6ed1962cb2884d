#include "engine/data/Files.h"

#include <gmock/gmock.h>

#include <fstream>
#include <thread>

#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class FilesTest : public testing::Test {
protected:
    FilesTest() {
        folder.Write("assets/Levels/Level 1.json", "{}");
        folder.Write("assets/Levels/Empty.json", "");
        for (auto* kept : {"Empty.json~", ".Empty.json.swp", "._Empty.json", "#Empty.json#", "Empty.json.bak"})
            folder.Write(fmt::format("assets/Levels/{}", kept), "{}");
        folder.Write("secret", "mine");
    }
    TemporaryFolder folder;
    Files files{folder.Path() / "data", folder.Path() / "assets"};
};

TEST_F(FilesTest, ContentIsReadByAddress) {
    EXPECT_EQ(files.Read("Assets/Levels/Level 1.json", "test"), "{}");
    EXPECT_EQ(files.Read("Assets/Levels/Empty.json", "test"), "");
    EXPECT_THAT(files.List("Assets/Levels"), ElementsAre("Assets/Levels/Empty.json", "Assets/Levels/Level 1.json"));
    EXPECT_FALSE(files.TryRead("Assets/Levels/Level 2.json"));
    EXPECT_FALSE(files.TryRead("Assets/Levels"));

    Log::Capture log;
    EXPECT_FALSE(files.Read("Assets/Levels/Level 2.json", "LevelRepository"));
    EXPECT_TRUE(log.Contains("Assets/Levels/Level 2.json is missing, asked for by LevelRepository"));
}

TEST_F(FilesTest, AnAddressNeverLeavesTheContentFolder) {
    for (std::string address : {"Assets/../secret", "Assets/Levels/../../secret", "../secret", "secret", "",
                                "Assets//etc/hostname", "/etc/hostname"}) {
        Log::Capture log;
        EXPECT_FALSE(files.Read(address, "test")) << address;
        EXPECT_EQ(log.Take().size(), 1u) << address;
    }
}

// Files in a synchronised folder come and go like this.
TEST_F(FilesTest, AFileThatComesAndGoesCanBeAskedForAtAnyMoment) {
    const auto path = folder.Path() / "guest";
    std::jthread guest([&](const std::stop_token& stop) {
        while (!stop.stop_requested()) {
            std::ofstream(path) << "text";
            std::filesystem::remove(path);
        }
    });
    for (int i = 0; i < 20'000; ++i) EXPECT_LE(ReadFile(path).value_or("").size(), 4u);
}

TEST_F(FilesTest, PreferencesSaveThemselves) {
    {
        Preferences preferences(files);
        EXPECT_EQ(preferences.GetInt("HapticKey", 1), 1);
        preferences.SetInt("HapticKey", 0);
        preferences.SetFloat("level", 0.3f);
        preferences.SetText("profile", "{\"name\":\"Ö\"}");
    }
    Preferences preferences(files);
    EXPECT_EQ(preferences.GetInt("HapticKey", 1), 0);
    EXPECT_FLOAT_EQ(static_cast<float>(preferences.All()["level"].AsFloat().value_or(0)), 0.3f);
    EXPECT_EQ(preferences.GetText("profile"), "{\"name\":\"Ö\"}");
    EXPECT_EQ(preferences.GetInt("profile", 7), 7);
    EXPECT_FALSE(preferences.Has("old"));

    Log::Capture log;
    files.WriteData("preferences.json", "{\"HapticKey\": 0");
    EXPECT_EQ(Preferences(files).GetInt("HapticKey", 1), 1);
    EXPECT_TRUE(log.Contains("preferences.json can't be read, so it begins anew"));
    EXPECT_EQ(files.ReadData("preferences.json.damaged"), "{\"HapticKey\": 0");
}

}  // namespace
}  // namespace mapwright
