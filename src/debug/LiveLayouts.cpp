#include "debug/LiveLayouts.h"

#include "engine/data/Files.h"
#include "engine/device/Screen.h"
#include "engine/flow/Loop.h"
#include "engine/run/Scenes.h"
#include "engine/widgets/Layouts.h"
#include "shell/ui/ScreenStack.h"

namespace mapwright {

LiveLayouts::LiveLayouts(const Files& files, Layouts& layouts, Scenes& scenes, const Screen& screen)
    : files_(files), layouts_(layouts), scenes_(scenes) {
    if (screen.Window()) scope_.Start(Watch());
}

Flow<> LiveLayouts::Watch() {
    const auto lastSaved = [files = files_] { return files.LastSaved("Assets/Layouts"); };
    for (auto seen = co_await OnWorker(lastSaved);;) {
        co_await Seconds(0.5f);
        const auto saved = co_await OnWorker(lastSaved);
        if (std::exchange(seen, saved) == saved) continue;
        layouts_.Forget();
        auto* scene = scenes_.Active();
        if (auto* windows = scene ? scene->container.TryGet<ScreenStack>() : nullptr) windows->Reload();
    }
}

}  // namespace mapwright
