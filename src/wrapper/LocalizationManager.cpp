#include "wrapper/LocalizationManager.h"

#include "engine/Files.h"
#include "engine/Localization.h"
#include "engine/Record.h"

namespace mapwright {

// From now on everybody's `Localized` asks here.
LocalizationManager::LocalizationManager(const Files& files) {
    constexpr auto address = "Assets/Texts/Texts.json";
    auto messages = ReadJson<Json>(files.Read(address, "LocalizationManager").value_or(""));
    for (auto& message : messages["game_messages"].GetItems())
        texts_[message["code"].AsText().value_or("")] = message["text_en"].AsText().value_or("");
    SetLocalizer([this](auto key, auto values) { return GetLocalizedString(key, values); });
}

LocalizationManager::~LocalizationManager() { SetLocalizer({}); }

std::string LocalizationManager::GetLocalizedString(std::string_view key,
                                                    std::span<const std::string_view> values) const {
    const auto found = texts_.find(key);
    if (found == texts_.end()) return std::string(key);
    auto text = found->second;
    for (std::size_t i = 0; i < values.size(); ++i) {
        const auto mark = fmt::format("{{{}}}", i + 1);
        for (auto at = text.find(mark); at != text.npos; at = text.find(mark, at + values[i].size()))
            text.replace(at, mark.size(), values[i]);
    }
    return text;
}

}  // namespace mapwright
