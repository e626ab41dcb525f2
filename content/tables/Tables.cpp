/*
 * Turns tab-parted tables and numbered texts into records for the client, and checks both against
 * the C++ code that uses them. For a table, rowsOf splits each file into cells, and one Builder
 * merges the files, refuses what can't be right and finally notes odd cells. Texts go into a map
 * ordered by number, which tableOf turns into a table and checkTexts compares with the numbers
 * found in code. The code is never parsed properly: the checks search for fixed spellings and line
 * starts, so they depend on how it is laid out.
 */
#include "content/tables/Tables.h"

#include "content/shared/Mistakes.h"
#include "content/shared/Source.h"

#include <algorithm>
#include <filesystem>

namespace content::tables {

namespace {

// `line` counts from 1 and includes comments and empty lines, so that messages point to the right
// place in the source.
struct Row {
    int line = 0;
    std::vector<std::string> cells;
};

// Lines that start with a # are comments. Blanks in cells are kept.
std::vector<Row> rowsOf(const File& file) {
    std::vector<Row> rows;
    std::string_view text = file.text;
    // Drops the UTF-8 byte order mark, which would otherwise become part of the first column's
    // name or hide a leading #.
    if (text.starts_with("\xef\xbb\xbf")) text.remove_prefix(3);
    for (int number = 1; !text.empty(); ++number) {
        std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        while (!line.empty() && (line.back() == '\r' || line.back() == '\t')) line.remove_suffix(1);
        if (line.empty() || line.front() == '#') continue;
        Row& row = rows.emplace_back(Row{number, {}});
        // Splits at each tab, so two tabs in a row give an empty cell. Tabs at the line's end are
        // gone by now: a row may have fewer cells than the table has columns, and its last cell is
        // never empty.
        for (std::size_t start = 0; start <= line.size();) {
            std::size_t tab = std::min(line.find('\t', start), line.size());
            row.cells.emplace_back(line.substr(start, tab - start));
            start = tab + 1;
        }
    }
    return rows;
}

std::string withBreaks(std::string text) {  // \n in a source becomes a line break
    for (std::size_t at = 0; (at = text.find("\\n", at)) != std::string::npos;) text.replace(at, 2, "\n");
    return text;
}

// Numbers, lists of numbers, and times such as "8:30" or "*/15"; "8:30-9:00" counts as words.
bool isNumeric(const std::string& cell) {
    // A minus behind a digit makes a range, hence words; one at the start or behind a comma is a
    // sign, as in "3,-4".
    for (std::size_t at = 0; (at = cell.find('-', at)) != std::string::npos; ++at) {
        if (at > 0 && std::isdigit(std::uint8_t(cell[at - 1]))) return false;
    }
    return cell.find_first_not_of("0123456789.,;|:*/- ") == std::string::npos;
}

// Collects the rows of all files of one table. Columns are the union of the files' columns in
// order of first appearance, and keys are unique across all files: a later file can add rows and
// columns, but can't fill in cells of an earlier row. `lines_` runs parallel to the table's rows.
// The note function is only referred to, so it has to outlive the builder.
class Builder {
public:
    explicit Builder(const Note& note) : note_(note) {}

    void add(const File& file) {
        std::vector<Row> rows = rowsOf(file);
        if (rows.empty()) throw SourceError(file.name, 0, "has no line with the columns' names");
        auto refuse = [&](const std::string& why) { throw SourceError(file.name, rows[0].line, why); };
        std::vector<std::size_t> places;  // the columns' places in the whole table
        for (const std::string& name : rows[0].cells) {
            bool isName = !name.empty() && name.find(' ') == std::string::npos;
            if (!isName) refuse("\"" + name + "\" is no column's name: tabs part the columns");
            // A name not yet known gets the place behind the last column. If the table has id and
            // name, a file with id and price gets the places 0 and 2.
            std::size_t place = std::size_t(std::ranges::find(table_.columns, name) - table_.columns.begin());
            if (contains(places, place)) refuse("column " + name + " is given twice");
            if (place == table_.columns.size()) table_.columns.push_back(name);
            places.push_back(place);
        }
        // The first file always passes, as its first column has just got place 0. Later files have
        // to start with that same column.
        if (places[0] != 0) refuse("the first column has to be the key, " + table_.columns[0]);
        for (std::size_t i = 1; i < rows.size(); ++i) add(file.name, rows[i], places);
    }

