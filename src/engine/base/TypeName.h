#pragma once
#include <string>
#include <typeinfo>

namespace mapwright {

// The class's name as written in the code, without the game's namespace; for messages.
std::string TypeName(const std::type_info& type);
template <class T>
std::string TypeName() {
    return TypeName(typeid(T));
}

}  // namespace mapwright
