#pragma once
#include "app/LevelWithoutWindow.h"

namespace mapwright {

// A level of the territory event with its bots, but without a display. The bots have already been alone on it for
// `secondsAway`, since the event began or since the level was saved.
class CaptureWithoutWindow : public LevelWithoutWindow {
public:
    CaptureWithoutWindow(std::string_view levelName, const Files& files, std::int64_t secondsAway,
                         const std::function<void(KwoWrapperGameConfig&)>& tune = {});
};

}  // namespace mapwright
