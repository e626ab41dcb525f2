/*
 * Reads the *.pictures sources into lines for single names and rules with a `*`, and paints a
 * picture by its name. The constructor does all the reading; afterwards the book does not change,
 * so pointers and references to its lines stay valid as long as it lives. To paint, source() finds
 * the line and follows "like", then paintLine() chooses between icon, caption and a recipe of the
 * theme, while "round" paints its target first and cuts it to a circle. fingerprint() takes the
 * same way without painting, so whatever influences the look must reach it too.
 */
#include "content/pictures/Book.h"

#include "content/icons/Icon.h"
#include "content/shared/Mistakes.h"
#include "content/shared/Random.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

// The pattern must cover the whole name. A `*` stands for any number of letters, even none, so
// every length is tried: in "skill*_02" against "skill12_02" it fits after skipping two.
bool matches(std::string_view pattern, std::string_view name) {
    if (pattern.empty()) return name.empty();
    if (pattern[0] != '*') return !name.empty() && name[0] == pattern[0] && matches(pattern.substr(1), name.substr(1));
    for (std::size_t skipped = 0; skipped <= name.size(); ++skipped)
        if (matches(pattern.substr(1), name.substr(skipped))) return true;
    return false;
}

// ---- icons and captions

// "sword or gem or book"
std::vector<std::string> choicesIn(std::string description) {
    std::vector<std::string> choices;
    for (std::size_t end; (end = description.find(" or ")) != std::string::npos; description.erase(0, end + 4)) {
        choices.push_back(description.substr(0, end));
    }
    // What remains after the last separator is a choice too, so the list is never empty and
    // chosenFrom() cannot divide by zero.
    choices.push_back(description);
    return choices;
}

// Selects one of the choices by the name, so that a rule for many names gives different things.
std::string chosenFrom(const std::string& description, const std::string& name) {
    std::vector<std::string> choices = choicesIn(description);
    return choices[seedOf(name) % choices.size()];
}

theme::Sprite iconSprite(const std::string& name, const PictureLine& line, double scale) {
    theme::Sprite sprite{Canvas(line.width, line.height, scale)};
    // Icons are square, so the longer side decides: 64 by 32 at scale 2 asks for 128 pixels.
    int pixels = int(std::lround(std::max(line.width, line.height) * scale));
    const Canvas icon = icons::drawIcon(name, chosenFrom(line.text, name), pixels);
    // Maps the icon's pixels back to units, so that 128 pixels cover 64 units at scale 2. Without
    // this it would be painted too large.
    cairo_surface_set_device_scale(icon.surface(), scale, scale);
    cairo_set_source_surface(sprite.image, icon.surface(), 0, 0);
    cairo_paint(sprite.image);
    return sprite;
}

theme::Sprite captionSprite(const PictureLine& line, double scale) {
    std::vector<std::string> words = line.words;
    // The caption itself becomes the first word of the spec. The width passed on is 0, so the
    // line's own width has no effect here.
    words.insert(words.begin(), line.text);
    return theme::paint("caption", theme::Spec(0, line.height, scale, words));
}

}

std::vector<std::string> namesIn(const std::string& written, const Line& line) {
    std::vector<std::string> names;
    // `<=` also accepts the empty piece after a final `|`, and an empty text gives one empty name.
    for (std::size_t start = 0; start <= written.size();) {
        std::size_t end = std::min(written.find('|', start), written.size());
        std::string name = written.substr(start, end - start);
        start = end + 1;
        std::size_t dots = name.find("..");
        if (dots == std::string::npos) {
            names.push_back(name);
            continue;
        }
        // Finds where the number before the dots begins. If everything there is digits, npos + 1
        // wraps to 0; if there are none, `digits` is not below `dots` and the check fails.
        std::size_t digits = name.find_last_not_of("0123456789", dots - 1) + 1;
        double first = 0, last = 0;
        // A range counts upwards and gives at most 1000 names, so that a slip of the pen cannot
        // fill the book.
        if (digits >= dots || !parseNumber(name.substr(digits, dots - digits), first) ||
            !parseNumber(name.substr(dots + 2), last) || last < first || last - first > 999) {
            line.fail("expected numbers around the .. in " + name);
        }
        for (int i = int(first); i <= int(last); ++i) {
            std::string number = std::to_string(i);
            // Numbers are padded to the width of the first: "a08..11" gives a08, a09, a10 and a11.
            if (number.size() < dots - digits) number.insert(0, dots - digits - number.size(), '0');
            names.push_back(name.substr(0, digits) + number);
        }
    }
    return names;
}

