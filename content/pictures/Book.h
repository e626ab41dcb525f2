#pragma once
// Every picture of the interface by name, and how it is painted. docs/content.md describes the sources (*.pictures). A
// name with a `*` is a rule for all names like it.

#include "content/builder/Kind.h"
#include "content/theme/Recipes.h"

#include <map>
#include <optional>

namespace content {

struct PictureLine {
    std::string name, file;
    std::string seed;  // shared by names written as name|name without a range (..); empty: the name itself
    int number = 0;    // the line's number in its file
    // a recipe of the theme; or "icon", "like" (the same as another picture), "round" (another picture in a circle)
    std::string recipe;
    double width = 0, height = 0;
    bool isPlaceholder = false;  // from a line `otherwise ...`: makeshift pictures for names without a line
    std::vector<std::string> words;
    std::string text;  // the icon's description, the caption, or the name of the similar picture

    std::string written() const;  // everything that decides how the picture looks
    [[noreturn]] void fail(const std::string& why) const { throw SourceError(file, number, why); }
};

// "column skill icon skill*": each value of that column of a data table names a picture.
struct PictureColumn {
    std::string table, column, pattern;
    Line line;  // for error messages
};

class PictureBook {
public:
    explicit PictureBook(const Project& project);

    const std::vector<std::string>& files() const { return sources_; }  // the sources: *.pictures
    const std::vector<PictureLine>& lines() const { return own_; }      // without rules

    const std::vector<PictureColumn>& columns() const { return tableColumns_; }

    // The line of that name, or else the most specific rule. None: no rule fits.
    const PictureLine* find(const std::string& name) const;
    bool hasOwn(const std::string& name) const { return places_.contains(name); }
    bool isPlaceholder(const std::string& name) const {
        const PictureLine* line = find(name);
        return !line || line->isPlaceholder;
    }

    bool knowsFamily(const std::string& family) const { return families_.contains(family); }  // "qk" of "qk.img.red"

    theme::Sprite paint(const std::string& name, double scale) const;  // throws a SourceError if its line is wrong
    std::string fingerprint(const std::string& name) const;            // changes when the picture does
    struct Source {
        const PictureLine& line;
        std::string name;
    };
    Source source(const std::string& name) const;  // follows each "like" to the line that paints the picture
    void checkRules() const;                       // tries each rule, even if no picture uses it

private:
    void read(Line& line, std::string& folder, std::string& ending, double& size);
    void add(PictureLine line);
    std::string nameInCircle(const Source& round) const;  // of the picture that a "round" line cuts to a circle
    theme::Sprite paintLine(const std::string& name, const Source& source, double scale) const;

    std::vector<std::string> sources_;
    std::vector<PictureLine> own_, rules_;
    std::vector<PictureColumn> tableColumns_;
    std::map<std::string, std::size_t> places_;
    std::set<std::string> families_;
};

// "a01..03|b" are a01, a02, a03 and b.
std::vector<std::string> namesIn(const std::string& written, const Line& line);

// Whether the name is a file's path. Other pictures are on sheets; wide ones are files in ui/sheets/.
inline bool isFile(std::string_view name) { return name.starts_with("ui/") || name.starts_with("map/"); }

// "sb_NAME_top,right,bottom,left,middle width,middle height": a picture whose borders keep their size.
struct BorderedName {
    std::string name;
    theme::Insets borders;
    double width = 0, height = 0;  // the size of the whole picture
};
std::optional<BorderedName> borderedName(const std::string& name);

}
