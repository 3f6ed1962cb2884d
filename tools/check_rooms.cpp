// Checks that each folder of src/ includes only those that stand above it in the table of docs/architecture.md, or
// beside it: check_rooms.
#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <string>

namespace fs = std::filesystem;

namespace {

using Rows = std::map<std::string, int>;

Rows ReadTable() {
    const std::regex row(R"(^\|( [a-z_]+/,?)+ \|)"), room("([a-z_]+)/");
    Rows rows;
    std::ifstream page("docs/architecture.md");
    int number = 0;
    for (std::string line; std::getline(page, line);) {
        std::smatch names;
        if (!std::regex_search(line, names, row)) continue;
        ++number;
        const auto text = names.str();
        for (std::sregex_iterator name(text.begin(), text.end(), room), end; name != end; ++name)
            rows[(*name)[1]] = number;
    }
    return rows;
}

int CountWrongIncludes(const fs::path& file, const Rows& rows) {
    static const std::regex include(R"re(^#include "([a-z_]+)/)re");
    const auto own = rows.find(std::next(file.begin())->string());
    std::ifstream code(file);
    int wrong = 0, number = 0;
    for (std::string line; std::getline(code, line);) {
        ++number;
        std::smatch found;
        if (!std::regex_search(line, found, include)) continue;
        const auto other = rows.find(found[1]);
        if (own != rows.end() && other != rows.end() && other->second <= own->second) continue;
        fmt::print("{}:{}: {}\n", file.string(), number, line);
        ++wrong;
    }
    return wrong;
}

}  // namespace

int main() {
    const auto rows = ReadTable();
    int wrong = 0;
    for (auto& entry : fs::recursive_directory_iterator("src"))
        if (entry.is_regular_file()) wrong += CountWrongIncludes(entry.path(), rows);
    if (wrong > 0) fmt::print("{} includes against the order of rooms in docs/architecture.md\n", wrong);
    return wrong > 0;
}
