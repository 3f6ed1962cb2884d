#pragma once

namespace mapwright {

// Comes round every `length` seconds of game time.
struct Interval {
    double length;
    double passed = 0;

    // Takes the seconds that went by since the last call.
    bool IsOver(double seconds) {
        passed += seconds;
        if (passed < length) return false;
        passed -= length;
        return true;
    }
};

}  // namespace mapwright
