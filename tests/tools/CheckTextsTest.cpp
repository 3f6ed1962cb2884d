#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

// Each case writes one file into a game that has a single text.
TEST(CheckTexts, RefusesTextsThatAreMissingOrDefinedTwice) {
    const struct {
        std::string file, content, complaint;
    } cases[] = {
        {"src/features/hub/HubAnalytics.h", "auto EVENT = \"hub_opened\";", ""},
        {"src/features/events/pass/PassTexts.h", "auto TITLE =\n    \"pass\";", "en lacks pass"},
        {"assets/Layouts/Hub/Market.json", R"({"Text": {"key": "market"}})", "en lacks market"},
        {"assets/Texts/en/offers.json", R"({"sold": "Gone {1}"})", "sold is defined in assets/Texts/en/hub.json and"},
        {"assets/Texts/en/offers.json", R"({"buy": "Buy"})", "uk lacks buy"},
        {"assets/Texts/uk/offers.json", R"({"buy": "Купити"})", "en lacks buy"},
        {"assets/Texts/uk/hub.json", R"({"sold": "Продано"})", "other places"},
        {"assets/Texts/en/offers.json", R"({"buy": "Buy {0}"})", "buy in assets/Texts/en/offers.json has a place {0}"},
        {"assets/Texts/uk/hub.json", "{\"sold\": \"\xCF {1}\"}", "sold in assets/Texts/uk/hub.json isn't UTF-8"},
        {"assets/Texts/en/offers.json", R"({"buy" "Buy"})", "offers.json is no table of texts: line 1"},
    };
    const auto tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "check_texts";
    for (auto& [file, content, complaint] : cases) {
        SCOPED_TRACE(content);
        TemporaryFolder game;
        game.Write("src/features/hub/HubTexts.h", "auto SOLD = \"sold\";");
        game.Write("assets/Texts/en/hub.json", R"({"sold": "Sold {1}"})");
        game.Write("assets/Texts/uk/hub.json", R"({"sold": "Продано {1}"})");
        game.Write(file, content);

        const int status =
            std::system(fmt::format("cd '{}' && '{}' >said", game.Path().string(), tool.string()).c_str());
        EXPECT_EQ(status == 0, complaint.empty());
        EXPECT_THAT(ReadFile(game.Path() / "said").value(), testing::HasSubstr(complaint));
    }
}

}  // namespace
}  // namespace mapwright
