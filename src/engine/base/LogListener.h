#pragma once
#include <functional>

#include "engine/base/Log.h"

namespace mapwright {

// While it exists, calls a function with every log line, one at a time and on the thread that writes the line. The
// function must not log anything itself.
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
