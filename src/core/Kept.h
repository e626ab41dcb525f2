#pragma once
// One object of a type for each running client: made when it is first used, destroyed with the client.
//     kept<ShopInfo>()
// Types with the base NewAtLogin are made anew at each login, as for data from the server. The others also stay then.

#include "platform/base/Errors.h"
#include "platform/base/Types.h"

#include <memory>
#include <utility>
#include <vector>

struct NewAtLogin {};

class Kept {
public:
    template <class T, class Make> T& get(Make make) {
        auto place = std::size_t(typeNumber<T>());
        if (place >= things_.size()) things_.resize(place + 1);
        if (!things_[place]) {
            std::shared_ptr<T> made(new T(make()));  // make() may add other objects to things_
            things_[place] = made;
        }
        return *static_cast<T*>(things_[place].get());
    }

    void onConnect(void (*renew)()) { renewals_.push_back(renew); }
    void connected() {  // at each login
        for (std::size_t i = 0; i < renewals_.size(); ++i) renewals_[i]();
    }
    void clear() { auto gone = std::exchange(things_, {}); }

private:
    std::vector<std::shared_ptr<void>> things_;
    std::vector<void (*)()> renewals_;
};

Kept& kept();

template <class T, class Make> T& kept(Make make) { return kept().get<T>(make); }

// At a login, reset() is called if the type has one. Otherwise the object is made anew at the same address.
template <class T> void renew(T& thing) {
    if constexpr (requires { thing.reset(); }) {
        thing.reset();
    } else {
        std::destroy_at(&thing);
        std::construct_at(&thing);
    }
}

template <class T> T& kept() {
    return kept<T>([] {
        if constexpr (std::is_base_of_v<NewAtLogin, T>) kept().onConnect([] { renew(kept<T>()); });
        return T();
    });
}
