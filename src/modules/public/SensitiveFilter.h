#pragma once
// Words that players may not use in names and talk. A text is scanned once from left to right: a word that starts
// inside another's partial match isn't found.

#include <map>
#include <memory>
#include <string>
#include <string_view>

class SensitiveFilter {
public:
    void add(std::string_view word);

    bool hasSensitiveWord(std::string_view text) const;            // or something like a web address
    std::string filterSensitiveWord(std::string_view text) const;  // with each word as "**"; addresses stay
    static bool ipdressFilter(std::string_view text);              // is there something like a web address?

private:
    struct Node {
        std::map<char32_t, std::unique_ptr<Node>> next;
        std::string sensitiveWord;  // that ends here
    };
    template <class Hit> void scan(std::string_view text, Hit hit) const;

    Node root_;
};

SensitiveFilter& sensitiveFilter();  // with the words of the content
