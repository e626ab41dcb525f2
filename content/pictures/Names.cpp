/*
 * Collects where the project mentions pictures: in C++ strings, in layouts and in columns of data
 * tables. pictureNames() cuts a text into words and keeps those that look like names, asking the
 * book which families exist; addColumn() builds names from table values instead. Both end in one
 * map from name to places, in the order in which they were searched, and callers may treat the
 * first place as the main one.
 */
#include "content/pictures/Names.h"

#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"
#include "platform/formats/Tables.h"

#include <algorithm>

namespace content {

namespace {

// The cast matters, because std::isalnum is undefined for negative values, which bytes outside
// ASCII can have. The comma belongs here for the numbers in bordered names.
bool belongsToName(char letter) {
    return std::isalnum(std::uint8_t(letter)) || letter == '.' || letter == '_' || letter == ',' || letter == '/' ||
           letter == '-';
}

// "qk" for both "qk.img.red" and "sb_qk.list6_30,30,30,30,1,1"
std::string familyOf(std::string_view name) {
    if (name.starts_with("sb_")) name.remove_prefix(3);
    return std::string(name.substr(0, name.find('.')));
}

bool looksLikeName(const std::string& word, const std::function<bool(const std::string&)>& isFamily) {
    // Plain numbers such as "1.5" or "30,30" also have dots and commas.
    if (word.find_first_not_of("0123456789.,") == std::string::npos) return false;
    if (isFile(word)) return word.ends_with(".png") || word.ends_with(".jpg");
    // Something must follow the dot, so a word at the end of a sentence does not count.
    std::size_t dot = word.find('.');
    return dot != std::string::npos && dot + 1 < word.size() && word.find('/') == std::string::npos &&
           isFamily(familyOf(word));
}

}

std::vector<std::pair<std::string, int>> pictureNames(std::string_view text, bool quoted,
                                                      const std::function<bool(const std::string&)>& isFamily) {
    std::vector<std::pair<std::string, int>> names;
    int line = 1;
    for (std::size_t i = 0; i < text.size();) {
        if (!belongsToName(text[i])) {
            // Line breaks never belong to a name, so counting them here misses none.
            line += text[i++] == '\n';
            continue;
        }
        std::size_t start = i;
        while (i < text.size() && belongsToName(text[i])) ++i;
        bool alone = start > 0 && text[start - 1] == '"' && i < text.size() && text[i] == '"';  // the whole string
        // At the end of the text, substr(i, 1) is empty and does not throw, so the last word needs
        // no special case.
        if (!quoted && (text.substr(i, 1) == ":" || text.substr(0, start).ends_with("baked=")))
            continue;  // the name of a node, or of a picture that the layout makes
        std::string word(text.substr(start, i - start));
        // Pictures on sheets are known without an ending: "qk.red.png" is looked up as "qk.red".
        // Files keep theirs.
        if (word.ends_with(".png") && !isFile(word)) word.resize(word.size() - 4);
        if ((alone || !quoted) && looksLikeName(word, isFamily)) names.emplace_back(std::move(word), line);
    }
    return names;
}

using Mentions = std::map<std::string, std::vector<std::string>>;

static void addColumn(const Project& project, const PictureColumn& from, Mentions& found) {
    std::string file = paths::table(from.table);
    std::vector<std::string> tables = project.resultsIn("config");
    if (tables.empty()) return;  // only a build has results
    // The binary search needs the list of results to be sorted.
    if (!std::ranges::binary_search(tables, file)) from.line.fail("there is no table " + from.table);
    TableRecord table = unpacked<TableRecord>(project.readResult(file), file);
    auto column = std::find(table.columns.begin(), table.columns.end(), from.column);
    if (column == table.columns.end()) from.line.fail("the table " + from.table + " has no column " + from.column);
    for (const std::vector<std::string>& row : table.rows) {
        const std::string& value = row.at(std::size_t(column - table.columns.begin()));
        // An empty value or 0 means that this row has no picture.
        if (value.empty() || value == "0") continue;
        std::string name = from.pattern;
        // The pattern has a `*`, as PictureBook::read() has checked; "skill*" with the value 12
        // names "skill12".
        found[name.replace(name.find('*'), 1, value)].push_back("table " + from.table);
    }
}

Mentions picturesNamedIn(const Project& project, const PictureBook& book) {
    Mentions found;
    auto isFamily = [&](const std::string& family) { return book.knowsFamily(family); };
    auto look = [&](const std::vector<std::string>& files, bool quoted) {
        for (const std::string& file : files) {
            // Names that appear only in tests should not count as used.
            if (file.ends_with("test.cpp")) continue;
            for (auto& [name, line] : pictureNames(project.read(file), quoted, isFamily)) {
                found[name].push_back(file + ":" + std::to_string(line));
            }
        }
    };
    look(project.filesIn("src", ".cpp"), true);
    look(project.filesIn("src", ".h"), true);
    look(project.files(".layout"), false);
    for (const PictureColumn& column : book.columns()) addColumn(project, column, found);
    return found;
}

}
