/*
 * Throws errors that carry their call stack, and reports the one being handled to the log and a
 * listener. Catchers see a plain Error; only callStackOfError() looks for the TracedError behind
 * it.
 */
#include "platform/base/Errors.h"

#include "platform/base/CallStack.h"
#include "platform/base/Log.h"

namespace {

struct TracedError : Error {
    TracedError(const std::string& text, CallStack stack) : Error(text), stack(std::move(stack)) {}
    CallStack stack;
};

ErrorListener listener = nullptr;

}

void fail(const std::string& text) { throw TracedError(text, CallStack::here()); }

void setErrorListener(ErrorListener next) { listener = next; }

void reportError(std::string_view where) {
    std::string text(where);
    try {
        // Throws the current exception again to learn its type. Outside a catch block this would
        // end the program.
        throw;
    } catch (const std::exception& error) {
        text += std::string(": ") + error.what();
    } catch (...) {
        text += ": unknown error";
    }
    Log::problemOnce(text);  // what fails in one frame mostly fails in the next as well
    // The exception is still being handled here, so the listener can call callStackOfError().
    if (listener) listener(text);
}

CallStack callStackOfError() {
    try {
        if (std::exception_ptr error = std::current_exception()) std::rethrow_exception(error);
    } catch (const TracedError& error) {
        return error.stack;
    } catch (...) {}
    return {};
}

void warnOnce(const std::string& text) { Log::problemOnce(text); }