// Leaves out name, file, number and isPlaceholder, so moving a line does not change a fingerprint.
// A new field that affects painting must be added here.
std::string PictureLine::written() const {
    std::string all = seed + " " + recipe + " " + std::to_string(width) + " " + std::to_string(height) + " " + text;
    for (const std::string& word : words) all += "|" + word;
    return all;
}

PictureBook::PictureBook(const Project& project) : sources_(project.files(".pictures")) {
    Mistakes mistakes;
    for (const std::string& file : sources_) {
        // These settings pass from line to line within a file, but each file starts afresh.
        // Mistakes are gathered, so that one wrong line does not hide those after it.
        std::string folder, ending;
        double size = 64;
        for (Line& line : project.lines(file)) mistakes.attempt([&] { read(line, folder, ending, size); });
    }
    mistakes.throwAny();
}

// What follows a name: an icon or a caption, another picture, or a recipe.
static void readLook(Line& line, PictureLine& picture, double size) {
    if (line.take("=")) {
        picture.recipe = line.atQuote() ? "caption" : "icon";
        picture.text = line.atQuote() ? line.word() : line.rest();
        picture.width = picture.height = size;
        picture.words = line.words();
        if (picture.text.empty()) line.fail("expected what the picture shows");
    } else if (bool round = line.take("round"); round || line.take("like")) {
        picture.recipe = round ? "round" : "like";
        picture.text = line.word("the name of a picture");
    } else {
        picture.recipe = line.word("a recipe, or = and an icon's description");
        picture.width = line.value("a width");
        picture.height = line.value("a height");
        if (picture.width < 1 || picture.height < 1 || picture.width > 2048 || picture.height > 2048)
            line.fail("expected a size from 1 to 2048");
        picture.words = line.words();
    }
}

// The first word decides what the line is. "size" and "folder" change the caller's variables and
// so affect the lines below them, not those above.
void PictureBook::read(Line& line, std::string& folder, std::string& ending, double& size) {
    std::string names = line.word();
    if (names == "size") {
        size = line.value("a size");
        if (size < 4 || size > 512) line.fail("expected a size from 4 to 512");
        return line.expectEnd();
    }
    if (names == "folder") {  // the names that follow are files there
        folder = line.word("a folder");
        ending = line.word("an ending: .png or .jpg");
        return line.expectEnd();
    }
    if (names == "column") {
        // Braces evaluate from left to right, so the three words are taken in the order written,
        // and the line is copied last for later error messages.
        PictureColumn column{line.word("a table"), line.word("a column"), line.word("a name with a *"), line};
        if (column.pattern.find('*') == std::string::npos) line.fail("expected a name with a *");
        tableColumns_.push_back(std::move(column));
        return line.expectEnd();
    }
    PictureLine picture{.file = line.file, .number = line.number, .isPlaceholder = names == "otherwise"};
    if (picture.isPlaceholder) names = line.word("a name with a *");
    readLook(line, picture, size);
    line.expectEnd();
    std::vector<std::string> all = namesIn(names, line);
    // Names in a plain list such as "a|b" share the first as their seed and look the same. With a
    // range, each name keeps its own seed, so that the pictures can differ.
    if (names.find('|') != std::string::npos && names.find("..") == std::string::npos) picture.seed = all[0];
    for (const std::string& name : all) {
        // In the folder "ui/x" with the ending ".png", the name "a" becomes "ui/x/a.png".
        picture.name = folder.empty() ? name : folder + "/" + name + ending;
        add(picture);
    }
}

