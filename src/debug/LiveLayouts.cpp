#include "debug/LiveLayouts.h"

#include "engine/data/Files.h"
#include "engine/flow/Loop.h"
#include "engine/run/Scenes.h"
#include "engine/widgets/Layouts.h"
#include "shell/ui/ScreenStack.h"

namespace mapwright {

LiveLayouts::LiveLayouts(const Files& files, Layouts& layouts, Scenes& scenes)
    : files_(files), layouts_(layouts), scenes_(scenes) {
    scope_.Start(Watch());
}

Flow<> LiveLayouts::Watch() {
    constexpr auto folder = "Assets/Layouts";
    for (auto seen = files_.LastSaved(folder);;) {
        co_await Seconds(0.5f);
        const auto saved = files_.LastSaved(folder);
        if (std::exchange(seen, saved) == saved) continue;
        layouts_.Forget();
        auto* scene = scenes_.Active();
        if (auto* windows = scene ? scene->container.TryGet<ScreenStack>() : nullptr) windows->Reload();
    }
}

}  // namespace mapwright
