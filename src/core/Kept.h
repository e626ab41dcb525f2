#pragma once
// One object of a kind for each running client: made when it is first asked for, gone with the client.
// Feature records and data tables live here, so a restart begins with none of the old ones.

#include "platform/base/Errors.h"
#include "platform/base/Types.h"

#include <memory>
#include <utility>
#include <vector>

class Kept {
public:
    template <class T, class Make> T& get(int place, Make make) {
        if (std::size_t(place) >= things_.size()) things_.resize(std::size_t(place) + 1);
        if (!things_[std::size_t(place)]) {
            std::shared_ptr<T> made(new T(make()));  // may ask for others, and so move things_
            things_[std::size_t(place)] = made;
        }
        return *static_cast<T*>(things_[std::size_t(place)].get());
    }

    void onConnect(void (*renew)()) { renewals_.push_back(renew); }
    void connected() {
        for (std::size_t i = 0; i < renewals_.size(); ++i) renewals_[i]();
    }
    void clear() { auto gone = std::exchange(things_, {}); }

private:
    std::vector<std::shared_ptr<void>> things_;
    std::vector<void (*)()> renewals_;
};

Kept& kept();

// The record of a feature, one object from start to end: moduleInfo<TitleInfo>().owned
// Each successful connect makes it new, or calls its reset() if it has one and so decides what it keeps.
template <class Info> Info& moduleInfo() {
    return kept().get<Info>(typeNumber<Info>(), [] {
        kept().onConnect([] {
            Info& info = moduleInfo<Info>();
            if constexpr (requires { info.reset(); }) {
                info.reset();
            } else {
                std::destroy_at(&info);
                std::construct_at(&info);
            }
        });
        return Info();
    });
}
