#include <fmt/ranges.h>

#include <set>

#include "debug/cheats/MainCheats.h"
#include "debug/console/Cheats.h"
#include "engine/base/Log.h"
#include "engine/draw/Fonts.h"
#include "engine/flow/Loop.h"
#include "services/query/Query.h"

namespace mapwright {
namespace {

constexpr std::string_view tag = "Debug";

std::string Trimmed(const std::string& text) {
    const auto first = text.find_first_not_of(" \t\r\n");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first);
}

void LogInstalledFonts() {
    std::set<std::string> names;
    for (auto& file : Fonts::InstalledFiles()) names.insert(file.Name());
    names.erase("");
    for (auto& name : names) Log::Info(tag, "{}", name);
}

// Checks one file per frame, so that the game keeps running.
Flow<> CheckAllSystemFonts(std::string text) {
    text = Trimmed(text);
    if (text.empty()) co_return;
    Log::Info(tag, "Font check started...");
    for (auto& file : Fonts::InstalledFiles()) {
        if (file.Holds(text)) Log::Info(tag, "Font {} supports string {}", file.path, text);
        co_await NextFrame();
    }
    Log::Info(tag, "Font check done!");
}

void SetFallbackFont(Fonts& fonts, const std::string& text) {
    const auto part = Trimmed(text);
    fonts.RemoveLastFallback();
    if (part.empty()) return;
    const auto files = Fonts::InstalledFiles();
    auto* file = From(files).FirstOrDefault([&](auto& file) { return file.path.find(part) != std::string::npos; });
    if (!file) throw Commands::Error("no installed font is called so");
    if (!fonts.SetLastFallback(*file)) Log::Error(tag, "Can't load font {}", part);
}

}  // namespace

void AddFontCheats(Cheats& cheats, Container& scene) {
    auto& fonts = scene.Get<Fonts>();
    cheats.Add("Font",
               {{"Fallbacks", cheat::Label([&] { return fmt::format("{}", fmt::join(fonts.FallbackNames(), "\n")); })},
                {"Log Installed Fonts", cheat::Button(LogInstalledFonts)},
                {"Log Installed Fonts Paths", cheat::Button([] {
                     for (auto& file : Fonts::InstalledFiles()) Log::Info(tag, "{}", file.path);
                 })},
                {"Check Font", cheat::Input(CheckAllSystemFonts)},
                {"Set Fallback Font", cheat::Input([&](const std::string& name) { SetFallbackFont(fonts, name); })}});
}

}  // namespace mapwright
