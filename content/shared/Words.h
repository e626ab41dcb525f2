#pragma once
// The words of a language for sources. They stand in tables: a row begins with the word's `name`, and the rest is its
// meaning, such as a function or a colour. So each word stands once, and a misspelt one is an error with its line.

#include "content/shared/Source.h"
#include "platform/base/Find.h"

#include <algorithm>
#include <variant>

namespace content {

// The row for a word of this line. An unknown word fails with a list of those that are known.
template <class Table>
const auto& wordOf(const Line& line, const Table& words, std::string_view name) {
    if (const auto* found = findIf(words, [&](const auto& word) { return word.name == name; })) return *found;
    std::string known;
    for (const auto& word : words) known += " " + std::string(word.name);
    line.fail("unknown word \"" + std::string(name) + "\"; here may stand:" + known);
}

// A word at the end of a line, and the member that it sets. A bool's word stands alone, a number or colour follows its
// word. What else may follow is read by a function: {"trim", [](Part& part, Line& line) { ... }}
template <class Thing>
struct Option {
    std::string_view name;
    std::variant<bool Thing::*, int Thing::*, float Thing::*, double Thing::*, Color Thing::*, void (*)(Thing&, Line&)>
        meaning;
};

// Reads options until the line's end.
template <class Thing, std::size_t count>
void readOptions(Line& line, Thing& thing, const Option<Thing> (&options)[count]) {
    struct Read {
        Line& line;
        Thing& thing;
        void operator()(bool Thing::* member) const { thing.*member = true; }
        void operator()(int Thing::* member) const { thing.*member = line.whole(); }
        void operator()(float Thing::* member) const { thing.*member = float(line.value()); }
        void operator()(double Thing::* member) const { thing.*member = line.value(); }
        void operator()(Color Thing::* member) const { thing.*member = line.color(); }
        void operator()(void (*read)(Thing&, Line&)) const { read(thing, line); }
    };
    while (!line.atEnd()) std::visit(Read{line, thing}, wordOf(line, options, line.word()).meaning);
}

}
