#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class Files;
class Layouts;
class Scenes;

// Whoever works on a window sees it anew whenever a layout file is saved.
class LiveLayouts {
public:
    LiveLayouts(const Files& files, Layouts& layouts, Scenes& scenes);

private:
    Flow<> Watch();

    const Files& files_;
    Layouts& layouts_;
    Scenes& scenes_;
    Scope scope_;
};

}  // namespace mapwright
