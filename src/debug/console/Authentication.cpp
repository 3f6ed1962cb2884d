#include "debug/console/Authentication.h"

#include "debug/console/Crypto.h"
#include "engine/data/AuthoredFile.h"

namespace mapwright {

Authentication::Authentication(const Files& files)
    : settings_(ReadAuthoredFile<DebugConsoleSettings>(files, "Assets/Settings/DebugConsole.json", "Authentication")) {}

bool Authentication::Try(std::string_view password) const {
    const auto& [accessCode, sharedSecret, salt] = settings_;
    if (accessCode.empty() || sharedSecret.empty() || salt.empty()) return false;
    return Crypto(salt).DecryptStringAES(accessCode, sharedSecret) == password;
}

}  // namespace mapwright
