#pragma once
// MD5 digests as lower-case hexadecimal text, and base64.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct evp_md_ctx_st;

namespace zr {

class Digest {
public:
    Digest();
    void add(std::string_view bytes);
    std::int64_t addFile(const std::string& path);  // returns the file's size, or -1 if it can't be read
    std::string finish();                           // also begins a new digest

private:
    struct Free {
        void operator()(evp_md_ctx_st* context) const;
    };
    void begin();

    std::unique_ptr<evp_md_ctx_st, Free> context_;
};

std::string MD5(std::string_view text);
std::string getFileMD5(const std::string& path);  // "": the file can't be read

std::string base64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);  // none: it isn't valid

}
