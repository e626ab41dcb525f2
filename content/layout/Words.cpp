/*
 * Turns layout text into a tree of entries. readEntries takes the lines in order, cuts each into
 * words and hangs it below the nearest earlier line that is indented less. An open quote is noted
 * as a mistake and reading goes on, so one pass can gather several mistakes.
 */
#include "content/layout/Words.h"

namespace content::layout {

namespace {

// Blanks in quotes don't end a word: key="two words"
std::vector<Word> wordsOf(std::string_view line, const Place& place, Mistakes& mistakes) {
    std::vector<Word> words;
    for (std::size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t') {
            ++i;
            continue;
        }
        Word word;
        bool open = false;
        for (; i < line.size() && (open || (line[i] != ' ' && line[i] != '\t')); ++i) {
            if (line[i] == '"') {
                open = !open;
                // Stays set after the closing quote, so a later = in the same word is plain text:
                // "a"=b gives the text a=b and no key.
                word.quoted = true;
            } else if (open && line[i] == '\\' && i + 1 < line.size()) word.text += line[++i] == 'n' ? '\n' : line[i];
            else if (line[i] == '=' && !open && word.key.empty() && !word.quoted) word.key.swap(word.text);
            else word.text += line[i];
        }
        if (open) mistakes.add(place, "a quote is not closed");
        words.push_back(std::move(word));
    }
    return words;
}

}

std::vector<Entry> readEntries(const std::string& file, std::string_view text, Mistakes& mistakes) {
    auto name = std::make_shared<const std::string>(file);
    Entry top;
    std::vector<std::pair<int, Entry*>> open{{-1, &top}};  // [indentation, entry]: the last line's parents, then itself
    for (const Line& line : readLines(file, text)) {
        Place place{name, line.number};
        while (open.back().first >= line.indent) open.pop_back();
        Entry* parent = open.back().second;
        // This may move the parent's earlier entries in memory, but no pointer to them is left in
        // open: they were popped above, as they are indented at least as far as this line.
        parent->below.push_back({place, wordsOf(line.text, place, mistakes), {}});
        open.push_back({line.indent, &parent->below.back()});
    }
    return std::move(top.below);
}

std::vector<std::string> split(std::string_view text, char at) {
    // Starts with one part, so an empty text gives one empty part, and a/b/ split at / ends with
    // an empty one.
    std::vector<std::string> parts(1);
    for (char letter : text) {
        if (letter == at) parts.emplace_back();
        else parts.back() += letter;
    }
    return parts;
}

}
