/*
 * Finds forbidden words with a tree of characters in which each path from root_ spells the
 * beginning of a word. add() grows the tree; scan() walks it along a text and reports each word to
 * a callback. hasSensitiveWord() stops at the first word and also looks for web addresses, while
 * filterSensitiveWord() goes on to the end and replaces words only. sensitiveFilter() gives the
 * shared filter with the words of the table.
 */
#include "modules/public/SensitiveFilter.h"

#include "config/NameRow.h"
#include "core/Kept.h"
#include "platform/base/Utf8.h"

SensitiveFilter& sensitiveFilter() {
    auto& filter = kept<std::unique_ptr<SensitiveFilter>>([] {
        auto made = std::make_unique<SensitiveFilter>();
        for (const SensitiveRow& row : conf::SensitiveWord().rows()) made->add(row.word);
        return made;
    });
    return *filter;
}

void SensitiveFilter::add(std::string_view word) {
    if (word.empty()) return;
    Node* node = &root_;
    for (std::string_view rest = word; !rest.empty();) {
        // take() cuts the first character off `rest`, which ends the loop. Words with the same
        // beginning share their nodes.
        auto& next = node->next[utf8::take(rest)];
        if (!next) next = std::make_unique<Node>();
        node = next.get();
    }
    node->sensitiveWord = word;
}

// Calls hit() for each word found, until it returns false.
template <class Hit> void SensitiveFilter::scan(std::string_view text, Hit hit) const {
    const Node* node = &root_;
    while (!text.empty()) {
        char32_t letter = utf8::take(text);
        auto next = node->next.find(letter);
        // The letter doesn't continue the match, so it is tried as the start of a new one. Without
        // this, "甲乙" would be missed in "甲甲乙".
        if (next == node->next.end()) next = (node = &root_)->next.find(letter);
        if (next == node->next.end()) continue;
        node = next->second.get();
        // The walk stays at this node after a hit, so "甲乙丙" is reported after "甲乙" if both are
        // words.
        if (!node->sensitiveWord.empty() && !hit(node->sensitiveWord)) return;
    }
}

bool SensitiveFilter::hasSensitiveWord(std::string_view text) const {
    bool found = ipdressFilter(text);
    // The callback sets `found` and returns false, which ends the scan.
    if (!found) scan(text, [&](const std::string&) { return !(found = true); });
    return found;
}

std::string SensitiveFilter::filterSensitiveWord(std::string_view text) const {
    std::string result(text);
    scan(text, [&](const std::string& word) {
        std::size_t at = 0;
        // Replaces the word everywhere at once; scan() reads `text`, so this doesn't disturb it.
        // Stepping over the two stars keeps a word such as "*" from being found in them forever.
        for (; (at = result.find(word, at)) != std::string::npos; at += 2) result.replace(at, word.size(), "**");
        return true;
    });
    return result;
}

static bool isWordLetter(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
}

// Finds "?.c" (also .o, .n ...: starts of common domains), "www.?" and "?google?.?". ? is a letter, digit or "_".
bool SensitiveFilter::ipdressFilter(std::string_view text) {
    for (std::size_t dot = text.find('.'); dot != text.npos; dot = text.find('.', dot + 1)) {
        // A dot at the end has no character after it to read.
        if (dot + 1 == text.size()) break;
        std::string_view before = text.substr(0, dot);
        char after = text[dot + 1];
        bool follows = dot > 0 && isWordLetter(before.back());
        if (follows && std::string_view("bcfgimnor|").find(after) != std::string_view::npos) return true;
        if (isWordLetter(after) && before.ends_with("www")) return true;
        // Needs eight characters before the dot, as in "1google_": without the last one, the name
        // has seven and its first is the "1".
        if (isWordLetter(after) && follows && before.size() > 7) {
            std::string_view name = before.substr(0, before.size() - 1);
            char first = name[name.size() - 7];
            if (name.ends_with("google") && isWordLetter(first) && first != '_') return true;
        }
    }
    return false;
}
