#pragma once
// What the makers' layer on a phone does for the client: accounts and payment, the device, push, crash reports, speech.
// The client calls it by name, with a record; what it has to tell later reaches the client between two frames.
//
// For whoever writes a phone's side: Android calls the static method of that class with the record as one JSON text, or
// with the bare text where the record holds a single one; iOS calls the class method with the record as dictionary.
// A text that comes back and holds a JSON object is given as that object. A call that can't be made throws.

#include "platform/base/Call.h"
#include "platform/base/Value.h"

#include <array>
#include <memory>
#include <mutex>
#include <vector>

struct PhoneClass {
    const char* android;
    const char* ios;
};

// What a phone tells unasked.
enum class PhoneNews {
    login,
    switchAccount,
    pay,
    logout,
    netWorkChange,
    showWaiting,
    hideWaiting,
    speechResult,
    speechEvent,
    speechError,
    speechEnd,
    speechBegin,
    speechFile,
    count
};

class Phone {
public:
    enum System { Desktop, Android, Ios };
    using Listener = Call<void(const Value&)>;

    virtual ~Phone() = default;
    virtual System system() const = 0;
    virtual Value call(const PhoneClass&, const char* method, const Value& fields = {}) = 0;  // null: no answer

    void tell(PhoneNews news, Value data = {});  // by the phone's side, on any thread
    void listen(PhoneNews news, Listener listener) { listeners_[std::size_t(news)] = std::move(listener); }
    void poll();  // by the main loop, once a frame

private:
    std::array<Listener, std::size_t(PhoneNews::count)> listeners_;
    std::mutex lock_;
    std::vector<std::pair<PhoneNews, Value>> told_;
};

// Has none of these services but the clipboard and a microphone: it answers what it is asked with fixed values, and
// logs which other calls were made, never what was in them.
std::unique_ptr<Phone> desktopPhone();

double getUsedMemory();  // megabytes of this process; 0 where the system doesn't tell
