// Checks the texts: check_texts. Fails when English lacks a key that the code or the content uses, when a key is
// defined twice, when a language lacks a text of another, and when a text has other places for values than in
// English.
#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "Arguments.h"
#include "engine/base/IsUtf8.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"

using namespace mapwright;
namespace fs = std::filesystem;

namespace {

// Which files use keys, and in what form. Each folder declares its keys in headers such as HubTexts.h.
const struct {
    std::regex file, key;
} users[] = {
    {std::regex(R"(src/.*(Texts|LocalizationKeys)\.h)"), std::regex(R"re(=\s+"(\w+)";)re")},
    {std::regex("src/.*"), std::regex(R"re(\b(?:Localized|SetKey)\("(\w+)")re")},
    {std::regex("assets/Layouts/.*"), std::regex(R"re("key": "(\w+)")re")},
    {std::regex("assets/Settings/.*"), std::regex(R"re("\w*Key": "(\w+)")re")},
};

struct Text {
    std::string words, file;
};
using Language = std::map<std::string, Text>;  // by key

int mistakes = 0;

template <class... Values>
void Complain(fmt::format_string<Values...> format, Values&&... values) {
    fmt::print("{}\n", fmt::format(format, std::forward<Values>(values)...));
    ++mistakes;
}

std::set<std::string> FilesBelow(const fs::path& folder) {
    std::set<std::string> files;
    for (auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) files.insert(entry.path().generic_string());
    return files;
}

// The first place that uses each key.
std::map<std::string, std::string> FindUsedKeys() {
    std::map<std::string, std::string> keys;
    for (auto* folder : {"src", "assets"})
        for (auto& file : FilesBelow(folder))
            for (auto& user : users) {
                if (!std::regex_match(file, user.file)) continue;
                const auto text = ReadFile(file).value();
                for (std::sregex_iterator found(text.begin(), text.end(), user.key), end; found != end; ++found)
                    keys.emplace((*found)[1],
                                 fmt::format("{} (line {})", file,
                                             1 + std::count(text.begin(), text.begin() + found->position(), '\n')));
            }
    return keys;
}

// All languages, by the names of their folders.
std::map<std::string, Language> ReadLanguages() {
    std::map<std::string, Language> languages{{"en", {}}, {"uk", {}}};
    for (auto& file : FilesBelow("assets/Texts")) {
        if (!file.ends_with(".json")) continue;  // editors may leave other files here
        std::string error;
        const auto texts = Json::Parse(ReadFile(file).value(), &error).value_or(Json());
        if (!texts.IsObject()) Complain("{} is no table of texts: {}", file, error);
        auto& language = languages[fs::path(file).parent_path().filename()];
        for (auto& [key, words] : texts.GetMembers()) {
            const auto [text, isNew] = language.emplace(key, Text{words.AsText().value_or(""), file});
            if (!isNew) Complain("{} is defined in {} and in {}", key, text->second.file, file);
            if (!IsUtf8(text->second.words)) Complain("{} in {} isn't UTF-8", key, file);
            if (text->second.words.empty()) Complain("{} is empty in {}", key, file);
            if (text->second.words.find("{0}") != std::string::npos)
                Complain("{} in {} has a place {{0}}, but they count from {{1}}", key, file);
        }
    }
    return languages;
}

std::set<std::string> FindPlaces(const std::string& text) {
    static const std::regex place(R"(\{\d\})");
    std::set<std::string> places;
    for (std::sregex_iterator found(text.begin(), text.end(), place), end; found != end; ++found)
        places.insert(found->str());
    return places;
}

void Compare(const std::string& name, const Language& language, const Language& english) {
    for (auto& [key, text] : english)
        if (!language.contains(key)) Complain("{} lacks {} of {}", name, key, text.file);
    for (auto& [key, text] : language)
        if (auto original = english.find(key); original == english.end())
            Complain("en lacks {} of {}", key, text.file);
        else if (FindPlaces(text.words) != FindPlaces(original->second.words))
            Complain("{} has other places for values in {} than English", text.file, key);
}

}  // namespace

int main(int count, char** words) {
    Arguments(count, words).End();
    const auto languages = ReadLanguages();
    auto& english = languages.at("en");
    for (auto& [key, file] : FindUsedKeys())
        if (!english.contains(key)) Complain("en lacks {}, used in {}", key, file);
    for (auto& [name, language] : languages) Compare(name, language, english);
    fmt::print("{} texts in {} languages, {} mistakes\n", english.size(), languages.size(), mistakes);
    return mistakes ? 1 : 0;
}
