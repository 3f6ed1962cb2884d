#pragma once
#include <string_view>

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

// "uk", "zh-hans"; empty for an unknown one.
std::string_view ToSystemLanguageCultureCode(SystemLanguage language);
SystemLanguage ToSystemLanguage(std::string_view code);

// What the device is set to.
SystemLanguage DeviceLanguage();

}  // namespace mapwright
