#pragma once
#include <string_view>

#include "engine/base/EnumNames.h"

namespace mapwright {

// Languages, with the numbers by which preferences keep them.
enum class SystemLanguage {
    Afrikaans,
    Arabic,
    Basque,
    Belarusian,
    Bulgarian,
    Catalan,
    Chinese,
    Czech,
    Danish,
    Dutch,
    English,
    Estonian,
    Faroese,
    Finnish,
    French,
    German,
    Greek,
    Hebrew,
    Hungarian,
    Icelandic,
    Indonesian,
    Italian,
    Japanese,
    Korean,
    Latvian,
    Lithuanian,
    Norwegian,
    Polish,
    Portuguese,
    Romanian,
    Russian,
    SerboCroatian,
    Slovak,
    Slovenian,
    Spanish,
    Swedish,
    Thai,
    Turkish,
    Ukrainian,
    Vietnamese,
    ChineseSimplified,
    ChineseTraditional,
    Hindi,
    Unknown
};

// Those that the game is translated into, in the order in which they are offered.
inline constexpr auto projectLanguages = EnumNames<SystemLanguage>({
    {SystemLanguage::English, "English"},
    {SystemLanguage::Russian, "Russian"},
    {SystemLanguage::German, "German"},
    {SystemLanguage::French, "French"},
    {SystemLanguage::Spanish, "Spanish"},
    {SystemLanguage::Italian, "Italian"},
    {SystemLanguage::Portuguese, "Portuguese"},
    {SystemLanguage::Japanese, "Japanese"},
    {SystemLanguage::Chinese, "Chinese"},
    {SystemLanguage::Korean, "Korean"},
    {SystemLanguage::Ukrainian, "Ukrainian"},
});
constexpr auto NamesOf(SystemLanguage) { return projectLanguages; }

// "uk", "zh-hans"; empty for an unknown one.
std::string_view ToSystemLanguageCultureCode(SystemLanguage language);
SystemLanguage ToSystemLanguage(std::string_view code);

// What the device is set to.
SystemLanguage DeviceLanguage();

}  // namespace mapwright
