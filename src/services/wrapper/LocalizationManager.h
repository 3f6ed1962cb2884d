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

// The texts that players read, by their keys. Each module has a file of {"key": "text"} for each language, like
// Assets/Texts/uk/hub.json. Translators can add and change texts with a table beside the player's saves:
// KwoWrapperLocalization.Json.json, or KwoWrapperLocalization.Csv.csv with a row for each key. The publisher's service
// can do the same.
class LocalizationManager {
public:
    LocalizationManager(const Files& files, Preferences& preferences, Stage& stage, ConfigManager& config);
    ~LocalizationManager();
    LocalizationManager(const LocalizationManager&) = delete;
    LocalizationManager& operator=(const LocalizationManager&) = delete;

    bool Has(std::string_view key) const { return messages_.contains(key); }
    // Returns the text with {1}, {2} and so on replaced by the values; a null value leaves its placeholder as it is.
    // Falls back to the English text, then to the key itself.
    std::string GetLocalizedString(std::string_view key, std::span<const std::string_view> values = {}) const;

    SystemLanguage GetCurrentLanguage() const { return language_; }
    bool Speaks(SystemLanguage language) const;
    // Changes the language, and keeps it for the next start. All texts with a key change at once; code that joins texts
    // itself has to listen to LanguageChanged.
    void OverrideSystemLanguage(SystemLanguage language);
    Event<SystemLanguage> LanguageChanged;

    // Downloads the table beside the saves again from the publisher's service, for translators. Returns what went
    // wrong, or an empty text.
    Flow<std::string> DownloadLocalization(const PublisherSettings& settings, int sdkVersion);

    // Changes the language for testers, and asks the publisher's service for the newest texts in that language, which
    // may arrive some scenes later. If the game has no texts in that language, it changes only then.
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
