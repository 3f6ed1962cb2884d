#pragma once
#include <functional>

#include "engine/base/Log.h"

namespace mapwright {

// While it lives, passes every log line to a function, on the thread that writes the line, one at a time. The function
// must not log anything itself.
class LogListener {
public:
    explicit LogListener(std::function<void(const LogLine&)> hear);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;

private:
    friend class Log;
    std::function<void(const LogLine&)> hear_;
};

}  // namespace mapwright
