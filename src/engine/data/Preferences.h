#pragma once
#include <string>
#include <string_view>

#include "engine/data/Json.h"

namespace mapwright {

class Files;

// Small settings that outlive the game's saves. Every change is saved at once.
class Preferences {
public:
    explicit Preferences(const Files& files);

    int GetInt(std::string_view key, int fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;

    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value) { Set(key, value); }

    bool Has(std::string_view key) const;
    // If the file couldn't be read, tries again. Returns false if it still can't be read; until it can, no change is
    // saved.
    bool TryReach();
    // Whether the file can't be read now or was once damaged: a setting that is missing here may have been set.
    bool HaveLostSome() const { return isOutOfReach_ || Has(lostKey); }

    // All settings. `ReplaceAll` saves them together, so that the file never holds part of a change.
    const Json& All() const { return values_; }
    void ReplaceAll(Json values);

private:
    void Read();
    void Set(std::string_view key, Json value);
    void Save();

    static constexpr std::string_view lostKey = "WereUnreadable";
    const Files& files_;
    Json values_ = Json::Object();
    bool isOutOfReach_ = false;  // the file exists but can't be read now, so it isn't overwritten either
};

}  // namespace mapwright
