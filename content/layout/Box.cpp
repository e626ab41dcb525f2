/*
 * Turns a parsed element and the elements below it into a tree of boxes, ready for arranging. make
 * picks the kind and the widget type from a table, then a Describer applies styles, words and
 * settings in a fixed order, in which later ones override earlier ones. Text size, colours and the
 * background's name travel down to the children by value, so a subtree can't change its siblings.
 * Mistakes are noted with their place and the work goes on with a default, so one run can report
 * several.
 */
#include "content/layout/Box.h"

#include "content/shared/Source.h"

#include <cmath>
#include <set>

namespace content::layout {

// The 0.01 swallows rounding noise: 20.004 gives 20, while 20.3 gives 21.
std::string units(double value) { return std::to_string(int(std::ceil(value - 0.01))); }

namespace {

// Applies words and settings to one box. It keeps references to the box, the context and the
// background's name, so these must outlive it.
class Describer {
public:
    Describer(Box& box, const LayoutContext& context, const std::string& background)
        : box_(box), context_(context), background_(background) {}

    // Applies a named style word by word. False means that there is no such style or that it is
    // being applied right now, as when the style red contains the word red; the caller decides
    // whether that is a mistake.
    bool style(const std::string& name) {
        const std::vector<Word>* words = context_.vocabulary.style(name);
        if (!words || !applied_.insert(name).second) return false;  // a style can't use itself
        for (const Word& own : *words) own.key.empty() ? word(own.text) : setting(own.key, own.text);
        applied_.erase(name);
        return true;
    }

    // A built-in word wins over a style of the same name. Otherwise the style for the current
    // background goes first: on the background dark, title tries dark.title and then title.
    void word(const std::string& word) {
        static const std::map<std::string, void (*)(Box&)> known{
            {"row", [](Box& b) { b.kind = Kind::row; }},     {"column", [](Box& b) { b.kind = Kind::column; }},
            {"grid", [](Box& b) { b.kind = Kind::grid; }},   {"stack", [](Box& b) { b.kind = Kind::stack; }},
            {"fill", [](Box& b) { b.fill = true; }},         {"left", [](Box& b) { b.across = "left"; }},
            {"centre", [](Box& b) { b.across = "centre"; }}, {"right", [](Box& b) { b.across = "right"; }},
            {"top", [](Box& b) { b.down = "top"; }},         {"middle", [](Box& b) { b.down = "middle"; }},
            {"bottom", [](Box& b) { b.down = "bottom"; }},   {"over", [](Box& b) { b.over = true; }},
            {"under", [](Box& b) { b.under = true; }},       {"sample", [](Box& b) { b.sample = true; }},
            {"hidden", [](Box& b) { b.hidden = true; }},     {"unedged", [](Box& b) { b.outlined = false; }},
            {"tiled", [](Box& b) { b.tiled = true; }},       {"whole", [](Box& b) { b.whole = true; }},
            {"chosen", [](Box& b) { b.chosen = -1; }},       {"sideways", [](Box& b) { b.sideways = true; }},
            {"tight", [](Box& b) { b.tight = true; }},
        };
        if (auto* found = findIn(known, word)) return (*found)(box_);
        if (!style(background_ + "." + word) && !style(word)) complain("what does \"" + word + "\" mean?");
    }

    void setting(const std::string& key, const std::string& value) {
        if (double* own = numberOf(key)) *own = number(value);
        else if (std::string* own = textOf(key)) *own = value;
        else if (key == "columns") box_.columns = std::max(1, int(number(value)));
        else if (key == "chosen") box_.chosen = int(number(value));
        else if (key == "rows") box_.rows = value == "each" ? -1 : int(number(value));
        else if (key == "lines") box_.lines = std::max(1, int(number(value)));
        else if (key == "only") box_.only = split(value, ',');
        else if (key == "down" || key == "disable" || key == "over" || key == "normal") box_.looks[key] = value;
        else if (key == "by") {
            box_.by = value;
            box_.over = true;
        } else if (key == "at") {
            box_.placed = true;
            pair(value, box_.atX, box_.atY);
        } else if (key == "move") pair(value, box_.moveX, box_.moveY);
        else if (key == "anchor") {
            box_.anchored = true;
            pair(value, box_.anchorX, box_.anchorY);
        } else if (key == "copies") copies(value);
        else if (key == "color") colors(value);
        else if (key == "pad") pad(value);
        else complain("what does \"" + key + "=\" mean?");
    }

private:
    void complain(const std::string& text) { context_.mistakes.add(box_.place, text); }

