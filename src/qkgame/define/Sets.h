/*
 * Membership test by linear search, usable at compile time; empty lists hold nothing.
 */
#pragma once

namespace BattleDefine {

template <class List, class Key> constexpr bool holds(const List& list, const Key& key) {
    for (const auto& entry : list) {
        if (entry == key) return true;
    }
    return false;
}

}
