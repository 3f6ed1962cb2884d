#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <memory>

namespace mapwright {

std::string TypeName(const std::type_info& type) {
    std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                     &std::free);
    std::string text = name ? name.get() : type.name();
    for (std::string_view prefix : {"mapwright::", "(anonymous namespace)::"})
        for (auto place = text.find(prefix); place != text.npos; place = text.find(prefix, place))
            text.erase(place, prefix.size());
    return text;
}

}  // namespace mapwright
