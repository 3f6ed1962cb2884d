#pragma once
#include <string>

namespace mapwright {

class Preferences;
struct PublisherSettings;

// The advertising id. This device has none, which the platforms write like this.
struct IdfaDataProvider {
    static std::string GetIdfa() { return "00000000-0000-0000-0000-000000000000"; }
};

// Chosen by chance when it is first asked for, and kept: it says nothing about the device or its owner.
std::string DeviceId(Preferences& preferences);

// What the device can tell, and the pages that it can open.
class Common {
public:
    explicit Common(const PublisherSettings& settings) : settings_(settings) {}
    int GetTotalMemory() const;  // in megabytes
    int GetFreeMemory() const;   // 0 where the system doesn't say
    bool OpenSupportPage() const;

private:
    const PublisherSettings& settings_;
};

// In the player's browser; tells whether it opened. An empty address opens nothing and gives a log line, which begins
// with what the page is.
bool OpenPage(const std::string& address, std::string_view page);

}  // namespace mapwright
