// Checks the includes in src/ against the layers in docs/architecture.md: check_layers [PROJECT].
//  - A module, which is a folder listed there, includes only modules before it.
//  - Game rules include no part of the interface, not even through another header.
//  - Folders don't need each other in a circle. Install functions connect everything, and don't count.
#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "Arguments.h"
#include "engine/data/Files.h"

using namespace mapwright;
namespace fs = std::filesystem;

namespace {

// The modules in order: "engine/base/", ..., "main/".
std::vector<std::string> ReadModules(const std::string& page) {
    std::vector<std::string> modules;
    std::istringstream lines(page);
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with("    src/")) continue;
        std::istringstream words(line);
        std::string layer;
        for (std::string word; words >> word;)
            if (word.starts_with("src/")) {
                modules.push_back(layer = word.substr(4));
            } else {
                std::erase(modules, layer);
                modules.push_back(layer + word + "/");
            }
    }
    return modules;
}

bool Shows(const std::string& file) {
    static const std::regex showing("^(shell|engine/widgets|features/.*/ui)/");
    return std::regex_search(file, showing);
}

// A feature's Install function connects its rules with its windows, so it isn't a rule.
bool IsRule(const std::string& file) {
    static const std::regex rules("^(world|features)/");
    static const std::regex free(R"(^features/((guides|windows|tutorials)/|.*/Install\w*\.cpp$))");
    return std::regex_search(file, rules) && !Shows(file) && !std::regex_search(file, free);
}

class Sources {
public:
    explicit Sources(const fs::path& project)
        : modules_(ReadModules(ReadFile(project / "docs/architecture.md").value())) {
        const std::regex include(R"re(^\s*#\s*include\s*(["<])([^">]+))re");
        const auto source = project / "src";
        for (auto& entry : fs::recursive_directory_iterator(source)) {
            if (!entry.is_regular_file()) continue;
            auto& included = includes_[entry.path().lexically_relative(source).generic_string()];
            std::istringstream lines(ReadFile(entry.path()).value());
            std::smatch found;
            for (std::string line; std::getline(lines, line);)
                if (std::regex_search(line, found, include) && (found[1] == '"' || fs::exists(source / found[2].str())))
                    included.push_back(found[2]);
        }
        folderNeeds_ = FolderNeeds();
    }

    std::vector<std::string> Mistakes() const {
        std::vector<std::string> mistakes;
        for (auto& [file, included] : includes_) {
            if (ModuleOf(file) == modules_.end()) mistakes.push_back(fmt::format("src/{} lies in no module", file));
            for (auto& other : included)
                if (auto why = WhyNot(file, other))
                    mistakes.push_back(fmt::format("src/{} includes {}: {}", file, other, *why));
        }
        for (auto& [folder, needed] : folderNeeds_)
            for (auto& [other, example] : needed) {
                std::set<std::string> seen;
                if (Needs(other, folder, seen))
                    mistakes.push_back(fmt::format("{}: that folder needs src/{} too", example, folder));
            }
        return mistakes;
    }

private:
    std::vector<std::string>::const_iterator ModuleOf(const std::string& file) const {
        return std::ranges::find_if(modules_, [&](auto& module) { return file.starts_with(module); });
    }

    std::optional<std::string> WhyNot(const std::string& file, const std::string& other) const {
        if (!includes_.contains(other)) return "includes are written from src/";
        if (ModuleOf(other) > ModuleOf(file)) return "that module comes later";
        std::set<std::string> seen;
        if (auto* shown = IsRule(file) ? FindShowing(other, seen) : nullptr) return "rules may not know " + *shown;
        return std::nullopt;
    }

    const std::string* FindShowing(const std::string& file, std::set<std::string>& seen) const {
        if (Shows(file)) return &file;
        if (auto known = includes_.find(file); known != includes_.end() && seen.insert(file).second)
            for (auto& other : known->second)
                if (auto* shown = FindShowing(other, seen)) return shown;
        return nullptr;
    }

    std::map<std::string, std::map<std::string, std::string>> FolderNeeds() const {
        std::map<std::string, std::map<std::string, std::string>> needs;
        auto folderOf = [](const std::string& file) { return fs::path(file).parent_path().generic_string(); };
        for (auto& [file, included] : includes_) {
            if (fs::path(file).filename().string().starts_with("Install")) continue;
            for (auto& other : included)
                if (folderOf(file) != folderOf(other))
                    needs[folderOf(file)].emplace(folderOf(other), fmt::format("src/{} includes {}", file, other));
        }
        return needs;
    }

    // Whether a folder needs another one, directly or through others.
    bool Needs(const std::string& folder, const std::string& other, std::set<std::string>& seen) const {
        if (folder == other) return true;
        if (auto known = folderNeeds_.find(folder); known != folderNeeds_.end() && seen.insert(folder).second)
            for (auto& [next, example] : known->second)
                if (Needs(next, other, seen)) return true;
        return false;
    }

    std::vector<std::string> modules_;
    std::map<std::string, std::vector<std::string>> includes_;  // of each file
    // For each folder the others that it needs, each with an include that proves it.
    std::map<std::string, std::map<std::string, std::string>> folderNeeds_;
};

}  // namespace

int main(int count, char** words) {
    Arguments arguments(count, words);
    const auto project = arguments.Next<std::string>().value_or(".");
    arguments.End();
    if (!fs::exists(fs::path(project) / "docs/architecture.md")) arguments.Refuse(project);
    const Sources sources(project);
    const auto mistakes = sources.Mistakes();
    for (auto& mistake : mistakes) fmt::print("{}\n", mistake);
    if (!mistakes.empty()) fmt::print("{} against the layers in docs/architecture.md\n", mistakes.size());
    return mistakes.empty() ? 0 : 1;
}
