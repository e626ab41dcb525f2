/*
 * Lends out objects and takes them back for reuse. items_ holds a copy of each one made, free_ a
 * copy of those not lent out, so T should be a handle whose copies mean the same object.
 */
#pragma once
// The object returned last is reused first. The pool keeps all it ever made.

#include <functional>
#include <vector>

template <class T> class CollectPool {
public:
    using Create = std::function<T()>;
    using Change = std::function<void(T&)>;

    CollectPool(Create create, Change destroy, Change reset, int reserve = 0)
        : create_(std::move(create)), destroy_(std::move(destroy)), reset_(std::move(reset)) {
        for (int i = 0; i < reserve; ++i) free_.push_back(items_.emplace_back(create_()));
    }
    ~CollectPool() { clear(); }
    CollectPool(const CollectPool&) = delete;

    T create() {
        // A new item comes straight from create_. reset_ runs when an item is returned, not when
        // it is lent.
        if (free_.empty()) return items_.emplace_back(create_());
        T item = std::move(free_.back());
        free_.pop_back();
        return item;
    }
    void free(T item) {  // `item` must come from here, and not be free
        reset_(item);
        free_.push_back(std::move(item));
    }
    void clear() {
        // This also destroys items that are still lent out, so they must not be given to free()
        // afterwards.
        for (T& item : items_) destroy_(item);
        items_.clear();
        free_.clear();
    }
    template <class F> void foreachItem(F&& visit) {
        for (T& item : items_) visit(item);
    }
    int getItemNum() const { return int(items_.size()); }
    int getFreeNum() const { return int(free_.size()); }

private:
    Create create_;
    Change destroy_, reset_;
    std::vector<T> items_, free_;
};
