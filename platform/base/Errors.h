#pragma once
// A broken expectation throws. Each entry from outside (frame, timer, touch, packet, load, reply) runs guarded:
// the error is reported once, and the client goes on.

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

// Tells of the exception being handled, and where it was caught.
void reportError(std::string_view where);

// Something worth a line that stops nobody: a missing picture, an unknown id. Each text is told once.
void warnOnce(const std::string& text);

// Who else hears of errors: the debug overlay, the crash report, a test that wants none.
using ErrorListener = void (*)(const std::string& text);
void setErrorListener(ErrorListener);

template <class F> void guarded(std::string_view where, F&& run) {
    try {
        run();
    } catch (...) {
        reportError(where);
    }
}
