#pragma once
// A list that may change while it is walked: removed items are skipped, added ones wait for the next walk,
// and whatever was cleared elsewhere drops out by itself.

#include "platform/base/Ref.h"

#include <vector>

template <class T> class LiveList {
public:
    void add(Ref<T> item) { items_.push_back(std::move(item)); }

    void remove(const T* item) {
        for (std::size_t i = 0; i < items_.size(); ++i) {
            if (items_[i].get() == item) items_[i] = nullptr;
        }
        tidy();
    }

    void clear() {
        for (std::size_t i = 0; i < items_.size(); ++i) items_[i] = nullptr;
        tidy();
    }

    template <class F> void each(F&& visit) {
        ++walks_;
        struct Done { LiveList& list; ~Done() { --list.walks_; list.tidy(); } } done{*this};
        for (std::size_t i = 0, count = items_.size(); i < count; ++i) {
            Ref<T> item = items_[i];
            if (!item) continue;
            if (item->dead()) items_[i] = nullptr;
            else visit(*item);
        }
    }

private:
    void tidy() {
        if (walks_ == 0) std::erase_if(items_, [](const Ref<T>& item) { return !item; });
    }

    std::vector<Ref<T>> items_;
    int walks_ = 0;
};
