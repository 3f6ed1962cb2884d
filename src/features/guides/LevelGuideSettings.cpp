#include "features/guides/LevelGuideSettings.h"

#include "engine/base/Log.h"
#include "engine/data/AuthoredFile.h"
#include "features/guides/GuideInvoker.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {

std::span<const std::string> LevelGuideSettings::GetGuidesForLevel(std::string_view levelName) const {
    for (auto& level : levelGuidesData)
        if (IsSameLevel(level.levelName, levelName)) return level.availableGuides;
    return {};
}

LevelGuideSettings ReadGuideSettings(Container& scene, std::string_view address) {
    auto settings = ReadAuthoredFile<LevelGuideSettings>(scene.Get<Files>(), address, "GuideManager");
    auto lists = settings.levelGuidesData;
    lists.push_back({{}, settings.levelIndependentGuides});
    const bool isAnyListed =
        !std::ranges::all_of(lists, &std::vector<std::string>::empty, &LevelGuidesData::availableGuides);
    for (auto* guide : scene.GetAll<GuideInvoker>()) {
        auto names = [&](auto& list) { return std::ranges::count(list, guide->invoker) > 0; };
        if (isAnyListed && !guide->invoker.empty() &&
            std::ranges::none_of(lists, names, &LevelGuidesData::availableGuides))
            Log::Warning("GuideManager", "{} doesn't name \"{}\", so it never starts", address, guide->invoker);
    }
    return settings;
}

}  // namespace mapwright
