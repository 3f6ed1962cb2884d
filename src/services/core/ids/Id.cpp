#include "services/core/ids/Id.h"

#include <unordered_set>

namespace mapwright::id_detail {

const std::string* Keep(std::string_view text) {
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    static std::unordered_set<std::string, Hash, std::equal_to<>> kept;
    if (text.empty()) return &noText;
    auto found = kept.find(text);
    return &*(found != kept.end() ? found : kept.emplace(text).first);
}

}  // namespace mapwright::id_detail
