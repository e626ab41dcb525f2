/*
 * Wraps OpenSSL's MD5 and base64 functions. A Digest takes bytes from add() or addFile() in any
 * number of parts, and finish() turns the sum into text. MD5() and getFileMD5() each use a fresh
 * Digest for one input.
 */
#include "platform/zr/Digest.h"

#include "platform/base/Errors.h"

#include <openssl/evp.h>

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

// Defined here because the header only declares the context type.
void Digest::Free::operator()(evp_md_ctx_st* context) const { EVP_MD_CTX_free(context); }

Digest::Digest() : context_(EVP_MD_CTX_new()) { begin(); }

void Digest::begin() { require(EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr), "no digest"); }

void Digest::add(std::string_view bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }

// The last read is usually short and sets eof, so gcount() tells how much of the part is new. A
// missing file skips the loop without eof and gives -1, while an empty one gives 0. After a
// failure, the parts already read stay in the digest.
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
    // A finished context takes no more bytes until it is initialised again.
    begin();
    return hex(result, size);
}

std::string MD5(std::string_view text) {
    Digest digest;
    digest.add(text);
    return digest.finish();
}

std::string getFileMD5(const std::string& path) {
    Digest digest;
    return digest.addFile(path) < 0 ? "" : digest.finish();
}

std::string base64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // OpenSSL appends a zero
    text.resize(std::size_t(EVP_EncodeBlock(raw(text), raw(bytes), int(bytes.size()))));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::size_t padding = 0;
    while (padding < 2 && padding < text.size() && text[text.size() - 1 - padding] == '=') ++padding;
    // At most two signs count as padding; a third stays in `letters` and is refused.
    std::string_view letters = text.substr(0, text.size() - padding);
    if (text.size() % 4 != 0 || letters.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz"
                                                          "0123456789+/") != letters.npos)
        return {};
    std::string bytes(text.size() / 4 * 3, '\0');
    // OpenSSL decodes padding as zero bytes, which are cut off below: "YWI=" gives three bytes, of
    // which "ab" remains.
    if (EVP_DecodeBlock(raw(bytes), raw(text), int(text.size())) < 0) return {};
    return bytes.substr(0, bytes.size() - padding);
}

}
