#pragma once
// A broken expectation throws. Each frame, timer, touch, packet, load and reply is handled in guarded(): an error is
// logged once, and the client goes on.

#include <stdexcept>
#include <string>
#include <string_view>

class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

[[noreturn]] void fail(const std::string& text);

inline void require(bool condition, const char* text) {
    if (!condition) fail(text);
}
inline void require(bool condition, const std::string& text) {
    if (!condition) fail(text);
}

// Reports the exception being handled, and where it was caught.
void reportError(std::string_view where);

// For a problem that stops nothing, such as a missing picture or an unknown id. Each text is logged once.
void warnOnce(const std::string& text);

// Gets each error, also one that was logged before: for the debug overlay, the crash report, or a test.
using ErrorListener = void (*)(const std::string& text);
void setErrorListener(ErrorListener);

template <class F> void guarded(std::string_view where, F&& run) {
    try {
        run();
    } catch (...) {
        reportError(where);
    }
}
