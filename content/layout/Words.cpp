#include "content/layout/Words.h"

#include "content/shared/Source.h"

#include <algorithm>

namespace content::layout {

void Complaints::add(Texts& texts, const Place& place, const std::string& text) {
    std::vector<std::string>& here = texts[{place.file ? *place.file : "", place.line}];
    if (std::find(here.begin(), here.end(), text) == here.end()) here.push_back(text);
}

std::vector<std::string> Complaints::lines(const Texts& texts) {
    std::vector<std::string> lines;
    for (const auto& [place, here] : texts) {
        for (const std::string& text : here) {
            lines.push_back(place.first + ":" + std::to_string(place.second) + ": " + text);
        }
    }
    return lines;
}

std::vector<std::string> Complaints::all() const {
    std::vector<std::string> all = lines(mistakes_);
    for (std::string& line : lines(advice_)) all.push_back(std::move(line));
    return all;
}

void Complaints::failOnMistakes() const {
    if (mistakes_.empty()) return;
    const auto& [place, first] = *mistakes_.begin();
    std::string text = first[0];
    std::vector<std::string> all = lines(mistakes_);
    for (std::size_t i = 1; i < all.size(); ++i) text += "\n" + all[i];
    throw SourceError(place.first, place.second, text);
}

namespace {

// Blanks in quotes don't end a word: key="two words"
std::vector<Word> wordsOf(std::string_view line, const Place& place, Complaints& complaints) {
    std::vector<Word> words;
    for (std::size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t') {
            ++i;
            continue;
        }
        Word word;
        bool open = false;
        for (; i < line.size() && (open || (line[i] != ' ' && line[i] != '\t')); ++i) {
            if (line[i] == '"') open = !open, word.quoted = true;
            else if (open && line[i] == '\\' && i + 1 < line.size()) word.text += line[++i] == 'n' ? '\n' : line[i];
            else if (line[i] == '=' && !open && word.key.empty() && !word.quoted) word.key.swap(word.text);
            else word.text += line[i];
        }
        if (open) complaints.add(place, "a quote is not closed");
        words.push_back(std::move(word));
    }
    return words;
}

}

std::vector<Entry> readEntries(const std::string& file, std::string_view text, Complaints& complaints) {
    auto name = std::make_shared<const std::string>(file);
    Entry top;
    std::vector<std::pair<int, Entry*>> open{{-1, &top}};  // [indentation, entry]: the last line's parents, then itself
    for (const Line& line : readLines(file, text)) {
        Place place{name, line.number};
        while (open.back().first >= line.indent) open.pop_back();
        Entry* parent = open.back().second;
        parent->below.push_back({place, wordsOf(line.text, place, complaints), {}});
        open.push_back({line.indent, &parent->below.back()});
    }
    return std::move(top.below);
}

std::vector<std::string> split(std::string_view text, char at) {
    std::vector<std::string> parts(1);
    for (char letter : text) {
        if (letter == at) parts.emplace_back();
        else parts.back() += letter;
    }
    return parts;
}

}
