#include <gtest/gtest.h>

#include "engine/Log.h"

namespace {

// A test that lets a warning or an error pass unannounced fails: announce it with a Log::Capture and check its lines.
class NoUnannouncedWarnings : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { capture_.emplace(); }
    void OnTestEnd(const testing::TestInfo&) override { capture_.reset(); }
    void OnTestPartResult(const testing::TestPartResult&) override {}
    std::optional<mapwright::Log::Capture> capture_;

public:
    void Check() {
        if (!capture_) return;
        for (auto& line : capture_->Take())
            if (line.level != mapwright::LogLevel::Info) ADD_FAILURE() << "unannounced: " << line.text;
    }
};

NoUnannouncedWarnings* warnings = nullptr;

// Runs as the last listener's first word on a test's end, while a failure still counts.
class CheckAtEnd : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { warnings->Check(); }
};

}  // namespace

int main(int argc, char** argv) {
    // Tests need neither display nor sound card.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("ALSOFT_DRIVERS", "null", 1);
    testing::InitGoogleTest(&argc, argv);
    auto& listeners = testing::UnitTest::GetInstance()->listeners();
    warnings = new NoUnannouncedWarnings;
    listeners.Append(warnings);
    listeners.Append(new CheckAtEnd);  // end notices run in reverse order
    return RUN_ALL_TESTS();
}
