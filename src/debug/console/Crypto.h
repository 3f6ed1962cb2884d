#pragma once
#include <string>
#include <string_view>

namespace mapwright {

// Encrypts texts with AES-256 and a key made from a secret and a salt. The result is Base64, which fits into a settings
// file, and differs each time, even for the same text.
class Crypto {
public:
    explicit Crypto(std::string salt) : salt_(std::move(salt)) {}

    // Throws a std::invalid_argument if the text or the secret is empty.
    std::string EncryptStringAES(std::string_view plainText, std::string_view sharedSecret) const;
    // Throws a std::runtime_error if the text can't be decrypted with this secret and salt. Its message doesn't reveal
    // the texts.
    std::string DecryptStringAES(std::string_view cipherText, std::string_view sharedSecret) const;

private:
    std::string salt_;
};

}  // namespace mapwright
