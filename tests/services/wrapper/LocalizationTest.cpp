#include <gmock/gmock.h>

#include <set>

#include "HeadlessApplication.h"
#include "LocalServer.h"
#include "engine/base/Log.h"
#include "engine/data/Localization.h"
#include "engine/widgets/Visuals.h"
#include "services/core/texts/NumberText.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/CsvParser.h"
#include "services/wrapper/LocalizationManager.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {
namespace {

using enum SystemLanguage;

class LocalizationTest : public testing::Test {
protected:
    HeadlessApplication application;
    PublisherSettings settings;
    ConfigManager config{application.files, application.preferences, settings};
    std::optional<LocalizationManager> texts;

    LocalizationManager& Load() {
        return texts.emplace(application.files, application.preferences, application.stage, config);
    }
};

TEST_F(LocalizationTest, ALanguageChangeRedrawsTheTextsOnTheScreen) {
    auto& text = application.stage.Root().AddChild("Label").Add<Text>();
    Load().OverrideSystemLanguage(English);
    text.SetKey("house_upgrade_popup_level", {"3"});
    EXPECT_EQ(text.text, "Level 3");
    texts->OverrideSystemLanguage(Ukrainian);
    EXPECT_EQ(text.text, "Рівень 3");
    EXPECT_EQ(ToKFormat(12'345), "12,3K");
    EXPECT_TRUE(application.fonts.Hold(text.text));
    EXPECT_EQ(Load().GetCurrentLanguage(), Ukrainian) << "the next time too";

    Log::Capture log;
    texts->OverrideSystemLanguage(Faroese);
    EXPECT_TRUE(log.Contains("Wrong language code: Faroese"));
    EXPECT_EQ(texts->GetCurrentLanguage(), Ukrainian);
}

TEST_F(LocalizationTest, LettersAndDigitsOfALanguageAreByOneHand) {
    const auto fontsOf = [this](std::string_view text) {
        std::vector<Fonts::Letter> letters;
        application.fonts.Shape(text, letters);
        std::set<int> fonts;
        for (auto& letter : letters) fonts.insert(letter.font);
        return fonts;
    };
    Load().OverrideSystemLanguage(English);
    const auto english = fontsOf("Level 12: 5h 3m");
    EXPECT_EQ(english.size(), 1);
    texts->OverrideSystemLanguage(Ukrainian);
    const auto ukrainian = fontsOf("12 «ґрунт», 5\u202Fгод, 3,5K, Їжак’ №1 x2");
    EXPECT_EQ(ukrainian.size(), 1);
    EXPECT_NE(ukrainian, english);
    texts->OverrideSystemLanguage(English);
    EXPECT_EQ(fontsOf("12"), english);
}

TEST_F(LocalizationTest, ATableBesideTheSavesChangesTexts) {
    application.files.WriteData("KwoWrapperLocalization.Json.json", R"({"game_messages": {"code": "a"}})");
    application.files.WriteData(
        "KwoWrapperLocalization.Csv.csv",
        "code,text_en\r\nskip_key,\"Skip, {1} {2} {3} {1}\"\nnew_key,New\nsettings_popup_name,\n");
    Load().OverrideSystemLanguage(English);
    EXPECT_EQ(Localized("new_key"), "New");
    EXPECT_EQ(Localized("settings_popup_name"), "Settings") << "an empty cell changes nothing";
    EXPECT_EQ(Localized("skip_key", {"one", {}, "{1}"}), "Skip, one {2} {1} one");
    EXPECT_EQ(Localized("unheard_of"), "unheard_of");
}

TEST_F(LocalizationTest, SlipsOfTranslatorsAreToldAndABegunTranslationIsNone) {
    const TemporaryFolder content;
    std::string english;
    for (int text = 0; text < 20; ++text) english += fmt::format(R"("text{}": "Text",)", text);
    content.Write("Texts/en/core.json", "{" + english + "}");
    content.Write("Texts/de/core.json",
                  "{\"text1\": \"Text\", \"text1\": \"Men\xFC\", \"texxt2\": \"Text\", \"text3\": \"\"}");
    for (auto* copy : {"Texts/de/core.json~", "Texts/de/core.json.old"})
        content.Write(copy, "{\"text1\": \"What stood there before\"}");
    application.files.WriteData("KwoWrapperLocalization.Csv.csv", "\uFEFFcode,text_gr\r\nnew_text,κείμενο\n");
    const Files files(application.files.DataFolder(), content.Path());
    Log::Capture log;
    const LocalizationManager begun(files, application.preferences, application.stage, config);
    std::vector<std::string> told;
    for (auto& line : log.Take()) told.push_back(line.text);
    EXPECT_THAT(told, testing::ElementsAre(
                          "[LocalizationManager] Assets/Texts/de/core.json: \"text1\" stands twice in this language",
                          "[LocalizationManager] Assets/Texts/de/core.json.old isn't read: its name lacks .json",
                          "[LocalizationManager] 19 texts have no text_de yet: check_texts names them",
                          "[LocalizationManager] \"texxt2\" has no text_en",
                          "[LocalizationManager] The text_de of \"text1\" isn't UTF-8",
                          "[LocalizationManager] No language has its texts in \"text_gr\"",
                          "[LocalizationManager] \"new_text\" is a new text: none that ships is called so"));
}

TEST_F(LocalizationTest, OnlyReadersOfSimplifiedChineseGetChineseTexts) {
    application.files.WriteData("KwoWrapperLocalization.Csv.csv", "code,text_zh\r\nskip_key,跳过\n");
    for (auto [language, begins] :
         {std::pair{Chinese, English}, {ChineseTraditional, English}, {ChineseSimplified, ChineseSimplified}}) {
        application.preferences.SetInt("mervox_mock_override_language", static_cast<int>(language));
        EXPECT_EQ(Load().GetCurrentLanguage(), begins);
    }
}

TEST_F(LocalizationTest, DownloadedTextsAreThereTheNextTimeToo) {
    auto download = [](LocalizationManager& texts, PublisherSettings settings, std::string expectedError) -> Flow<> {
        EXPECT_EQ(co_await texts.DownloadLocalization(settings, 1), expectedError);
    };
    for (auto [answer, error] : {std::pair(R"({"game_messages": [{"code": "new_key", "text_en": "New"}]})", ""),
                                 {"{}", "Config does not contain 'game_messages'"}}) {
        LocalServer server(answer);
        Scope scope;
        const auto running = scope.Start(download(Load(), {.configurationService = server.Address()}, error));
        EXPECT_TRUE(application.loop.RunUntil([&] { return running.IsOver(); }));
        EXPECT_EQ(Localized("new_key"), "New");
    }
}

TEST_F(LocalizationTest, ATextThatThePublisherWithdrawsIsGoneAtOnce) {
    Load().OverrideSystemLanguage(English);
    for (auto* withdrawn : {R"({"game_messages": []})", "{}"}) {
        config.Fetched.Raise(
            *Json::Parse(R"({"game_messages": [{"code": "settings_popup_name", "text_en": "Options"}]})"));
        EXPECT_EQ(Localized("settings_popup_name"), "Options");
        config.Fetched.Raise(*Json::Parse(withdrawn));
        EXPECT_EQ(Localized("settings_popup_name"), "Settings") << withdrawn;
        Load();
        EXPECT_EQ(Localized("settings_popup_name"), "Settings") << "the next time too, after " << withdrawn;
    }
}

TEST_F(LocalizationTest, ALanguageThatTheGameLacksBeginsWhenItsTextsCome) {
    const std::pair<std::string, std::string> failures[] = {{"", "Localization data is null"}, {"[{]", "line 1"}};
    for (auto& [answer, told] : failures) {
        LocalServer server(answer);
        settings = {.applicationVersion = "1.2.3", .appKey = "key", .localizationService = server.Address()};
        Log::Capture log;
        Load().ChangeLanguage(Faroese, settings);
        EXPECT_TRUE(application.loop.RunUntil([&] { return log.Contains(told); })) << told;
        EXPECT_NE(texts->GetCurrentLanguage(), Faroese);
        ASSERT_EQ(server.Requests().size(), 1u);
        EXPECT_THAT(server.Requests()[0], testing::StartsWith("POST /key "));
        EXPECT_THAT(server.Requests()[0],
                    testing::HasSubstr(R"({"version":"1.2.3","mervox":1,"v":1,"embedded":true})"));
    }
    LocalServer server(R"([{"Language": "French", "Hash": "1", "Strings": {"settings_popup_name": "Réglages"}},
                           {"Language": "Faroese", "Hash": "2",
                            "Strings": {"settings_popup_name": "Stillingar", "generic_message_ok": ""}}])");
    settings.localizationService = server.Address();
    Load().ChangeLanguage(Faroese, settings);
    EXPECT_TRUE(application.loop.RunUntil([&] { return texts->GetCurrentLanguage() == Faroese; }));
    EXPECT_EQ(Localized("settings_popup_name"), "Stillingar");
    EXPECT_EQ(Localized("generic_message_ok"), "OK") << "what it lacks is told in English";
}

TEST(CsvParser, KnowsQuotesAndLineBreaks) {
    using Sheet = CsvParser::Sheet;
    const std::pair<std::string, Sheet> cases[] = {{"a,\"b,c\",d", {{"a", "b,c", "d"}}},
                                                   {"a,\"b\nc\"\rd", {{"a", "b\r\nc"}, {"d"}}},
                                                   {"a,\"\",b", {{"a", "\"", "b"}}},
                                                   {"\n", {{""}}},
                                                   {"a\r\n", {{"a"}}},
                                                   {"", {}}};
    for (auto& [text, sheet] : cases) EXPECT_EQ(CsvParser::LoadFromString(text, Delimiter::Comma), sheet) << text;
}

TEST(SystemLanguage, HasACodeEach) {
    const std::pair<SystemLanguage, std::string_view> cases[] = {
        {Afrikaans, "af"}, {Chinese, "zh-CN"}, {Ukrainian, "uk"}, {Hindi, "hi"}, {Unknown, ""}};
    for (auto [language, code] : cases) {
        EXPECT_EQ(ToSystemLanguageCultureCode(language), code);
        EXPECT_EQ(ToSystemLanguage(code), language);
    }
    EXPECT_EQ(ToSystemLanguage("EN"), Unknown);
}

}  // namespace
}  // namespace mapwright
