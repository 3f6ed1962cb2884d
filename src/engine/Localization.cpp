#include "engine/Localization.h"

namespace mapwright {
namespace {
Localizer& Chosen() {
    static Localizer localizer;
    return localizer;
}
}  // namespace

std::string Localized(std::string_view key, std::initializer_list<std::string_view> values) {
    return Chosen() ? Chosen()(key, {values.begin(), values.size()}) : std::string(key);
}

void SetLocalizer(Localizer localizer) { Chosen() = std::move(localizer); }

}  // namespace mapwright