    // Call this once, after the last file, for it moves the table out. Rows added before a later
    // file brought new columns are still too short, and findOddCells reads every column of every
    // row, so they are filled up with empty cells first.
    TableRecord finished() {
        for (std::vector<std::string>& row : table_.rows) row.resize(table_.columns.size());
        for (std::size_t column = 0; column < table_.columns.size(); ++column) findOddCells(column);
        return std::move(table_);
    }

private:
    void add(const std::string& file, const Row& row, const std::vector<std::size_t>& places) {
        auto refuse = [&](const std::string& why) { throw SourceError(file, row.line, why); };
        std::size_t count = row.cells.size(), max = places.size();
        const std::string &name = table_.columns[0], &key = row.cells[0];
        // Too many cells is a mistake, too few is not: the missing ones stay empty.
        if (count > max) {
            refuse("has " + std::to_string(count) + " cells, the table " + std::to_string(max) + " columns");
        }
        if (key.empty()) refuse("has no " + name);
        // A row with a single cell and two blanks in a row was probably aligned with blanks
        // instead of tabs. Without this, the whole line would become a key.
        if (count == 1 && max > 1 && key.find("  ") != std::string::npos) refuse("needs tabs between its cells");
        std::string place = file + ":" + std::to_string(row.line);
        auto [first, isNew] = keys_.try_emplace(key, place);
        if (!isNew) refuse(name + " " + key + " is given already: " + first->second);
        std::vector<std::string>& cells = table_.rows.emplace_back(table_.columns.size());
        for (std::size_t i = 0; i < row.cells.size(); ++i) cells[places[i]] = withBreaks(row.cells[i]);
        lines_.push_back(place);
    }

    // Notes words in columns of numbers. They are probably mistakes, but only the client knows a column's type.
    void findOddCells(std::size_t column) {
        std::size_t numbers = 0, words = 0;
        for (const auto& row : table_.rows)
            if (!row[column].empty()) ++(isNumeric(row[column]) ? numbers : words);
        // Notes words only if there are at least five numbers for each: 2 words among 10 numbers
        // are noted, among 9 they pass as a column of words. Empty cells count as neither, and
        // isNumeric accepts them below, so they are never noted.
        if (words * 5 > numbers) return;
        for (std::size_t i = 0; i < table_.rows.size(); ++i) {
            const std::string& cell = table_.rows[i][column];
            if (!isNumeric(cell)) {
                note_(lines_[i] + ": " + table_.columns[column] + " holds numbers, but here \"" + cell + "\"");
            }
        }
    }

