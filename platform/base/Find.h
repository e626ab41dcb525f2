#pragma once
// Looks for something in a list or a map:
//     Friend* asker = findIn(friends, packet.id, &Friend::id);     // nullptr: there is none
//     const Goods* goods = findIn(goodsById, id);                  // in a map, by its key
//     int count = valueIn(countById, id);                          // a copy, or 0
//     Node* hidden = findIf(nodes, isHidden);
//     if (contains(friends, packet.id, &Friend::id)) ...
//     list->jumpToItem(placeIn(friends, packet.id, &Friend::id));  // from 1; 0: there is none
// In a list or a map of pointers, such as Ref, they find the object itself.

#include <algorithm>
#include <functional>
#include <ranges>
#include <type_traits>

template <class T>
concept Keyed = requires { typename std::remove_reference_t<T>::mapped_type; };

template <class Entry> auto* pointerTo(Entry& entry) {
    if constexpr (std::is_pointer_v<Entry>) return entry;
    else if constexpr (requires {
                           *entry;
                           entry.get();
                       })
        return entry.get();
    else return &entry;
}

// What is found outlives the call, unless a function has returned a list of objects by value.
template <class List>
concept Lasting = std::ranges::borrowed_range<List> || std::is_pointer_v<std::ranges::range_value_t<List>>;

template <Lasting List, class Value, class Field = std::identity> requires(!Keyed<List>)
auto* findIn(List&& list, const Value& value, Field field = {}) {
    auto found = std::ranges::find(list, value, field);
    return found == std::ranges::end(list) ? nullptr : pointerTo(*found);
}

template <Keyed Map, class Key = typename Map::key_type> auto* findIn(Map& map, const Key& key) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : pointerTo(found->second);
}

template <Lasting List, class Test> auto* findIf(List&& list, Test test) {
    auto found = std::ranges::find_if(list, test);
    return found == std::ranges::end(list) ? nullptr : pointerTo(*found);
}

template <Keyed Map, class Key = typename Map::key_type>
typename Map::mapped_type valueIn(const Map& map, const Key& key, typename Map::mapped_type otherwise = {}) {
    auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}

template <std::ranges::range List, class Value, class Field = std::identity>
int placeIn(const List& list, const Value& value, Field field = {}) {
    auto found = std::ranges::find(list, value, field);
    return found == std::ranges::end(list) ? 0 : int(found - std::ranges::begin(list)) + 1;
}

template <std::ranges::range List, class Value, class Field = std::identity>
constexpr bool contains(const List& list, const Value& value, Field field = {}) {
    return std::ranges::find(list, value, field) != std::ranges::end(list);
}
