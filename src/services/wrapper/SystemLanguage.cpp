#include "services/wrapper/SystemLanguage.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <memory>

namespace mapwright {
namespace {
constexpr auto codes = std::to_array<std::string_view>(
    {"af", "ar", "eu", "be", "bg", "ca", "zh-CN", "cs", "da", "nl", "en",      "et",      "fo", "fi", "fr",
     "de", "el", "he", "hu", "is", "id", "it",    "ja", "ko", "lv", "lt",      "no",      "pl", "pt", "ro",
     "ru", "hr", "sk", "sl", "es", "sv", "th",    "tr", "uk", "vi", "zh-hans", "zh-hant", "hi"});
static_assert(codes.size() == static_cast<std::size_t>(SystemLanguage::Unknown));
}  // namespace

std::string_view ToSystemLanguageCultureCode(SystemLanguage language) {
    const auto index = static_cast<std::size_t>(language);
    return index < codes.size() ? codes[index] : "";
}

SystemLanguage ToSystemLanguage(std::string_view code) {
    return static_cast<SystemLanguage>(std::ranges::find(codes, code) - codes.begin());
}

SystemLanguage DeviceLanguage() {
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
    if (!locales || !locales.get()->language) return SystemLanguage::English;
    const std::string_view code = locales->language, country = locales->country ? locales->country : "";
    if (code != "zh") return ToSystemLanguage(code);
    return country == "CN" || country == "SG" ? SystemLanguage::ChineseSimplified : SystemLanguage::Chinese;
}

}  // namespace mapwright