    // Returns the address of the field in box_, or null if the key isn't in the table, so that
    // setting() tries its next case.
    double* numberOf(const std::string& key) {
        static const std::map<std::string, double Box::*> known{{"width", &Box::width},
                                                                {"height", &Box::height},
                                                                {"gap", &Box::gap},
                                                                {"size", &Box::size},
                                                                {"alpha", &Box::alpha}};
        auto found = known.find(key);
        return found == known.end() ? nullptr : &(box_.*found->second);
    }
    std::string* textOf(const std::string& key) {
        static const std::map<std::string, std::string Box::*> known{{"type", &Box::type},
                                                                     {"status", &Box::status},
                                                                     {"baked", &Box::baked},
                                                                     {"font", &Box::font},
                                                                     {"anchorTo", &Box::anchorTo}};
        auto found = known.find(key);
        return found == known.end() ? nullptr : &(box_.*found->second);
    }
    double number(const std::string& text) {
        double value = 0;
        if (!parseNumber(text, value)) complain("a number was expected, not \"" + text + "\"");
        return value;
    }
    // Leaves x and y as they are unless there are exactly two parts.
    void pair(const std::string& text, double& x, double& y) {
        std::vector<std::string> parts = split(text, ',');
        if (parts.size() != 2) return complain("two numbers were expected, x,y");
        x = number(parts[0]);
        y = number(parts[1]);
    }
    void copies(const std::string& text) {  // how many, and the step from one to the next
        std::size_t comma = text.find(',');
        // Without a comma, substr takes the whole text as the count. copies=3,10,0 gives 3 copies
        // with a step of 10 to the right and 0 down.
        box_.copies = std::max(1, int(number(text.substr(0, comma))));
        pair(comma == std::string::npos ? "" : text.substr(comma + 1), box_.stepX, box_.stepY);
    }
    void pad(const std::string& text) {  // all sides; or left and right, top and bottom; or left, top, right, bottom
        std::vector<std::string> parts = split(text, ',');
        // The index wraps around: 10,20 gives left 10, top 20, right 10, bottom 20, and a single 8
        // goes to all four sides.
        for (std::size_t i = 0; i < 4; ++i) box_.pad[i] = number(parts[i % parts.size()]);
    }
    void colors(const std::string& text) {
        box_.colors.clear();
        for (const std::string& name : split(text, '|')) {
            box_.colors.push_back(context_.vocabulary.color(name));
            if (box_.colors.back().empty()) {
                complain("there is no colour called " + name);
                // The entry has to stay, because its position counts for the preview's rows, and
                // it needs a readable code, because colorOf in Nodes.cpp fails on an empty one.
                box_.colors.back() = "#ffffff";
            }
        }
    }

    Box& box_;
    const LayoutContext& context_;
    const std::string& background_;
    std::set<std::string> applied_;
};

// Text settings that a container passes on to its labels. One with its own background ("on=") drops the outer ones.
struct InheritedStyle {
    std::string background;
    double size = 0;
    std::vector<std::string> colors;
};

struct KindOfNode {
    Kind kind;
    const char* type;
};
// The last three are arranged as columns, but their widget type makes scrolls() true, which
// changes their usual gap and how their nodes are built.
const std::map<std::string, KindOfNode> kinds{
    {"row", {Kind::row, ""}},
    {"column", {Kind::column, ""}},
    {"grid", {Kind::grid, ""}},
    {"stack", {Kind::stack, ""}},
    {"label", {Kind::label, "Label"}},
    {"rich", {Kind::label, "RichText"}},
    {"image", {Kind::image, "Image"}},
    {"space", {Kind::space, ""}},
    {"list", {Kind::column, "ListView"}},
    {"table", {Kind::column, "TableView"}},
    {"scroll", {Kind::column, "ScrollView"}},
};

Box make(const Element& element, const LayoutContext& context, InheritedStyle inherited) {
    auto complain = [&](const std::string& text) { context.mistakes.add(element.place, text); };
    Box box;
    box.place = element.place;
    box.name = element.name;
    box.written = element.written;
    auto* kind = findIn(kinds, element.kind);
    // An unknown kind leaves a stack without a widget type, and the rest of the element is still
    // read.
    if (!kind) complain("there is no kind called " + element.kind);
    else {
        box.kind = kind->kind;
        box.type = kind->type;
    }

    if (auto* on = findIn(element.settings, "on")) inherited = {*on, 0, {}};
    Describer describer(box, context, inherited.background);
    if (box.kind == Kind::label) {
        // From weak to strong: the background's style, the inherited size and colours, then the
        // label's own words and settings. With 22 from the background, 26 from a row and size=18
        // at the label, 18 remains. A background without such a style is no mistake, so the result
        // is ignored.
        describer.style("on." + inherited.background);
        if (inherited.size > 0) box.size = inherited.size;
        if (!inherited.colors.empty()) box.colors = inherited.colors;
    }
    std::size_t firstWord = 0;
    if (box.kind == Kind::image && !element.words.empty()) {
        // An image's first word names its pictures and must not reach word(), which would look for
        // a style.
        firstWord = 1;
        box.pictures = split(element.words[0], '|');
        for (const std::string& name : box.pictures) {
            if (!context.pictures.find(name)) complain("there is no picture called " + name);
        }
    }
    for (std::size_t i = firstWord; i < element.words.size(); ++i) describer.word(element.words[i]);
    for (const auto& [key, value] : element.settings)
        if (key != "on") describer.setting(key, value);

    // The container's own words and settings are applied by now. Its size is 0 and its colours are
    // empty unless it asked for some, so the values from further out pass through unchanged.
    if (box.isContainer() && box.size > 0) inherited.size = box.size;
    if (box.isContainer() && !box.colors.empty()) inherited.colors = box.colors;
    if (box.kind == Kind::label) {
        if (box.size == 0) box.size = 20;
        // called() in Check.cpp and Builder::label read texts[0], so a label needs an entry here
        // even if it has no text.
        box.texts = split(element.texts.empty() ? "" : element.texts[0], '|');
    } else if (!element.texts.empty()) {
        complain(element.written + " has no use for the text \"" + element.texts[0] + "\"");
    }
    if (box.kind == Kind::space && box.width + box.height == 0) box.fill = true;
    if (box.kind == Kind::image && box.pictures.empty()) complain("which picture?");
    // A container without a type gets no node, but one that is looked up by its name or repeated
    // by the client needs one.
    if (box.isContainer() && box.type.empty() && (!box.name.empty() || box.copies > 1)) box.type = "Container";
    if (box.isButton() && box.name.empty()) complain("the code needs a name for this " + box.type);
    for (const Element& child : element.below) box.children.push_back(make(child, context, inherited));
    return box;
}

}

Box makeBox(const Element& element, const LayoutContext& context) { return make(element, context, {}); }

}