    const Note& note_;
    TableRecord table_;
    std::vector<std::string> lines_;  // "file:line" of each row
    std::map<std::string, std::string> keys_;
};

// Calls `run` for each `start` in the code, with the text up to the closing bracket.
template <class F> void eachCall(std::string_view code, std::string_view start, F&& run) {
    for (std::size_t at = 0; (at = code.find(start, at)) != std::string_view::npos;) {
        at += start.size();
        run(at, code.substr(at, code.find(')', at) - at));
    }
}

// Finds `word` only as a whole entry of the list. In "idle, id" the first hit for "id" ends before
// an l and is passed over, the second one counts.
bool hasWord(std::string_view words, std::string_view word) {
    constexpr std::string_view between = ", \n";
    for (std::size_t at = 0; (at = words.find(word, at)) != std::string_view::npos; at += word.size()) {
        std::size_t end = at + word.size();
        bool begins = at == 0 || between.find(words[at - 1]) != std::string_view::npos;
        if (begins && (end == words.size() || between.find(words[end]) != std::string_view::npos)) return true;
    }
    return false;
}

// How many values `lang(70549, a, f(b, c))` gives; `rest` starts behind the number. -1: unknown.
int valuesIn(std::string_view rest) {
    int depth = 0, values = 0;
    char quote = 0;
    for (std::size_t i = 0; i < rest.size(); ++i) {
        char letter = rest[i];
        if (quote) {
            if (letter == '\\') ++i;
            else if (letter == quote) quote = 0;
        } else if (letter == '"' || letter == '\'') {
            quote = letter;
        } else if (letter == '(' || letter == '{' || letter == '[') {
            ++depth;
        } else if (letter == ')' || letter == '}' || letter == ']') {
            if (depth-- == 0) return values;
        } else if (letter == ',' && depth == 0) {
            ++values;
        } else if (rest.substr(i, 3) == "...") {
            return -1;
        }
    }
    return -1;
}

// The highest place counts, not how many there are: "{0} of {2}" needs 3 values, "{0} {0}" only 1.
int placesIn(const std::string& text) {  // "{0}" to "{9}"
    int places = 0;
    for (std::size_t i = 0; i + 2 < text.size(); ++i) {
        if (text[i] == '{' && text[i + 2] == '}' && text[i + 1] >= '0' && text[i + 1] <= '9') {
            places = std::max(places, text[i + 1] - '0' + 1);
        }
    }
    return places;
}

// How code names a text: `lang(70549, name)` and `say(70549)` also give its values, `textNoGold = 70549` doesn't.
enum class Naming { none, call, constant };

// `before` is the line up to the number, which has `length` digits.
Naming namingOf(std::string_view before, std::size_t length) {
    // At most nine digits also keeps the number within an int, which std::stoi in checkTexts
    // relies on.
    constexpr std::size_t shortest = 4, longest = 9;  // a constant of fewer digits may be the size of a text
    auto isWord = [](char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; };
    if (length > longest || before.find("//") != std::string_view::npos) return Naming::none;
    for (std::string_view call : {"lang(", "say("}) {
        if (!before.ends_with(call)) continue;
        // The call's name has to begin here: `essay(70549)` also ends with "say(", but the s
        // before it rules it out.
        before.remove_suffix(call.size());
        return before.empty() || !isWord(before.back()) ? Naming::call : Naming::none;
    }
    constexpr std::string_view gets = " = ", prefix = "text";
    if (length < shortest || !before.ends_with(gets)) return Naming::none;
    before.remove_suffix(gets.size());
    std::size_t start = before.size();
    while (start > 0 && isWord(before[start - 1])) --start;
    std::string_view name = before.substr(start);
    bool isText = name.size() > prefix.size() && name.starts_with(prefix) && std::isupper(name[prefix.size()]);
    return isText ? Naming::constant : Naming::none;
}

// Each file has a thousand numbers for its texts. Those below `firstOwn` belong to the game's tables and packets.
int nextNumber(const Texts& texts, const std::string& file) {
    constexpr int firstOwn = 50101001, thousand = 1000;
    int last = firstOwn - 1, lastHere = 0;
    for (auto own = texts.lower_bound(firstOwn); own != texts.end(); ++own) {
        last = own->first;
        if (own->second.file == file) lastHere = last;
    }
    return lastHere ? lastHere + 1 : (last / thousand + 1) * thousand + 1;
}

}

TableRecord readTable(const std::vector<File>& files, const Note& note) {
    Builder builder(note);
    for (const File& file : files) builder.add(file);
    return builder.finished();
}

// Links a file to its fields in two steps: title.tsv leads through TABLE(title, TitleRow) to
// TitleRow, and that to the names in its RECORD. Tables for which either step finds nothing are
// skipped. Mistakes are gathered over all files and thrown together at the end.
void checkColumns(const std::vector<File>& tables, const std::vector<File>& code) {
    std::map<std::string, std::string, std::less<>> rows, fields;  // table -> type of its rows; type -> its fields
    for (const File& file : code) {
        std::string_view text = file.text;
        eachCall(text, "\n    RECORD(", [&](std::size_t at, std::string_view names) {
            constexpr std::string_view type = "\nstruct ";
            // The nearest struct above the RECORD that starts a line is the one it belongs to.
            std::size_t start = text.rfind(type, at) + type.size();
            fields.emplace(text.substr(start, text.find(' ', start) - start), names);
        });
        eachCall(text, "\nTABLE(", [&](std::size_t, std::string_view names) {
            std::size_t comma = names.find(", ");
            rows.emplace(names.substr(0, comma), names.substr(comma + 2));
        });
    }
    Mistakes mistakes;
    for (const File& file : tables) {
        auto* row = findIn(rows, std::filesystem::path(file.name).stem().string());
        auto* known = findIn(fields, row ? *row : "");  // some rows are made from a template
        std::vector<Row> lines = rowsOf(file);
        if (!known || lines.empty()) continue;
        for (const std::string& column : lines[0].cells) {
            if (hasWord(*known, column)) continue;
            mistakes.attempt([&] { throw SourceError(file.name, lines[0].line, *row + " has no field " + column); });
        }
    }
    mistakes.throwAny();
}

Texts readTexts(const std::vector<File>& files) {
    Texts texts;
    std::vector<std::pair<Line, std::string>> wrong;  // lines with mistakes, each with the reason
    for (const File& file : files) {
        for (Line& line : readLines(file.name, file.text)) {
            // Digits have to reach right up to the first blank. "Hello you" has its first other
            // letter at 0 and its blank at 5, so it lacks a number.
            if (line.text.find_first_not_of("0123456789") != line.text.find(' ')) {
                wrong.emplace_back(line, "this text has no number");
                continue;
            }
            int id = line.whole("a text's number");
            std::string text = withBreaks(line.rest());
            if (id <= 0 || text.empty()) line.fail("expected a number and its text");
            auto [first, isNew] = texts.try_emplace(id, Text{text, file.name, line.number});
            if (isNew) continue;
            std::string place = first->second.file + ":" + std::to_string(first->second.line);
            wrong.emplace_back(line, "text " + std::to_string(id) + " is given already: " + place);
        }
    }
    Mistakes mistakes;
    // Numbers are proposed only now that all files are read, else one might be taken further on.
    // Each proposal is entered in the map at once, so that the next wrong line of the same file
    // gets another: 50103008, then 50103009.
    for (const auto& [line, why] : wrong) {
        int id = nextNumber(texts, line.file);
        texts[id] = {line.text, line.file, line.number};
        mistakes.attempt([&] { line.fail(why + "; the next free one here is " + std::to_string(id)); });
    }
    mistakes.throwAny();
    return texts;
}

TableRecord tableOf(const Texts& texts) {
    TableRecord table{{"id", "language"}, {}};
    for (const auto& [id, text] : texts) table.rows.push_back({std::to_string(id), text.text});
    return table;
}

void checkTexts(const File& code, const Texts& texts, const Note& note) {
    constexpr std::string_view digits = "0123456789";
    std::string_view text = code.text;
    std::size_t line = 1, counted = 0;
    for (std::size_t at = 0; (at = text.find_first_of(digits, at)) != std::string_view::npos;) {
        std::size_t start = at;
        at = std::min(text.find_first_not_of(digits, at), text.size());
        // On the first line rfind finds nothing, and adding 1 to npos gives 0, the start of the
        // text.
        std::string_view before = text.substr(text.rfind('\n', start) + 1);
        before = before.substr(0, start - std::size_t(before.data() - text.data()));
        Naming naming = namingOf(before, at - start);
        if (naming == Naming::none) continue;
        // Counts only the line breaks since the last number that named a text, so that the file is
        // gone through once and not anew for each number.
        line +=
            std::size_t(std::count(text.begin() + std::ptrdiff_t(counted), text.begin() + std::ptrdiff_t(start), '\n'));
        counted = start;
        int id = std::stoi(std::string(text.substr(start, at - start)));
        std::string place = code.name + ":" + std::to_string(line) + ": ";
        auto* found = findIn(texts, id);
        if (!found) {
            note(place + "there is no text " + std::to_string(id));
            continue;
        }
        if (naming == Naming::constant) continue;
        int places = placesIn(found->text), values = valuesIn(text.substr(at));
        // Unknown counts are -1 and pass. Spare values pass too; only a place left without a value
        // is noted.
        if (values >= 0 && values < places) {
            note(place + "text " + std::to_string(id) + " has places for " + std::to_string(places) +
                 " values, here are " + std::to_string(values));
        }
    }
}

}
