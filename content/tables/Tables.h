#pragma once
// Converts the sources of data tables and texts for the client. Several files may give rows of one table, each with the
// columns that it needs. See docs/tables.md.

#include "platform/formats/Tables.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace content::tables {

struct File {
    std::string name, text;
};
using Note = std::function<void(const std::string& text)>;  // receives probable mistakes, which may be intended

// *.tsv: names of columns, then rows, all parted by tabs; the first column is the key. Throws a SourceError at what
// can't be right, such as a key given twice.
TableRecord readTable(const std::vector<File>& files, const Note& note);

// Throws a SourceError that lists all columns without a field of that name in the C++ row. `code` declares the rows:
// `struct TitleRow { ... RECORD(id, name)` and `TABLE(title, TitleRow)`.
void checkColumns(const std::vector<File>& tables, const std::vector<File>& code);

struct Text {
    std::string text, file;
    int line = 0;
};
using Texts = std::map<int, Text>;

// texts.txt: a number, a blank and the text to the line's end; \n breaks a line. Where a number is missing or taken,
// the SourceError names the next free one.
Texts readTexts(const std::vector<File>& files);
TableRecord tableOf(const Texts& texts);

// Calls `note` for numbers that texts.txt lacks, in `lang(70549, ...)`, `say(70549)` or `textNoGold = 70549`, and for
// texts with places for more values than are given.
void checkTexts(const File& code, const Texts& texts, const Note& note);

}
