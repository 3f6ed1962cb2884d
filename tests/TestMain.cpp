#include <gtest/gtest.h>

#include "engine/base/Log.h"

namespace {

// A test that lets a warning or an error pass unannounced fails: announce it with a Log::Capture and check its lines.
class NoUnannouncedWarnings : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { capture_.emplace(); }
    // The last listener hears first of a test's end, while a failure still counts.
    void OnTestEnd(const testing::TestInfo&) override {
        for (auto& line : capture_->Take())
            if (line.level != mapwright::LogLevel::Info) ADD_FAILURE() << "unannounced: " << line.text;
        capture_.reset();
    }
    std::optional<mapwright::Log::Capture> capture_;
};

}  // namespace

int main(int argc, char** argv) {
    // Tests need neither display nor sound card.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("ALSOFT_DRIVERS", "null", 1);
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new NoUnannouncedWarnings);
    return RUN_ALL_TESTS();
}
