/*
 * Splits a source into lines without comments, indentation and trailing blanks, and lets callers
 * read each one word by word. A `Line` remembers in `at_` how far it has been read; the readers
 * move it forward, and `take` puts it back if the word is another. Errors are thrown with the file
 * and number that the line carries, so callers needn't pass a place along.
 */
#include "content/shared/Source.h"

#include "platform/base/Number.h"
#include "platform/base/Utf8.h"

#include <cmath>

namespace content {

namespace {

bool blank(char letter) { return letter == ' ' || letter == '\t'; }

// A `#` starts a comment at the start of a line, or between blanks: "#24121f" is a colour.
std::size_t commentStart(std::string_view line) {
    bool quoted = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        // Skips the escaped character, so that \" doesn't end the quote and expose a later # as a
        // comment.
        if (line[i] == '\\' && quoted) ++i;
        else if (line[i] == '"') quoted = !quoted;
        else if (line[i] == '#' && !quoted &&
                 (i == 0 || (blank(line[i - 1]) && (i + 1 == line.size() || blank(line[i + 1])))))
            return i;
    }
    return line.size();
}

bool isText(std::string_view text) {
    while (!text.empty()) {
        const utf8::Character character = utf8::first(text);
        // The code for damage counts as an error only if it stands for a single byte; a longer one
        // was written that way in the text.
        if (character.code == 0 || (character.code == utf8::damaged && character.bytes == 1)) return false;
        text.remove_prefix(character.bytes);
    }
    return true;
}

}

SourceError::SourceError(const std::string& file, int line, const std::string& text)
    : Error((file.empty() ? "" : file + (line ? ":" + std::to_string(line) : "") + ": ") + text), file(file),
      line(line), text(text) {}

std::vector<Line> readLines(const std::string& file, std::string_view text) {
    std::vector<Line> lines;
    if (text.starts_with("\xef\xbb\xbf")) text.remove_prefix(3);
    // Skipped lines count too, so the number is the one an editor shows.
    for (int number = 1; !text.empty(); ++number) {
        std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        if (!isText(line)) throw SourceError(file, number, "is not UTF-8 text");
        std::size_t indent = std::min(line.find_first_not_of(' '), line.size());
        line.remove_prefix(indent);
        line = line.substr(0, commentStart(line));
        while (!line.empty() && (blank(line.back()) || line.back() == '\r')) line.remove_suffix(1);
        if (line.empty()) continue;
        // Comes after the comment and the blanks are cut off, so a tab before a mere comment does
        // no harm.
        if (blank(line.front())) throw SourceError(file, number, "is indented with a tab: use spaces");
        lines.emplace_back(file, number, int(indent), std::string(line));
    }
    return lines;
}

void Line::skipBlanks() {
    while (at_ < text.size() && blank(text[at_])) ++at_;
}

bool Line::atEnd() {
    skipBlanks();
    return at_ == text.size();
}

bool Line::atQuote() { return !atEnd() && text[at_] == '"'; }

std::string Line::word(const char* what) {
    if (atEnd()) fail(std::string("expected ") + what);
    std::string word;
    // Without a quote at its start, a word runs to the next blank, and quotes inside it are
    // ordinary letters.
    if (text[at_] != '"') {
        while (at_ < text.size() && !blank(text[at_])) word += text[at_++];
        return word;
    }
    for (++at_; at_ < text.size() && text[at_] != '"'; ++at_) {
        // Only \n has a meaning of its own; any other escaped character stands for itself, as in
        // \" and \\.
        if (text[at_] == '\\' && at_ + 1 < text.size()) word += text[++at_] == 'n' ? '\n' : text[at_];
        else word += text[at_];
    }
    if (at_ == text.size()) fail("a quote is not closed");
    ++at_;
    return word;
}

bool Line::take(std::string_view wanted) {
    if (atEnd()) return false;
    std::size_t before = at_;
    // A quoted word never matches, so text in quotes can't be mistaken for a keyword.
    if (!atQuote() && word() == wanted) return true;
    at_ = before;
    return false;
}

// Accepts one leading +, as in "+3". If the text isn't a number, `number` keeps its value; an
// infinite one fails too.
bool parseNumber(std::string_view text, double& number) {
    if (text.starts_with('+')) text.remove_prefix(1);
    std::optional<double> value = numberIn<double>(text);
    if (value) number = *value;
    return value && std::isfinite(number);
}

double Line::value(const char* what) {
    std::string word = this->word(what);
    double number = 0;
    if (!parseNumber(word, number)) fail(std::string("expected ") + what + ", not \"" + word + "\"");
    return number;
}

int Line::whole(const char* what) {
    double number = value(what);
    // The limit lies below the largest int, 2147483647, so the conversion can't overflow. 3.0
    // passes, 3.5 doesn't.
    if (number != std::floor(number) || std::abs(number) > 2e9) fail(std::string("expected ") + what);
    return int(number);
}

Color Line::color() {
    const std::string word = this->word("a colour");
    if (std::optional<Color> color = colorOf(word)) return *color;
    fail("\"" + word + "\" is no colour");
}

std::string Line::rest() {
    skipBlanks();
    std::string rest = text.substr(at_);
    at_ = text.size();
    return rest;
}

std::vector<std::string> Line::words() {
    std::vector<std::string> words;
    while (!atEnd()) words.push_back(word());
    return words;
}

void Line::expectEnd() {
    if (!atEnd()) fail("does not understand \"" + rest() + "\"");
}

}
