// Lists the texts that are missing: check_texts. Fails when English lacks a key that the code or the content uses.
#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "engine/data/Files.h"
#include "engine/data/Json.h"

using namespace mapwright;
namespace fs = std::filesystem;

namespace {

// Where keys stand, and how.
const struct {
    fs::path place;
    std::regex key;
} users[] = {
    {"src/services/core/texts/LocalizationKeys.h", std::regex(R"re("(\w+)")re")},
    {"src", std::regex(R"re(\b(?:Localized|SetKey)\("(\w+)")re")},
    {"assets/Layouts", std::regex(R"re("key": "(\w+)")re")},
    {"assets/Settings", std::regex(R"re("\w*(?:NameKey|nameKey|TextKey|textKey)": "(\w+)")re")},
};

// The first file that uses each key.
std::map<std::string, std::string> FindUsedKeys() {
    std::map<std::string, std::string> keys;
    auto search = [&](const fs::path& file, const std::regex& key) {
        const auto text = ReadFile(file).value();
        for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found)
            keys.emplace((*found)[1], file.string());
    };
    for (auto& [place, key] : users) {
        if (fs::is_regular_file(place)) search(place, key);
        if (!fs::is_directory(place)) continue;
        for (auto& entry : fs::recursive_directory_iterator(place))
            if (entry.is_regular_file()) search(entry.path(), key);
    }
    return keys;
}

std::set<std::string> FindPlaces(const std::string& text) {
    static const std::regex place(R"(\{\d\})");
    std::set<std::string> places;
    for (std::sregex_iterator found(text.begin(), text.end(), place), end; found != end; ++found)
        places.insert(found->str());
    return places;
}

}  // namespace

int main() {
    std::map<std::string, std::map<std::string, std::string>> languages;  // by column: key and text
    for (auto& entry : fs::directory_iterator("assets/Texts")) {
        const auto table = Json::Parse(ReadFile(entry.path()).value()).value();
        for (auto& message : table["game_messages"].GetItems())
            for (auto& [column, text] : message.GetMembers())
                if (column != "code") languages[column][message["code"].AsText().value()] = text.AsText().value();
    }

    int mistakes = 0;
    const auto english = languages["text_en"];
    for (auto& [key, file] : FindUsedKeys())
        if (!english.contains(key)) fmt::print("English lacks {}, used in {}\n", key, file), ++mistakes;
    for (auto& [column, texts] : languages) {
        for (auto& [key, text] : english)
            if (!texts.contains(key)) fmt::print("{} lacks {}: {}\n", column, key, text);
        for (auto& [key, text] : texts)
            if (auto original = english.find(key); original == english.end())
                fmt::print("{} has {}, which English lacks\n", column, key), ++mistakes;
            else if (FindPlaces(text) != FindPlaces(original->second))
                fmt::print("{} has other places for values in {} than English\n", column, key), ++mistakes;
    }
    fmt::print("{} texts in {} languages, {} mistakes\n", english.size(), languages.size(), mistakes);
    return mistakes ? 1 : 0;
}
