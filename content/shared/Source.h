#pragma once
// Text sources of the content: lines of words, with comments after a `#`. Some kinds of content also use the
// indentation. Errors are thrown as SourceError: "file:line: sentence".

#include "content/shared/Palette.h"
#include "platform/base/Errors.h"

#include <string>
#include <string_view>
#include <vector>

namespace content {

class SourceError : public Error {
public:
    SourceError(const std::string& file, int line, const std::string& text);       // line 0: the whole file
    explicit SourceError(const std::string& lines) : Error(lines), text(lines) {}  // several at once

    std::string file;
    int line = 0;
    std::string text;
};

// A line, and how far it has been read.
class Line {
public:
    Line(std::string file, int number, int indent, std::string text)
        : file(std::move(file)), number(number), indent(indent), text(std::move(text)) {}

    // The next word; one in "double quotes" may hold blanks, \n and \". At the end, fails with "expected `what`".
    std::string word(const char* what = "another word");
    double value(const char* what = "a number");
    int whole(const char* what = "a whole number");
    Color color();                     // #24121f, or #24121f80 for half transparent
    bool take(std::string_view word);  // skips the next word if it is this one
    bool atEnd();
    bool atQuote();
    std::string rest();                // all that is left, without blanks around it
    std::vector<std::string> words();  // all that is left, as words
    void expectEnd();

    // A part of the text as a line of its own, whose errors name the same place.
    Line part(std::string text) const { return {file, number, 0, std::move(text)}; }
    [[noreturn]] void fail(const std::string& text) const { throw SourceError(file, number, text); }

    std::string file;
    int number = 0, indent = 0;
    std::string text;  // without comment, indentation and blanks at the end

private:
    void skipBlanks();
    std::size_t at_ = 0;
};

// Calls `read`, which reads a file that this line names. If the file is missing, the error is this line's.
template <class Read> decltype(auto) readNamedBy(const Line& line, Read&& read) {
    try {
        return read();
    } catch (const SourceError& error) {
        if (error.line > 0 || error.file.empty()) throw;
        line.fail(error.what());
    }
}

// All lines that aren't empty. `file` is the name for errors.
std::vector<Line> readLines(const std::string& file, std::string_view text);

// Succeeds only if the whole text is a number.
bool parseNumber(std::string_view text, double& number);

}
