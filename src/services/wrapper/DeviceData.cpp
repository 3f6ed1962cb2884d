#include "services/wrapper/DeviceData.h"

#include <SDL.h>
#include <unistd.h>

#include <random>

#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {

std::string DeviceId(Preferences& preferences) {
    constexpr auto key = "DeviceId";
    if (!preferences.Has(key)) {
        std::random_device chance;
        preferences.SetText(key, fmt::format("{:08x}{:08x}{:08x}{:08x}", chance(), chance(), chance(), chance()));
    }
    return preferences.GetText(key);
}

int Common::GetTotalMemory() const { return SDL_GetSystemRAM(); }

int Common::GetFreeMemory() const {
#ifdef _SC_AVPHYS_PAGES
    return static_cast<int>(sysconf(_SC_AVPHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
#else
    return 0;
#endif
}

bool Common::OpenSupportPage() const { return OpenPage(settings_.supportPage, "The support page"); }

bool OpenPage(const std::string& address, std::string_view page) {
    if (address.empty())
        Log::Info("OpenPage", "{} has no address", page);
    else if (SDL_OpenURL(address.c_str()) != 0)
        Log::Warning("OpenPage", "{} can't be opened at {}: {}", page, address, SDL_GetError());
    else
        return true;
    return false;
}

}  // namespace mapwright
