/*
 * Queues news from any thread, and hands it to the listeners on the thread that calls poll().
 */
#include "platform/phone/Phone.h"

#include "platform/base/Errors.h"

void Phone::tell(PhoneNews news, Value data) {
    std::lock_guard lock(lock_);
    waiting_.emplace_back(news, std::move(data));
}

void Phone::poll() {
    std::vector<std::pair<PhoneNews, Value>> waiting;
    {
        // Listeners run after the lock is released, so they may call tell(); that news waits for
        // the next poll.
        std::lock_guard lock(lock_);
        waiting.swap(waiting_);
    }
    for (const auto& [news, data] : waiting) {
        guarded("phone", [&] { listeners_[std::size_t(news)](data); });
    }
}
