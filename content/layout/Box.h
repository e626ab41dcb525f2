#pragma once
// A node as its author describes it, and the place that arranging finds for it. x and y are measured from the
// parent's upper left corner, y downwards.

#include "content/layout/Lettering.h"
#include "content/layout/Pictures.h"
#include "content/layout/Vocabulary.h"

namespace content::layout {

enum class Kind { row, column, grid, stack, label, image, space };

struct Box {
    Place place;  // in the source, for mistakes
    std::string name;
    std::string type;  // the widget that the client builds; "": only an arrangement, no node
    Kind kind = Kind::stack;
    std::string written;  // the kind as the source has it

    // Size and place, as asked for
    double width = 0, height = 0;  // 0: what the content needs, or all that the parent has
    bool fill = false;             // takes the space that is left
    std::string across, down;      // alignment: left centre right; top middle bottom
    double pad[4] = {0, 0, 0, 0};  // left top right bottom
    double gap = -1;               // between children; -1: the usual
    int columns = 1;
    bool placed = false;  // at atX, atY
    double atX = 0, atY = 0, moveX = 0, moveY = 0;
    std::string by;                    // placed at that node instead of at its parent, such as a red dot at a tab
    bool over = false, under = false;  // outside its siblings' arrangement; a later line is in front
    bool anchored = false;             // the node's x and y are those of its anchor point
    double anchorX = 0, anchorY = 0;
    std::string anchorTo;  // the client ignores it

    // What it shows. Of several texts, pictures or colours the client gets the first. In a list's preview, each row
    // shows the next one.
    std::vector<std::string> texts, pictures, colors;
    std::map<std::string, std::string> looks;  // by state: the picture to show then, or a label's colour when "down"
    std::string status;                        // the only state that shows the picture, such as the mark of a check box
    std::string font;
    double size = 0, alpha = 1;
    bool outlined = true;  // light texts carry a thin dark edge
    int lines = 1;
    bool tight = false;  // smaller than a finger on purpose
    bool tiled = false;
    bool whole = false;  // an Image, not an Image9, because code replaces its picture
    std::string baked;   // the box's content becomes one picture of this name

    // Visibility, and repetition in lists
    bool hidden = false;            // until the client shows it
    bool sample = false;            // shown in the preview only
    std::vector<std::string> only;  // preview: the list rows that show it
    int chosen = 0;                 // preview: the row that looks chosen; 0: none; -1: all
    int rows = 0;                   // preview: a list's length; 0: as many as fit; -1: one row for each sample text
    bool sideways = false;          // a list from left to right
    int copies = 1;                 // the client makes that many of this node, each a step further
    double stepX = 0, stepY = 0;

    std::vector<Box> children;

    // What arranging finds
    double needW = 0, needH = 0, x = 0, y = 0, w = 0, h = 0;
    bool isArranged = false;  // x, y, w and h are known
    bool isCentred = false;   // a label in a stack that asks for no alignment
    bool overfull = false;    // the content doesn't fit, which is already reported

    bool isContainer() const { return kind != Kind::label && kind != Kind::image && kind != Kind::space; }
    std::string textSide() const { return isCentred ? "centre" : across; }
    bool loose() const { return over || under || placed; }
    bool scrolls() const {
        return type == "ListView" || type == "TableView" || type == "TableView2" || type == "ScrollView" ||
               type == "Hierarchy";
    }
    bool repeats() const { return scrolls() && (type != "ScrollView" || rows != 0); }  // shows copies of template rows
    bool isButton() const { return type == "Button" || type == "RadioButton" || type == "CheckBox"; }
    double usedGap() const { return gap >= 0 ? gap : scrolls() ? 5 : 12; }  // 5: the gap in the client's lists
};

struct Area {
    double x, y, w, h;
    bool meets(const Area& o) const {
        return x + 1 < o.x + o.w && o.x + 1 < x + w && y + 1 < o.y + o.h && o.y + 1 < y + h;
    }
};

struct LayoutContext {  // what every step of compiling needs
    const Vocabulary& vocabulary;
    const Pictures& pictures;
    const Lettering& lettering;
    Mistakes& mistakes;
};

Box makeBox(const Element& element, const LayoutContext& context);
void arrange(Box& box, double width, double height, const LayoutContext& context);

// Reports what an author might overlook: texts cut off, things on top of each other, buttons too small.
void check(const Box& box, const LayoutContext& context);

std::string units(double value);  // for mistakes: a whole number, rounded up
template <class T> const T& pick(const std::vector<T>& list, std::size_t row) { return list[row % list.size()]; }

}
