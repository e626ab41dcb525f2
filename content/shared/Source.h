#pragma once
// Text sources of the content: lines of words, `#` and a blank start a comment, indentation counts where a kind wants
// it. Whatever is wrong with a source is told as "file:line: sentence" by throwing SourceError.

#include "platform/base/Errors.h"

#include <string>
#include <string_view>
#include <vector>

namespace content {

class SourceError : public Error {
public:
    SourceError(const std::string& file, int line, const std::string& text);
    explicit SourceError(const std::string& lines) : Error(lines) {}  // several at once
};

// Goes on after a mistake, so that an author sees all of them at once.
class Mistakes {
public:
    template <class F> void attempt(F&& run) {
        try {
            run();
        } catch (const SourceError& error) {
            if (all.find(error.what()) == std::string::npos)
                all += (all.empty() ? "" : "\n") + std::string(error.what());
        }
    }
    void tell() const {  // a line for each, if there are any
        if (!all.empty()) throw SourceError(all);
    }

private:
    std::string all;
};

// A line, and how far it has been read.
class Line {
public:
    Line(std::string file, int number, int indent, std::string text)
        : file(std::move(file)), number(number), indent(indent), text(std::move(text)) {}

    // The next word; one in "double quotes" may hold blanks, \n and \". Without a word: `what` was expected.
    std::string word(const char* what = "another word");
    double value(const char* what = "a number");
    int whole(const char* what = "a whole number");
    bool says(std::string_view word);  // takes the next word if it is this one
    bool atEnd();                      // nothing is left
    bool atQuote();                    // the next word is quoted
    std::string rest();                // all that is left, without blanks around it
    std::vector<std::string> words();  // likewise, as words
    void end();                        // fails if something is left

    [[noreturn]] void fail(const std::string& text) const { throw SourceError(file, number, text); }

    std::string file;
    int number = 0, indent = 0;
    std::string text;  // without comment, indentation and blanks at the end

private:
    void skipBlanks();
    std::size_t at = 0;
};

// All lines that say something. `file` is what errors call it.
std::vector<Line> readLines(const std::string& file, std::string_view text);

// A number that is one from its first to its last letter.
bool parseNumber(std::string_view text, double& number);

}
