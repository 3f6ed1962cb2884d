#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace mapwright {

enum class Delimiter : char { Comma = ',', Tab = '\t' };

// Reads a table as rows of cells. A cell in quotes may hold delimiters and line breaks; two quotes stand for one,
// anywhere.
namespace CsvParser {
using Sheet = std::vector<std::vector<std::string>>;
Sheet LoadFromString(std::string_view data, Delimiter delimiter);
}  // namespace CsvParser

}  // namespace mapwright
