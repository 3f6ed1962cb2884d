#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace {

// Fails a test with an unannounced warning or error: announce it with a Log::Capture and check its lines.
class NoUnannouncedWarnings : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { capture_.emplace(); }
    // Listeners hear of a test's end in reverse order, so a failure that is added here still reaches the one that
    // prints the results.
    void OnTestEnd(const testing::TestInfo&) override {
        for (auto& line : capture_->Take())
            if (line.level != mapwright::LogLevel::Info) ADD_FAILURE() << "unannounced: " << line.text;
        capture_.reset();
    }
    std::optional<mapwright::Log::Capture> capture_;
};

// A test gets the same random numbers each time, alone or among others. `--gtest_random_seed=N` gives it others.
class SameChanceForEachTest : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        const std::string name = fmt::format("{}.{}", test.test_suite_name(), test.name());
        mapwright::Random::Seed(std::hash<std::string>()(name) + GTEST_FLAG_GET(random_seed));
    }
};

}  // namespace

int main(int argc, char** argv) {
    // Tests need neither display nor sound card.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("ALSOFT_DRIVERS", "null", 1);
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new NoUnannouncedWarnings);
    testing::UnitTest::GetInstance()->listeners().Append(new SameChanceForEachTest);
    return RUN_ALL_TESTS();
}
