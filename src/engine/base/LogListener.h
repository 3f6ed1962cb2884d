#pragma once
#include <functional>

#include "engine/base/Log.h"

namespace mapwright {

// Hears every line of the log while it lives, on the thread that writes it, one at a time. It must not log itself.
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
