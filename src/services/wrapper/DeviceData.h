#pragma once
#include <string>

namespace mapwright {

class Preferences;
struct PublisherSettings;

// The advertising id. This device has none, which is written as zeros.
struct IdfaDataProvider {
    static std::string GetIdfa() { return "00000000-0000-0000-0000-000000000000"; }
};

// Chosen at random when it is first asked for, and kept. It says nothing about the device or its owner.
std::string DeviceId(Preferences& preferences);

// The device's memory, and the publisher's support page.
class Common {
public:
    explicit Common(const PublisherSettings& settings) : settings_(settings) {}
    int GetTotalMemory() const;  // in megabytes
    int GetFreeMemory() const;   // 0 where the system doesn't say
    bool OpenSupportPage() const;

private:
    const PublisherSettings& settings_;
};

// Opens a page in the player's browser, and tells whether it did. An empty address is only logged. Log lines begin with
// `page`, which says what the page is.
bool OpenPage(const std::string& address, std::string_view page);

}  // namespace mapwright
