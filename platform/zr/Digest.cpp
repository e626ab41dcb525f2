#include "platform/zr/Digest.h"

#include "platform/base/Errors.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <array>
#include <fstream>

namespace zr {

static const unsigned char* raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
static unsigned char* raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

static std::string hex(const unsigned char* bytes, std::size_t count) {
    std::string text;
    for (std::size_t i = 0; i < count; ++i) {
        text += "0123456789abcdef"[bytes[i] >> 4];
        text += "0123456789abcdef"[bytes[i] & 15];
    }
    return text;
}

void Digest::Free::operator()(evp_md_ctx_st* context) const { EVP_MD_CTX_free(context); }

Digest::Digest(std::string kind) : kind_(std::move(kind)), context_(EVP_MD_CTX_new()) { begin(); }

void Digest::begin() {
    require(EVP_DigestInit_ex(context_.get(), EVP_get_digestbyname(kind_.c_str()), nullptr), "no such digest");
}

void Digest::add(std::string_view bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }

std::int64_t Digest::addFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::string part(1 << 16, '\0');
    std::int64_t size = 0;
    while (file) {
        file.read(part.data(), std::streamsize(part.size()));
        add(std::string_view(part).substr(0, std::size_t(file.gcount())));
        size += file.gcount();
    }
    return file.eof() && !file.bad() ? size : -1;
}

std::string Digest::finish() {
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(context_.get(), result, &size);
    begin();
    return hex(result, size);
}

static std::string digest(const char* kind, std::string_view bytes) {
    Digest digest(kind);
    digest.add(bytes);
    return digest.finish();
}

std::string MD5(std::string_view text) { return digest("MD5", text); }
std::string sha1(std::string_view bytes) { return digest("SHA1", bytes); }
std::string sha256(std::string_view bytes) { return digest("SHA256", bytes); }

std::string getFileMD5(const std::string& path) {
    Digest digest;
    return digest.addFile(path) < 0 ? "" : digest.finish();
}

std::string hmacSha256(std::string_view key, std::string_view bytes) {
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    HMAC(EVP_sha256(), key.data(), int(key.size()), raw(bytes), bytes.size(), result, &size);
    return hex(result, size);
}

std::uint32_t crc32(std::string_view bytes) {
    static constexpr auto table = [] {
        std::array<std::uint32_t, 256> table{};
        for (std::uint32_t i = 0; i < 256; ++i) {
            std::uint32_t value = i;
            for (int bit = 0; bit < 8; ++bit) value = value >> 1 ^ (value & 1 ? 0xedb88320 : 0);
            table[i] = value;
        }
        return table;
    }();
    std::uint32_t sum = ~0u;
    for (char byte : bytes) sum = sum >> 8 ^ table[(sum ^ std::uint8_t(byte)) & 255];
    return ~sum;
}

std::string base64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // OpenSSL closes it with a zero
    text.resize(std::size_t(EVP_EncodeBlock(raw(text), raw(bytes), int(bytes.size()))));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::size_t padding = 0;
    while (padding < 2 && padding < text.size() && text[text.size() - 1 - padding] == '=') ++padding;
    std::string_view letters = text.substr(0, text.size() - padding);
    if (text.size() % 4 != 0 || letters.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz"
                                                          "0123456789+/") != letters.npos)
        return {};
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(raw(bytes), raw(text), int(text.size())) < 0) return {};
    return bytes.substr(0, bytes.size() - padding);
}

}  // namespace zr
