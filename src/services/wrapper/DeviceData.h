#pragma once
#include <string>

namespace mapwright {

class Preferences;
struct PublisherSettings;

// The advertising id. This device has none, which is written as zeros.
struct IdfaDataProvider {
    static std::string GetIdfa() { return "00000000-0000-0000-0000-000000000000"; }
};

// Returns an id that is chosen at random on the first call and then kept. It says nothing about device or owner.
std::string DeviceId(Preferences& preferences);

// The device's memory, and the publisher's support page.
class Common {
public:
    explicit Common(const PublisherSettings& settings) : settings_(settings) {}
    int GetTotalMemory() const;  // in megabytes
    int GetFreeMemory() const;   // 0 if the system doesn't say
    bool OpenSupportPage() const;

private:
    const PublisherSettings& settings_;
};

// Opens a page in the player's browser, and returns whether that worked. An empty address is only logged. `page` is its
// name in log lines.
bool OpenPage(const std::string& address, std::string_view page);

}  // namespace mapwright
