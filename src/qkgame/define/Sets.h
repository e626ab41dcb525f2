#pragma once
// Questions to the small constant lists of the world.

#include <optional>
#include <utility>

namespace BattleDefine {

template <class List, class Key> constexpr bool holds(const List& list, const Key& key) {
    for (const auto& entry : list) {
        if (entry == key) return true;
    }
    return false;
}

// In a list of pairs, the second of the pair whose first is the key.
template <class List, class Key> constexpr auto lookUp(const List& list, const Key& key) {
    std::optional<decltype(list[0].second)> found;
    for (const auto& [first, second] : list) {
        if (first == key) found = second;
    }
    return found;
}

}
