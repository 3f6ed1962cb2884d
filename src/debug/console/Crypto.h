#pragma once
#include <string>
#include <string_view>

namespace mapwright {

// Texts enciphered with AES-256 under a key from a secret and a salt, as Base64 that fits into a settings file. Each
// call makes another text of the same one.
class Crypto {
public:
    explicit Crypto(std::string salt) : salt_(std::move(salt)) {}

    // An empty text or secret is a std::invalid_argument.
    std::string EncryptStringAES(std::string_view plainText, std::string_view sharedSecret) const;
    // What wasn't made with this secret and salt is a std::runtime_error, which tells nothing of the texts.
    std::string DecryptStringAES(std::string_view cipherText, std::string_view sharedSecret) const;

private:
    std::string salt_;
};

}  // namespace mapwright
