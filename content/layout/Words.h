#pragma once
// Splits layout sources into entries: the words of a line, and the entries indented below it.

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace content::layout {

struct Place {
    std::shared_ptr<const std::string> file;
    int line = 0;
};

// Messages for authors, "file:line: sentence". Compiling continues after an error.
class Complaints {
public:
    void add(const Place& place, const std::string& text) { add(mistakes_, place, text); }
    // Reports something that works, but looks wrong.
    void advise(const Place& place, const std::string& text) { add(advice_, place, text); }

    std::vector<std::string> all() const;  // mistakes, then advice
    std::vector<std::string> allAdvice() const { return lines(advice_); }
    void failOnMistakes() const;  // throws all mistakes in one error

private:
    using Texts = std::map<std::pair<std::string, int>, std::vector<std::string>>;
    static void add(Texts& texts, const Place& place, const std::string& text);
    static std::vector<std::string> lines(const Texts& texts);

    Texts mistakes_, advice_;
};

struct Word {
    std::string key, text;  // "key=text"; no key: a plain word
    bool quoted = false;
};

struct Entry {
    Place place;
    std::vector<Word> words;  // at least one
    std::vector<Entry> below;
};

std::vector<Entry> readEntries(const std::string& file, std::string_view text, Complaints& complaints);

std::vector<std::string> split(std::string_view text, char at);

}
