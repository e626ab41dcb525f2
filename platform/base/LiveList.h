#pragma once
// A list that may change while it is walked: removed items are skipped, added ones wait for the next walk, and dead
// objects are removed.

#include "platform/base/Ref.h"

#include <type_traits>
#include <vector>

template <class T> class LiveList {
public:
    void add(Ref<T> item) { items_.push_back(std::move(item)); }

    void remove(const T* item) {
        for (Ref<T>& place : items_) {
            if (place.get() == item) drop(place);
        }
        tidy();
    }

    void clear() {
        for (std::size_t i = 0; i < items_.size(); ++i) drop(items_[i]);
        tidy();
    }

    // If `visit` returns false, the item is removed.
    template <class F> void each(F&& visit) {
        if (items_.empty()) return;
        ++walks_;
        struct Done {
            LiveList& list;
            ~Done() {
                --list.walks_;
                list.tidy();
            }
        } done{*this};
        for (std::size_t i = 0, count = items_.size(); i < count; ++i) {
            Ref<T> item = items_[i];
            if (!item) continue;
            bool stays = !item->dead();
            if constexpr (std::is_same_v<std::invoke_result_t<F&, T&>, bool>) stays = stays && visit(*item);
            else if (stays) visit(*item);
            if (!stays) drop(items_[i]);
        }
    }

    int count() const {
        int count = 0;
        for (const Ref<T>& item : items_) count += item && !item->dead();
        return count;
    }

private:
    void drop(Ref<T>& place) {
        place = nullptr;
        holes_ = true;
    }
    void tidy() {
        if (walks_ > 0 || !std::exchange(holes_, false)) return;
        std::erase_if(items_, [](const Ref<T>& item) { return !item; });
    }

    std::vector<Ref<T>> items_;
    int walks_ = 0;
    bool holes_ = false;
};
