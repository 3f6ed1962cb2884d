#include <gtest/gtest.h>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

namespace files = std::filesystem;

std::vector<files::path> FilesBelow(const files::path& folder) {
    std::vector<files::path> found;
    for (auto& entry : files::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) found.push_back(entry.path());
    return found;
}

// If somebody edited a file that a script writes, the script's next run would undo the edit.
TEST(ContentScripts, WriteTheContentAsItIs) {
    TemporaryFolder copy;
    for (auto* folder : {"assets", "tools"}) files::copy(folder, copy.Path() / folder, files::copy_options::recursive);
    const auto untouched = files::file_time_type::clock::now() - std::chrono::hours(1);
    const auto content = FilesBelow(copy.Path() / "assets");
    for (auto& file : content) files::last_write_time(file, untouched);

    int scripts = 0;
    for (auto& entry : files::directory_iterator("tools/content")) {
        if (entry.path().extension() != ".py") continue;
        ++scripts;
        const auto script = entry.path().string();
        EXPECT_EQ(std::system(fmt::format("python3 '{}/{}' >/dev/null", copy.Path().string(), script).c_str()), 0)
            << script;
        int written = 0;
        for (auto& file : FilesBelow(copy.Path() / "assets")) {
            if (files::last_write_time(file) == untouched) continue;
            ++written;
            const auto original = file.lexically_relative(copy.Path());
            EXPECT_TRUE(ReadFile(file) == ReadFile(original))
                << script << " writes another " << original << ": change its tables, run it and commit both";
            files::last_write_time(file, untouched);
        }
        EXPECT_GT(written, 0) << script;
    }
    EXPECT_GT(scripts, 0);
}

}  // namespace
}  // namespace mapwright