void PictureBook::add(PictureLine line) {
    // A family is the part before the first dot, and it is only taken if no `*` stands in it.
    // Names.cpp uses families to tell picture names from other words with dots.
    std::size_t dot = line.name.find('.');
    if (dot != std::string::npos && !isFile(line.name) && line.name.find('*') > dot)
        families_.insert(line.name.substr(0, dot));
    if (line.name.find('*') != std::string::npos) {
        rules_.push_back(std::move(line));
        return;
    }
    // Stores an index, not a pointer, because own_ moves its elements as it grows. The index is
    // right only because the line is appended below whenever the name is new.
    auto [place, isNew] = places_.try_emplace(line.name, own_.size());
    if (!isNew) {
        const PictureLine& first = own_[place->second];
        line.fail(line.name + " has a source already: " + first.file + ":" + std::to_string(first.number));
    }
    own_.push_back(std::move(line));
}

// A line for exactly this name beats any rule. Among rules the longest pattern wins: for
// "skill12_02", "skill*_02" is chosen over "skill*". Of two equally long ones, the first that was
// read stays.
const PictureLine* PictureBook::find(const std::string& name) const {
    if (auto* place = findIn(places_, name)) return &own_[*place];
    const PictureLine* best = nullptr;
    for (const PictureLine& rule : rules_) {
        if ((!best || rule.name.size() > best->name.size()) && matches(rule.name, name)) best = &rule;
    }
    return best;
}

// With "skill*_02 round skill*", the target of skill12_02 is skill12.
static std::string targetOf(const PictureLine& line, const std::string& name) {
    std::size_t star = line.name.find('*'), place = line.text.find('*');
    if (star == std::string::npos || place == std::string::npos) return line.text;
    std::string target = line.text;
    // The `*` stands for whatever the name has beyond the rule's fixed letters: 10 - (9 - 1) = 2
    // letters from position 5, which is "12". This counts on a single `*` in the rule's name.
    return target.replace(place, 1, name.substr(star, name.size() - (line.name.size() - 1)));
}

PictureBook::Source PictureBook::source(const std::string& name) const {
    const PictureLine *first = find(name), *line = first;
    if (!first) fail("no picture is called " + name);
    std::string now = name;
    // The name changes along with the line, so that a rule can pass its `*` on to the next one.
    // Nine "like" in a row are accepted; a tenth is taken for a circle and reported at the line
    // where the search began.
    for (int steps = 0; line->recipe == "like"; ++steps) {
        now = targetOf(*line, now);
        const PictureLine* next = find(now);
        if (!next) line->fail("no picture is called " + now);
        if (steps > 8) first->fail(name + " is like itself");
        line = next;
    }
    return {*line, now};
}

std::string PictureBook::nameInCircle(const Source& round) const {
    std::string name = targetOf(round.line, round.name);
    // Blames the "round" line, which has the wrong name, before source() would complain without a
    // place.
    if (!find(name)) round.line.fail("no picture is called " + name);
    return name;
}

std::string PictureBook::fingerprint(const std::string& name) const {
    Source from = source(name);
    // The resolved name is included because it may serve as the seed in paintLine().
    std::string all = from.name + " " + from.line.written();
    if (from.line.recipe == "round") {
        Source target = source(nameInCircle(from));  // never round itself: paint() refuses that
        all += target.name + " " + target.line.written();
    }
    return all;
}

theme::Sprite PictureBook::paint(const std::string& name, double scale) const {
    Source from = source(name);
    if (from.line.recipe != "round") return paintLine(name, from, scale);
    std::string target = nameInCircle(from);
    // Refused before the call below, so paint() calls itself at most once.
    if (source(target).line.recipe == "round") from.line.fail(target + " is round already");
    return theme::inCircle(paint(target, scale));
}

