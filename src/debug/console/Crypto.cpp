#include "debug/console/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <memory>
#include <stdexcept>

namespace mapwright {
namespace {

constexpr int blockSize = 16, lengthSize = 4, derivations = 1000;

auto* Raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }
auto* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
int Size(std::string_view bytes) { return static_cast<int>(bytes.size()); }

void Require(std::string_view text, const char* name) {
    if (text.empty()) throw std::invalid_argument(name);
}

void Expect(bool isDone, const char* complaint) {
    if (!isDone) throw std::runtime_error(complaint);
}

// A key that is wiped from memory as soon as it has been used.
struct Key {
    Key(std::string_view secret, std::string_view salt) {
        Expect(PKCS5_PBKDF2_HMAC_SHA1(secret.data(), Size(secret), Raw(salt), Size(salt), derivations,
                                      static_cast<int>(bytes.size()), bytes.data()),
               "No key could be made");
    }
    ~Key() { OPENSSL_cleanse(bytes.data(), bytes.size()); }
    Key(const Key&) = delete;
    Key& operator=(const Key&) = delete;

    std::array<unsigned char, 32> bytes;
};

enum class Direction { Decipher, Encipher };

std::string Cipher(Direction direction, std::string_view input, const Key& key, std::string_view vector) {
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string output(input.size() + blockSize, '\0');
    int length = 0, rest = 0;
    const bool isDone = EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, key.bytes.data(), Raw(vector),
                                          static_cast<int>(direction)) &&
                        EVP_CipherUpdate(cipher.get(), Raw(output), &length, Raw(input), Size(input)) &&
                        EVP_CipherFinal_ex(cipher.get(), Raw(output) + length, &rest);
    Expect(isDone, "The text was enciphered in another way");
    output.resize(length + rest);
    return output;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(Raw(text), Raw(bytes), Size(bytes)));
    return text;
}

std::string FromBase64(std::string_view text) {
    const std::unique_ptr<EVP_ENCODE_CTX, void (*)(EVP_ENCODE_CTX*)> decoder(EVP_ENCODE_CTX_new(), EVP_ENCODE_CTX_free);
    std::string bytes(text.size() + blockSize, '\0');
    int length = 0, rest = 0;
    EVP_DecodeInit(decoder.get());
    const bool isDone = EVP_DecodeUpdate(decoder.get(), Raw(bytes), &length, Raw(text), Size(text)) >= 0 &&
                        EVP_DecodeFinal(decoder.get(), Raw(bytes) + length, &rest) > 0;
    Expect(isDone, "The text is no Base64");
    bytes.resize(length + rest);
    return bytes;
}

// Takes an array from the start of the stream. It begins with its length, which is always that of one block.
std::string_view ReadByteArray(std::string_view& stream) {
    constexpr std::string_view blockLength("\x10\0\0\0", lengthSize);
    Expect(stream.size() >= lengthSize, "Stream did not contain properly formatted byte array");
    Expect(stream.starts_with(blockLength) && stream.size() >= lengthSize + blockSize,
           "Did not read byte array properly");
    const auto array = stream.substr(lengthSize, blockSize);
    stream.remove_prefix(lengthSize + blockSize);
    return array;
}

}  // namespace

std::string Crypto::EncryptStringAES(std::string_view plainText, std::string_view sharedSecret) const {
    Require(plainText, "plainText");
    Require(sharedSecret, "sharedSecret");
    std::string vector(blockSize, '\0');
    Expect(RAND_bytes(Raw(vector), blockSize) > 0, "No random numbers could be had");
    const std::string length{blockSize, 0, 0, 0};
    return ToBase64(length + vector + Cipher(Direction::Encipher, plainText, Key(sharedSecret, salt_), vector));
}

std::string Crypto::DecryptStringAES(std::string_view cipherText, std::string_view sharedSecret) const {
    Require(cipherText, "cipherText");
    Require(sharedSecret, "sharedSecret");
    const auto stored = FromBase64(cipherText);
    std::string_view rest = stored;
    const auto vector = ReadByteArray(rest);
    const auto text = Cipher(Direction::Decipher, rest, Key(sharedSecret, salt_), vector);
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    return text.starts_with(byteOrderMark) ? text.substr(byteOrderMark.size()) : text;
}

}  // namespace mapwright
