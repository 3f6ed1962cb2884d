// Writes the settings with which a code opens the debug console:
//
//     build/release/console_code assets/Settings/DebugConsole.json
//
// It asks for the code, so that no shell remembers it. Keep the file out of commits: it belongs to one deployment.
#include <fmt/format.h>

#include <fstream>
#include <iostream>
#include <random>

#include "Arguments.h"
#include "debug/console/Authentication.h"
#include "debug/console/Crypto.h"

using namespace mapwright;

namespace {

std::string RandomDigits() {
    std::random_device random;
    std::uniform_int_distribution<std::uint64_t> thirteenDigits(0, (std::uint64_t{1} << 52) - 1);
    return fmt::format("{:013X}", thirteenDigits(random));
}

}  // namespace

int main(int count, char** words) {
    Arguments arguments(count, words);
    const auto file = arguments.Next<std::string>();
    arguments.End();
    if (!file) {
        std::cerr << "console_code FILE   reads the access code from standard input\n";
        return 1;
    }
    std::cerr << "Access code: ";
    std::string code;
    if (!std::getline(std::cin, code) || code.empty()) {
        std::cerr << "Without a code the console stays shut; nothing was written\n";
        return 1;
    }
    DebugConsoleSettings settings{.sharedSecret = RandomDigits(), .salt = RandomDigits()};
    settings.accessCode = Crypto(settings.salt).EncryptStringAES(code, settings.sharedSecret);
    if (std::ofstream(*file) << WriteJson(settings) << '\n') return 0;
    std::cerr << *file << " can't be written\n";
    return 1;
}