theme::Sprite PictureBook::paintLine(const std::string& name, const Source& source, double scale) const {
    const PictureLine& line = source.line;
    // A shared seed with a `*` comes from a list of rules and would make all their pictures alike,
    // so then the resolved name is used.
    const std::string& seed = line.seed.empty() || line.seed.find('*') != std::string::npos ? source.name : line.seed;
    try {
        if (line.recipe == "icon") return iconSprite(seed, line, scale);
        if (line.recipe == "caption") return captionSprite(line, scale);
        // Borders are read from the name that was asked for, not from the one reached through
        // "like", so one line can serve many sizes.
        std::optional<BorderedName> bordered = borderedName(name);
        if (!bordered) {
            theme::Spec spec(line.width, line.height, scale, line.words);
            spec.seed = seedOf(seed);
            return theme::paint(line.recipe, spec);
        }
        // The size and the borders in the name include the bleed around the picture's box.
        double bleed = theme::paint(line.recipe, theme::Spec(64, 64, 0.25, line.words)).bleed;
        // For a whole width of 90 and a bleed of 5, the box is 80 wide, and the bleed on both
        // sides makes it 90 again.
        double width = bordered->width - 2 * bleed, height = bordered->height - 2 * bleed;
        if (width < 2 || height < 2) line.fail(name + " leaves no room for '" + line.recipe + "'");
        theme::Sprite sprite = theme::paint(line.recipe, theme::Spec(width, height, scale, line.words));
        sprite.slice = bordered->borders;
        // Borders are now counted from the box instead of from the outer edge: 30 becomes 25 with
        // a bleed of 5. A border thinner than the bleed becomes 0.
        for (double* border : {&sprite.slice.left, &sprite.slice.top, &sprite.slice.right, &sprite.slice.bottom})
            *border = std::max(0.0, *border - bleed);
        return sprite;
    } catch (const SourceError&) {
        throw;
    } catch (const Error& error) {
        line.fail(error.what());
    }
}

void PictureBook::checkRules() const {
    Mistakes mistakes;
    for (const PictureLine& rule : rules_) {
        mistakes.attempt([&] {
            if (rule.recipe != "icon") {
                // Makes up a name that fits, such as "skillx_02" for "skill*_02". If a more
                // specific rule takes that name, painting it would test the other rule, so it is
                // skipped.
                std::string name = rule.name;
                name.replace(name.find('*'), 1, "x");
                std::erase(name, '*');
                if (find(name) == &rule) paint(name, 0.25);
                return;
            }
            // A real name would select just one of the choices, so each is drawn here, small
            // because only errors matter.
            for (const std::string& choice : choicesIn(rule.text)) {
                try {
                    icons::drawIcon(rule.name, choice, 16);
                } catch (const Error& error) {
                    rule.fail(error.what());
                }
            }
        });
    }
    mistakes.throwAny();
}

std::optional<BorderedName> borderedName(const std::string& name) {
    // The screen's name may come first: "TipsUI.sb_blackbg_..."
    std::size_t start = name.find("sb_"), end = name.rfind('_');
    // "sb_" must begin the name or follow a dot, and at least one letter must stand between it and
    // the last underscore.
    if (start == std::string::npos || (start > 0 && name[start - 1] != '.') || end < start + 4) return std::nullopt;
    double numbers[6];
    // With a comma added, each of the six numbers ends with one, and an empty rest afterwards
    // proves that there were no more.
    std::string rest = name.substr(end + 1) + ",";
    for (double& number : numbers) {
        std::size_t comma = rest.find(',');
        if (comma == std::string::npos || !parseNumber(rest.substr(0, comma), number) || number < 0 || number > 2048)
            return std::nullopt;
        rest.erase(0, comma + 1);
    }
    // The name lists its borders from the top clockwise, but the Insets start at the left.
    // "sb_box_1,2,3,4,10,20" is 4 + 10 + 2 = 16 wide and 1 + 20 + 3 = 24 high.
    auto [top, right, bottom, left, width, height] = numbers;
    if (!rest.empty() || width < 1 || height < 1) return std::nullopt;
    return BorderedName{name.substr(0, start) + name.substr(start + 3, end - start - 3),
                        {left, top, right, bottom},
                        left + width + right,
                        top + height + bottom};
}

}
