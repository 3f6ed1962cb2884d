#pragma once
#include <map>
#include <span>
#include <string>
#include <string_view>

namespace mapwright {

class Files;

// The texts that players read, by their keys.
class LocalizationManager {
public:
    explicit LocalizationManager(const Files& files);
    ~LocalizationManager();
    LocalizationManager(const LocalizationManager&) = delete;
    LocalizationManager& operator=(const LocalizationManager&) = delete;

    bool Has(std::string_view key) const { return texts_.contains(key); }
    // The values take the places {1} to {5}. A key without a text stands for itself.
    std::string GetLocalizedString(std::string_view key, std::span<const std::string_view> values = {}) const;

private:
    std::map<std::string, std::string, std::less<>> texts_;
};

}  // namespace mapwright
