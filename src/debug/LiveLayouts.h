#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class Files;
class Layouts;
class Scenes;
class Screen;

// For developers: reloads the layouts and all windows whenever a layout file is saved.
class LiveLayouts {
public:
    LiveLayouts(const Files& files, Layouts& layouts, Scenes& scenes, const Screen& screen);

private:
    Flow<> Watch();

    const Files& files_;
    Layouts& layouts_;
    Scenes& scenes_;
    Scope scope_;
};

}  // namespace mapwright
