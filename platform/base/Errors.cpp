#include "platform/base/Errors.h"

#include <cstdio>
#include <mutex>
#include <set>

static ErrorListener listener = nullptr;

void fail(const std::string& text) { throw Error(text); }

void setErrorListener(ErrorListener next) { listener = next; }

void reportError(std::string_view where) {
    std::string text(where);
    try {
        throw;
    } catch (const std::exception& error) {
        text += std::string(": ") + error.what();
    } catch (...) {
        text += ": unknown error";
    }
    std::fprintf(stderr, "%s\n", text.c_str());
    if (listener) listener(text);
}

void warnOnce(const std::string& text) {
    static std::mutex lock;                     // loaders warn from their own threads
    static std::set<std::string> told;
    std::lock_guard held(lock);
    if (told.size() < 10000 && told.insert(text).second) std::fprintf(stderr, "%s\n", text.c_str());
}
