#pragma once
#include <fmt/format.h>

#include <cstdlib>
#include <fstream>
#include <string>

namespace mapwright {

// Ends the tool if the file can't be written, so that a failure never looks like success.
inline void WriteLines(const std::string& path, const std::string& text) {
    if (std::ofstream(path) << text << std::endl) return;
    fmt::print(stderr, "{} can't be written\n", path);
    std::exit(1);
}

// Writes a file of the project's content, by its address.
inline void WriteText(const std::string& address, const std::string& text) {
    WriteLines("assets" + address.substr(std::string_view("Assets").size()), text);
}

}  // namespace mapwright
