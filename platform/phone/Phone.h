#pragma once
// The services of a phone, from the manufacturers' libraries: accounts and payment, the device, push messages, crash
// reports, speech. The client calls them by name, with a record. Their news reach the client once a frame.
//
// A build for a phone derives its own class from Phone, and passes it to Sdk::init (modules/sdk/Sdk.h).
// To implement `call` for Android: run the static method of the class, with the record as a JSON text, or with the bare
// text if the record is only a text. For iOS: run the class method, with the record as a dictionary. If the result is a
// text with a JSON object, return the object. Throw if the call isn't possible.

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

// News from the phone, also results of earlier calls.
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

    void tell(PhoneNews news, Value data = {});  // called by the phone's side, on any thread
    void listen(PhoneNews news, Listener listener) { listeners_[std::size_t(news)] = std::move(listener); }
    void poll();  // once a frame

private:
    std::array<Listener, std::size_t(PhoneNews::count)> listeners_;
    std::mutex lock_;
    std::vector<std::pair<PhoneNews, Value>> waiting_;
};

// Only the clipboard, web pages and the microphone work. Questions get fixed answers; other calls are logged without
// their fields.
std::unique_ptr<Phone> desktopPhone(int versionCode);

double getUsedMemory();  // megabytes of this process; 0 where the system doesn't tell
