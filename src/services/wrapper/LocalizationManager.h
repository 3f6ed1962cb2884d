#pragma once
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/data/Json.h"
#include "engine/flow/Scope.h"
#include "services/wrapper/SystemLanguage.h"

namespace mapwright {

class ConfigManager;
class Files;
class Preferences;
struct PublisherSettings;
class Stage;

// The texts that players read, by their keys. Each room has a file of {"key": "text"} for each language, like
// Assets/Texts/uk/hub.json. A table beside the player's saves adds to them and changes them, for those who translate:
// KwoWrapperLocalization.Json.json, or KwoWrapperLocalization.Csv.csv with a row for each key. So do texts that the
// publisher's service sends.
class LocalizationManager {
public:
    LocalizationManager(const Files& files, Preferences& preferences, Stage& stage, ConfigManager& config);
    ~LocalizationManager();
    LocalizationManager(const LocalizationManager&) = delete;
    LocalizationManager& operator=(const LocalizationManager&) = delete;

    bool Has(std::string_view key) const { return messages_.contains(key); }
    // The values take the places {1} to {5}; the place of one without a text at all stays. What a language lacks is
    // told in English, and a key without a text stands for itself.
    std::string GetLocalizedString(std::string_view key, std::span<const std::string_view> values = {}) const;

    SystemLanguage GetCurrentLanguage() const { return language_; }
    bool Speaks(SystemLanguage language) const;
    // Kept for the next time. All texts with a key change at once; whoever joins texts himself listens.
    void OverrideSystemLanguage(SystemLanguage language);
    Event<SystemLanguage> LanguageChanged;

    // For translators: gets the table beside the saves anew from the publisher's service. Tells what went wrong, if
    // anything did.
    Flow<std::string> DownloadLocalization(const PublisherSettings& settings, int sdkVersion);

    // For testers. The publisher's newest texts in that language are added when they come, maybe scenes later; a
    // language that the game lacks begins then.
    void ChangeLanguage(SystemLanguage language, const PublisherSettings& settings);

private:
    // A text for each column, "text_en" and so on.
    using Message = std::map<std::string, std::string, std::less<>>;
    using Messages = std::map<std::string, Message, std::less<>>;
    static std::optional<Messages> ReadJsonTable(const Json& document);
    static std::optional<Messages> ReadCsvTable(std::string_view text);
    void AddShipped(const std::string& address);
    bool Add(const std::optional<Messages>& messages);
    std::string TakeOver(const Json& fetched);
    Flow<> FetchLanguage(SystemLanguage language, const PublisherSettings& settings);

    const Files& files_;
    Preferences& preferences_;
    Stage& stage_;
    Messages messages_, shipped_;
    SystemLanguage language_ = SystemLanguage::English;
    Connection fetching_;
    Scope scope_;
};

}  // namespace mapwright
