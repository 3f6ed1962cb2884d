#pragma once
#include <string_view>

#include "engine/base/EnumNames.h"

namespace mapwright {

// Preferences store the numbers of languages, so the order has to stay.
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

constexpr auto NamesOf(SystemLanguage) {
    using enum SystemLanguage;
    return EnumNames<SystemLanguage>({
        {Afrikaans, "Afrikaans"},
        {Arabic, "Arabic"},
        {Basque, "Basque"},
        {Belarusian, "Belarusian"},
        {Bulgarian, "Bulgarian"},
        {Catalan, "Catalan"},
        {Chinese, "Chinese"},
        {Czech, "Czech"},
        {Danish, "Danish"},
        {Dutch, "Dutch"},
        {English, "English"},
        {Estonian, "Estonian"},
        {Faroese, "Faroese"},
        {Finnish, "Finnish"},
        {French, "French"},
        {German, "German"},
        {Greek, "Greek"},
        {Hebrew, "Hebrew"},
        {Hungarian, "Hungarian"},
        {Icelandic, "Icelandic"},
        {Indonesian, "Indonesian"},
        {Italian, "Italian"},
        {Japanese, "Japanese"},
        {Korean, "Korean"},
        {Latvian, "Latvian"},
        {Lithuanian, "Lithuanian"},
        {Norwegian, "Norwegian"},
        {Polish, "Polish"},
        {Portuguese, "Portuguese"},
        {Romanian, "Romanian"},
        {Russian, "Russian"},
        {SerboCroatian, "SerboCroatian"},
        {Slovak, "Slovak"},
        {Slovenian, "Slovenian"},
        {Spanish, "Spanish"},
        {Swedish, "Swedish"},
        {Thai, "Thai"},
        {Turkish, "Turkish"},
        {Ukrainian, "Ukrainian"},
        {Vietnamese, "Vietnamese"},
        {ChineseSimplified, "ChineseSimplified"},
        {ChineseTraditional, "ChineseTraditional"},
        {Hindi, "Hindi"},
        {Unknown, "Unknown"},
    });
}

// The languages that testers can choose, in that order. Texts that don't ship may come from the publisher's service.
inline constexpr auto projectLanguages = std::to_array(
    {SystemLanguage::English, SystemLanguage::Russian, SystemLanguage::German, SystemLanguage::French,
     SystemLanguage::Spanish, SystemLanguage::Italian, SystemLanguage::Portuguese, SystemLanguage::Japanese,
     SystemLanguage::Chinese, SystemLanguage::Korean, SystemLanguage::Ukrainian});

// Returns a code like "uk" or "zh-hans"; empty for an unknown language.
std::string_view ToSystemLanguageCultureCode(SystemLanguage language);
SystemLanguage ToSystemLanguage(std::string_view code);

// Returns the language that the device is set to.
SystemLanguage DeviceLanguage();

}  // namespace mapwright
