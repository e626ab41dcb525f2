#pragma once
// Words that players may not use in names and in the chat. A text is scanned once from left to right: a word that
// starts inside another's partial match isn't found.

#include <map>
#include <memory>
#include <string>
#include <string_view>

class SensitiveFilter {
public:
    void add(std::string_view word);

    bool hasSensitiveWord(std::string_view text) const;            // also true for something like a web address
    std::string filterSensitiveWord(std::string_view text) const;  // replaces each word by "**"; addresses stay
    static bool ipdressFilter(std::string_view text);              // finds something like a web address

private:
    struct Node {
        std::map<char32_t, std::unique_ptr<Node>> next;
        std::string sensitiveWord;  // the word that ends at this node; "": no word
    };
    template <class Hit> void scan(std::string_view text, Hit hit) const;

    Node root_;
};

SensitiveFilter& sensitiveFilter();  // filled with the content's words
