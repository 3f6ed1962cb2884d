#include "services/wrapper/LocalizationManager.h"

#include <set>

#include "engine/base/IsUtf8.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Localization.h"
#include "engine/data/PlaceOfName.h"
#include "engine/data/Preferences.h"
#include "engine/data/Record.h"
#include "engine/draw/LeadingFont.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Visuals.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/CsvParser.h"
#include "services/wrapper/PublisherSettings.h"
#include "services/wrapper/WebRequestExtensions.h"

namespace mapwright {
namespace {

constexpr std::string_view tag = "LocalizationManager";
constexpr auto ownJson = "KwoWrapperLocalization.Json.json", ownCsv = "KwoWrapperLocalization.Csv.csv";
constexpr auto languageKey = "mervox_mock_override_language";

// The Chinese languages share a column.
std::string ColumnOf(SystemLanguage language) {
    return "text_" + std::string(ToSystemLanguageCultureCode(language).substr(0, 2));
}

struct LanguageTexts {
    std::string language;  // its name
    std::map<std::string, std::string> strings;

    void Fields(RecordFields& field) {
        field("Language", language);
        field("Strings", strings, MapForm::Object);
    }
};

void Insert(std::string& text, std::string_view place, std::string_view value) {
    for (auto at = text.find(place); at != text.npos; at = text.find(place, at + value.size()))
        text.replace(at, place.size(), value);
}

std::set<std::string> ColumnsOf(const auto& messages) {
    std::set<std::string> columns;
    for (auto& [key, message] : messages)
        for (auto& [column, text] : message) columns.insert(column);
    return columns;
}

// Every text ships in all languages, so a misspelt key shows up as two missing texts. If many are missing in a
// language, its translation has just begun.
void NameMissing(const auto& messages) {
    constexpr std::size_t mostSlips = 10;
    for (auto& column : ColumnsOf(messages)) {
        std::vector<std::string_view> missing;
        for (auto& [key, message] : messages)
            if (!message.contains(column)) missing.push_back(key);
        if (missing.size() > mostSlips)
            Log::Info(tag, "{} texts have no {} yet: check_texts names them", missing.size(), column);
        else
            for (auto key : missing) Log::Warning(tag, "\"{}\" has no {}{}", key, column, SeePlaceOf(key));
    }
}

// Logs texts that players can't read: those of an unknown language are never shown, and those that an editor saved in
// another encoding lack letters.
void NameUnreadable(const auto& messages) {
    std::set<std::string> known{"code"};
    for (auto& language : NamesOf(SystemLanguage())) known.insert(ColumnOf(language.value));
    for (auto& column : ColumnsOf(messages)) {
        const auto level = column.starts_with("text_") ? LogLevel::Warning : LogLevel::Info;  // others may be remarks
        if (!known.contains(column)) Log::Write(level, tag, fmt::format("No language has its texts in \"{}\"", column));
        const auto isForeign = [&](auto& entry) {
            const auto text = entry.second.find(column);
            return text != entry.second.end() && !IsUtf8(text->second);
        };
        if (const auto found = std::ranges::find_if(messages, isForeign); found != messages.end())
            Log::Warning(tag, "The {} of \"{}\" isn't UTF-8", column, found->first);
    }
}

}  // namespace

// From now on, this object answers all calls of `Localized`.
LocalizationManager::LocalizationManager(const Files& files, Preferences& preferences, Stage& stage,
                                         ConfigManager& config)
    : files_(files), preferences_(preferences), stage_(stage) {
    for (auto& address : files.List("Assets/Texts")) AddShipped(address);
    NameMissing(messages_);
    NameUnreadable(messages_);
    shipped_ = messages_;
    const auto json = files.ReadData(ownJson), csv = files.ReadData(ownCsv);
    const bool isRead =
        (json && Add(ReadJsonTable(Json::Parse(*json).value_or(Json())))) || (csv && Add(ReadCsvTable(*csv)));
    if (!isRead && (json || csv)) Log::Warning(tag, "{} is no table of texts", json ? ownJson : ownCsv);

    language_ = static_cast<SystemLanguage>(preferences.GetInt(languageKey, static_cast<int>(DeviceLanguage())));
    // Chinese texts are written in simplified characters. Players who might read only traditional ones get English.
    if (!Speaks(language_) || language_ == SystemLanguage::Chinese || language_ == SystemLanguage::ChineseTraditional)
        language_ = SystemLanguage::English;
    fetching_ = config.Fetched.Connect([this](const Json& document) {
        const bool hasTexts = document.Find("game_messages");
        if (!hasTexts && !files_.ReadData(ownJson)) return;
        // If this configuration has no texts, those that came with an earlier one are withdrawn.
        const auto error = TakeOver(hasTexts ? document : Json::Object({{"game_messages", Json::Array()}}));
        if (!error.empty()) Log::Warning(tag, "{}", error);
    });
    SetLocalizer([this](auto key, auto values) { return GetLocalizedString(key, values); });
    SetLeadingFont(Localized("font"));
}

LocalizationManager::~LocalizationManager() {
    SetLeadingFont({});
    SetLocalizer({});
}

std::optional<LocalizationManager::Messages> LocalizationManager::ReadJsonTable(const Json& document) {
    if (!document["game_messages"].IsArray()) return std::nullopt;
    Messages messages;
    for (auto& entry : document["game_messages"].GetItems()) {
        Message message;
        for (auto& [name, text] : entry.GetMembers())
            if (!message.emplace(name, text.AsText().value_or("")).second)
                Log::Warning(tag, "\"{}\" has more than one {}", entry["code"].AsText().value_or(""), name);
        const auto code = message["code"];
        if (messages.emplace(code, std::move(message)).second) continue;
        Log::Warning(tag, "The code \"{}\" stands more than once", code);
        return std::nullopt;
    }
    return messages;
}

std::optional<LocalizationManager::Messages> LocalizationManager::ReadCsvTable(std::string_view text) {
    const auto sheet = CsvParser::LoadFromString(text, Delimiter::Comma);
    if (sheet.empty()) return std::nullopt;
    Messages messages;
    for (auto& row : std::span(sheet).subspan(1)) {
        if (row.size() < sheet[0].size()) return std::nullopt;
        for (std::size_t i = 1; i < sheet[0].size(); ++i) messages[row[0]][sheet[0][i]] = row[i];
    }
    return messages;
}

void LocalizationManager::AddShipped(const std::string& address) {
    if (!address.ends_with(".json")) return Log::Warning(tag, "{} isn't read: its name lacks .json", address);
    std::string error;
    const auto texts = Json::Parse(files_.Read(address, tag).value_or(""), &error).value_or(Json());
    if (!texts.IsObject()) return Log::Warning(tag, "{} is no table of texts: {}", address, error);
    const auto column = "text_" + std::filesystem::path(address).parent_path().filename().string();
    for (auto& [key, value] : texts.GetMembers()) {
        const auto text = value.AsText().value_or("");
        if (text.empty()) continue;  // still to be translated
        if (!messages_[key].insert_or_assign(column, text).second)
            Log::Warning(tag, "{}: \"{}\" stands twice in this language", address, key);
    }
}

// Adds a table's texts, except for empty cells. Returns false if there is no table: one with a fault isn't read at all.
bool LocalizationManager::Add(const std::optional<Messages>& messages) {
    if (!messages) return false;
    NameUnreadable(*messages);
    for (auto& [key, message] : *messages) {
        if (!shipped_.contains(key)) Log::Info(tag, "\"{}\" is a new text: none that ships is called so", key);
        for (auto& [column, text] : message)
            if (!text.empty()) messages_[key][column] = text;
    }
    return true;
}

Flow<std::string> LocalizationManager::DownloadLocalization(const PublisherSettings& settings, int sdkVersion) {
    constexpr int attempts = 10;
    const auto download = co_await TryDownloadConfig(settings, sdkVersion, attempts);
    if (!download.succeeded) co_return download.errorMessage;
    std::string error;
    const auto document = Json::Parse(download.data, &error);
    co_return document ? TakeOver(*document) : error;
}

std::string LocalizationManager::TakeOver(const Json& fetched) {
    if (!fetched.Find("game_messages")) return "Config does not contain 'game_messages'";
    const auto table = ReadJsonTable(fetched);
    if (!table) return "The fetched texts are no table";
    messages_ = shipped_;  // without the texts that the publisher has withdrawn
    Add(table);
    files_.WriteData(ownJson, Json::Object({{"game_messages", fetched["game_messages"]}}).Write());
    return {};
}

std::string LocalizationManager::GetLocalizedString(std::string_view key,
                                                    std::span<const std::string_view> values) const {
    const auto message = messages_.find(key);
    if (message == messages_.end()) {
        WarnOfUnknown(tag, "text", key);
        return std::string(key);
    }
    auto found = message->second.find(ColumnOf(language_));
    if (found == message->second.end()) found = message->second.find("text_en");
    if (found == message->second.end()) return std::string(key);
    auto text = found->second;
    for (std::size_t i = 0; i < values.size(); ++i)
        if (values[i].data()) Insert(text, fmt::format("{{{}}}", i + 1), values[i]);
    return text;
}

bool LocalizationManager::Speaks(SystemLanguage language) const {
    const auto column = ColumnOf(language);
    return std::ranges::any_of(messages_, [&](auto& message) { return message.second.contains(column); });
}

void LocalizationManager::OverrideSystemLanguage(SystemLanguage language) {
    if (!Speaks(language)) return Log::Error(tag, "Wrong language code: {}", NameOf(language));
    language_ = language;
    preferences_.SetInt(languageKey, static_cast<int>(language));
    SetLeadingFont(Localized("font"));
    stage_.Root().ForEach<Text>([](Text& text) { text.Translate(); });
    LanguageChanged.Raise(language);
}

void LocalizationManager::ChangeLanguage(SystemLanguage language, const PublisherSettings& settings) {
    const bool canAsk = !settings.localizationService.empty();
    if (Speaks(language) || !canAsk) OverrideSystemLanguage(language);
    if (canAsk) scope_.Start(FetchLanguage(language, settings));
}

Flow<> LocalizationManager::FetchLanguage(SystemLanguage language, const PublisherSettings& settings) {
    constexpr int attempts = 10;
    const auto [succeeded, data, failure] = co_await TryDownloadTexts(settings, attempts);
    if (!succeeded) co_return Log::Error("Debug", "Failed to change localization : {}", failure);
    if (data.empty()) co_return Log::Error("Debug", "Localization data is null");
    std::string error;
    const auto texts = TryReadJson<std::vector<LanguageTexts>>(data, &error);
    if (!texts) co_return Log::Error("Debug", "{}", error);
    for (auto& entry : *texts)
        if (ParseEnum<SystemLanguage>(entry.language) == language)
            for (auto& [key, text] : entry.strings)
                if (!text.empty()) messages_[key][ColumnOf(language)] = text;
    if (Speaks(language)) OverrideSystemLanguage(language);
}

}  // namespace mapwright
