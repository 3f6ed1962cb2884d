#pragma once
#include <fstream>
#include <string>

namespace mapwright {

// To the project's content, by its address.
inline void WriteText(const std::string& address, const std::string& text) {
    std::ofstream("assets" + address.substr(std::string_view("Assets").size())) << text << "\n";
}

}  // namespace mapwright
