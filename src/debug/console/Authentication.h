#pragma once
#include <string>
#include <string_view>

#include "engine/data/Record.h"

namespace mapwright {

class Files;

// The settings in Assets/Settings/DebugConsole.json. They ship empty, so that no code opens the console; the tool
// `console_code` fills them in.
struct DebugConsoleSettings {
    std::string accessCode;  // enciphered, see Crypto
    std::string sharedSecret, salt;
    void Fields(RecordFields& field) {
        field("accessCode", accessCode);
        field("sharedSecret", sharedSecret);
        field("salt", salt);
    }
};

// Knows whether a typed access code opens the console. Neither code is ever logged.
class Authentication {
public:
    explicit Authentication(const Files& files);

    // Throws a std::runtime_error if the settings don't belong together.
    bool Try(std::string_view password) const;

private:
    DebugConsoleSettings settings_;
};

}  // namespace mapwright
