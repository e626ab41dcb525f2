#pragma once
// Splits layout sources into entries: the words of a line, and the entries indented below it.

#include "content/shared/Mistakes.h"

#include <string>
#include <string_view>
#include <vector>

namespace content::layout {

struct Word {
    std::string key, text;  // "key=text"; no key: a plain word
    bool quoted = false;
};

struct Entry {
    Place place;
    std::vector<Word> words;  // at least one
    std::vector<Entry> below;
};

std::vector<Entry> readEntries(const std::string& file, std::string_view text, Mistakes& mistakes);

std::vector<std::string> split(std::string_view text, char at);

}
