#include "services/wrapper/CsvParser.h"

namespace mapwright {

CsvParser::Sheet CsvParser::LoadFromString(std::string_view data, Delimiter delimiter) {
    Sheet sheet;
    std::vector<std::string> row;
    std::string cell;
    bool isQuoted = false;
    auto closeCell = [&] { row.push_back(std::exchange(cell, {})); };
    auto closeRow = [&] {
        closeCell();
        sheet.push_back(std::exchange(row, {}));
    };
    for (std::size_t i = 0; i < data.size(); ++i) {
        const char next = i + 1 < data.size() ? data[i + 1] : '\0';
        if (data[i] == '\r' || data[i] == '\n') {
            if (data[i] == '\r' && next == '\n') ++i;
            isQuoted ? void(cell += "\r\n") : closeRow();
        } else if (data[i] == static_cast<char>(delimiter) && !isQuoted) {
            closeCell();
        } else if (data[i] == '"' && next == '"') {
            cell += '"';
            ++i;
        } else if (data[i] == '"') {
            isQuoted = !isQuoted;
        } else {
            cell += data[i];
        }
    }
    if (!row.empty() || !cell.empty()) closeRow();
    return sheet;
}

}  // namespace mapwright
