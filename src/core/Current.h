#pragma once
// The base of objects that exist once in a running client: class GameClock : public Current<GameClock>. Its owner makes
// and destroys it. Two at once are an error, so a restart can't mix old and new.

#include "platform/base/Errors.h"
#include "platform/base/Types.h"

template <class T> class Current {
public:
    Current(const Current&) = delete;
    Current& operator=(const Current&) = delete;

    static T& current() {
        if (!current_) fail("no " + std::string(typeName<T>()) + " yet");
        return static_cast<T&>(*current_);
    }

    static bool exists() { return current_; }

protected:
    Current() {
        if (current_) fail("two of " + std::string(typeName<T>()) + " at once");
        current_ = this;
    }
    ~Current() { current_ = nullptr; }

private:
    inline static Current* current_ = nullptr;
};
