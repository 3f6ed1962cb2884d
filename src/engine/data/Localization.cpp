#include "engine/data/Localization.h"

namespace mapwright {
namespace {
Localizer& Chosen() {
    static Localizer localizer;
    return localizer;
}
}  // namespace

std::string Localized(std::string_view key, std::span<const std::string_view> values) {
    return Chosen() ? Chosen()(key, values) : std::string(key);
}

void SetLocalizer(Localizer localizer) { Chosen() = std::move(localizer); }

}  // namespace mapwright
