#pragma once
#include "app/LevelWithoutWindow.h"

namespace mapwright {

// A level of the territory event with its bots and nothing to look at. They have been alone with it for so many
// seconds: since the event began, or since it was saved.
class CaptureWithoutWindow : public LevelWithoutWindow {
public:
    CaptureWithoutWindow(std::string_view levelName, const Files& files, std::int64_t secondsAway,
                         const std::function<void(KwoWrapperGameConfig&)>& tune = {});
};

}  // namespace mapwright
