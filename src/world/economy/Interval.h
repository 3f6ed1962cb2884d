#pragma once

namespace mapwright {

// A timer that runs out every `length` seconds of game time.
struct Interval {
    double length;
    double passed = 0;

    // Pass the seconds since the last call.
    bool IsOver(double seconds) {
        passed += seconds;
        if (passed < length) return false;
        passed -= length;
        return true;
    }
};

}  // namespace mapwright
