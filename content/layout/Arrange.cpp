// Computes sizes from the inside out, then positions from the outside in.

#include "content/layout/Box.h"

#include <algorithm>
#include <cmath>

namespace content::layout {

namespace {

// Rows and columns share this code: only the axes differ.
struct Axis {
    // Pointers to members, so that `box.*axis.size` means box.w for `wide` and box.h for `high`.
    // `asked` is the size fixed by the source, with 0 for none, `need` the measured one, and
    // `place` the position within the parent.
    double Box::*size, Box::*asked, Box::*need, Box::*place;
    int padBefore, padAfter;
    bool sideways;

    double pads(const Box& box) const { return box.pad[padBefore] + box.pad[padAfter]; }
};
// The pad indexes give the order of Box::pad: left, top, right, bottom.
constexpr Axis wide{&Box::w, &Box::width, &Box::needW, &Box::x, 0, 2, true};
constexpr Axis high{&Box::h, &Box::height, &Box::needH, &Box::y, 1, 3, false};

// Loose children take no room in their parent and are placed by arrangeLoose or standBy instead.
// The second version serves measuring, which sees the box as const.
template <class F> void eachArranged(Box& box, F&& use) {
    for (Box& child : box.children)
        if (!child.loose()) use(child);
}
template <class F> void eachArranged(const Box& box, F&& use) {
    for (const Box& child : box.children)
        if (!child.loose()) use(child);
}

// Calls `use` for each child, with the gap before it. There is no gap beside a `space`.
template <class B, class F> void eachWithGap(B& box, F&& use) {
    const Box* before = nullptr;
    eachArranged(box, [&](auto& child) {
        // For the children A, space, B, C and a gap of 8, the gaps are 0, 0, 0 and 8. needAlong
        // and arrangeLine both take their gaps from here, so measured and arranged lengths agree.
        bool apart = before && before->kind != Kind::space && child.kind != Kind::space;
        use(child, apart ? box.usedGap() : 0);
        before = &child;
    });
}

double needAlong(const Box& box, const Axis& axis) {
    double sum = axis.pads(box);
    eachWithGap(box, [&](const Box& child, double gap) { sum += gap + child.*axis.need; });
    return sum;
}

double needAcross(const Box& box, const Axis& axis) {
    double max = 0;
    eachArranged(box, [&](const Box& child) { max = std::max(max, child.*axis.need); });
    return max + axis.pads(box);
}

// Every cell is as large as the largest child. With a largest child of 40, pads of 10 in all, a
// gap of 5 and 3 cells: 40 * 3 + 5 * 2 + 10 = 140.
double needOfCells(const Box& box, const Axis& axis, int cells) {
    return (needAcross(box, axis) - axis.pads(box)) * cells + box.usedGap() * (cells - 1) + axis.pads(box);
}

int rowsOfGrid(const Box& box) {
    int count = 0;
    eachArranged(box, [&](const Box&) { ++count; });
    // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows. An empty grid counts as one
    // row, which keeps the number of gaps from becoming negative. `columns` must not be 0.
    return std::max(1, (count + box.columns - 1) / box.columns);
}

void measureLabel(Box& box, const LayoutContext& context) {
    std::size_t lines = std::size_t(box.lines);
    for (const std::string& text : box.texts) {
        // Room for the widest of all the texts. A label of several lines gets no width from its
        // texts, only from a fixed width or from its parent.
        if (box.lines == 1) box.needW = std::max(box.needW, std::ceil(context.lettering.width(text, box.size)));
        // A text with more line breaks than the label's own count raises the height: lines = 1
        // with "a\nb" gives two lines.
        lines = std::max(lines, split(text, '\n').size());
    }
    box.needH = std::ceil(context.lettering.lineHeight(box.size) * double(lines));
}

void measureImage(Box& box, const LayoutContext& context) {
    const Picture* picture = box.pictures.empty() ? nullptr : context.pictures.find(box.pictures[0]);
    if (!picture) return;
    box.needW = picture->width;
    box.needH = picture->height;
    // With both sides given, measure overwrites both needs afterwards; with none, the picture's
    // own size stands. A sliced picture keeps its other side, since its middle can stretch.
    // Otherwise a 200 by 100 picture with width 50 gets the factor 0.25 and a height of 25.
    if (picture->sliced() || (box.width > 0) == (box.height > 0)) return;
    double factor = box.width > 0 ? box.width / picture->width : box.height / picture->height;
    box.needW *= factor;
    box.needH *= factor;  // one side given: keep the proportions
}

void measure(Box& box, const LayoutContext& context) {
    // Children first, loose ones too: the parent's need is built from theirs, and arrangeLoose
    // reads the need of loose ones.
    for (Box& child : box.children) measure(child, context);
    switch (box.kind) {
    case Kind::label: measureLabel(box, context); break;
    case Kind::image: measureImage(box, context); break;
    case Kind::row:
        box.needW = needAlong(box, wide);
        box.needH = needAcross(box, high);
        break;
    case Kind::column:
        box.needW = needAcross(box, wide);
        box.needH = needAlong(box, high);
        break;
    case Kind::grid:
        box.needW = needOfCells(box, wide, box.columns);
        box.needH = needOfCells(box, high, rowsOfGrid(box));
        break;
    case Kind::stack:
        box.needW = needAcross(box, wide);
        box.needH = needAcross(box, high);
        break;
    case Kind::space: break;
    }
    // A fixed size wins over the contents, even if it is smaller; arranging then advises that the
    // box is too full.
    if (box.width > 0) box.needW = box.width;
    if (box.height > 0) box.needH = box.height;
}

// A column with `fill` keeps its height in a row, unless it has a background or a child with `fill`.
bool keepsHeight(const Box& child) {
    // Looks at direct children only. A column without children keeps its height too.
    return child.kind == Kind::column && !child.scrolls() &&
           std::none_of(child.children.begin(), child.children.end(),
                        [](const Box& inner) { return inner.under || inner.fill; });
}

// Whether this child fills the width of a column, or its cell of a grid or stack.
bool stretches(const Box& child, const Axis& axis) {
    if (child.fill) return true;
    if (child.kind == Kind::label) return axis.sideways;  // leaves room for longer texts, which are aligned within it
    const std::string& side = axis.sideways ? child.across : child.down;
    // A container stretches only while its source names no side on this axis. Buttons and check
    // boxes stay at their needed size unless they have `fill`.
    return child.isContainer() && side.empty() && child.type != "Button" && child.type != "CheckBox";
}

// Puts a child into a space, by the alignment that its source asks for.
void settle(Box& child, const Axis& axis, double from, double room, bool stretch, const char* usual) {
    const std::string& said = axis.sideways ? child.across : child.down;
    const std::string side = said.empty() ? usual : said;
    // A fixed size comes before stretching, and stretching before the need.
    double size = child.*axis.asked > 0 ? child.*axis.asked : stretch ? room : child.*axis.need;
    // Any other word, such as "right" or "bottom", means the far end. With from 10, room 100 and
    // size 40, the place is 10, 40 or 70. If the child is larger than the room, the difference is
    // negative and a centred child sticks out equally on both sides.
    double share = side == "left" || side == "top" ? 0 : side == "centre" || side == "middle" ? 0.5 : 1;
    child.*axis.size = size;
    child.*axis.place = std::round(from + (room - size) * share);
}

void complainIfFull(Box& box, double by, const Axis& axis, const LayoutContext& context) {
    // Less than half a unit passes as rounding, and the contents of a ScrollView may be larger
    // than it is.
    if (by < 0.5 || box.type == "ScrollView") return;
    box.overfull = true;
    context.mistakes.advise(box.place, "what stands in this " + box.written + " is " + units(by) +
                                           (axis.sideways ? " too wide" : " too high"));
}

// Advises against an alignment along a row or column, where only the order counts.
void complainOfIdleWord(const Box& child, const Box& line, const Axis& main, const LayoutContext& context) {
    const std::string& word = main.sideways ? child.across : child.down;
    // A label is spared because it can use the word to align its text.
    if (word.empty() || child.kind == Kind::label) return;
    context.mistakes.advise(child.place,
                            "\"" + word + "\" does nothing in a " + line.written + ": only a stack has room for that");
}

// Two passes: the first takes gaps and needs off the length, the second shares out what is left. A
// row of 300 with pads of 20 in all, gaps of 10, one child that needs 80 and two with `fill`
// leaves 280 - 20 - 80 = 180, so 90 for each of the two.
void arrangeLine(Box& box, const Axis& main, const Axis& cross, const LayoutContext& context) {
    auto shares = [&](const Box& child) { return child.fill && child.*main.asked == 0; };
    double left = box.*main.size - main.pads(box);
    int sharing = 0;
    eachWithGap(box, [&](const Box& child, double gap) {
        left -= gap;
        if (shares(child)) ++sharing;
        else left -= child.*main.need;
    });
    // A negative rest is the overflow. Children that share add nothing to it; they shrink to 0
    // instead.
    complainIfFull(box, -left, main, context);
    double at = box.pad[main.padBefore];
    eachWithGap(box, [&](Box& child, double gap) {
        complainOfIdleWord(child, box, main, context);
        // Divides only for a child that shares, so `sharing` is at least 1 here.
        child.*main.size = shares(child) ? std::max(0.0, left / sharing) : child.*main.need;
        // Only the place is rounded; `at` keeps the exact sum, so rounding errors do not add up
        // along the line.
        child.*main.place = std::round(at + gap);
        at += gap + child.*main.size;
        // In a row, `fill` means the full height only if no vertical alignment is named and
        // keepsHeight does not object. In a column, stretches decides about the width.
        bool isHigh = child.scrolls() || (child.fill && child.down.empty() && !keepsHeight(child));
        bool stretch = cross.sideways ? stretches(child, cross) : isHigh;
        settle(child, cross, box.pad[cross.padBefore], box.*cross.size - cross.pads(box), stretch,
               cross.sideways ? "left" : "middle");
    });
}

void arrangeGrid(Box& box, const LayoutContext& context) {
    int rows = rowsOfGrid(box), i = 0;
    // Columns share the width if a child other than an image has no fixed width, rows the height if one has `fill`.
    bool shareWidth = false, shareHeight = false;
    eachArranged(box, [&](const Box& child) {
        shareWidth |= child.width == 0 && child.kind != Kind::image;
        shareHeight |= child.fill && child.height == 0;
    });
    // Without sharing, a cell is as large as the largest child. With it, a width of 320, pads of
    // 20 in all, a gap of 10 and 3 columns give (300 - 20) / 3, about 93.3.
    auto cell = [&](const Axis& axis, int count, bool share) {
        if (!share) return needAcross(box, axis) - axis.pads(box);
        return (box.*axis.size - axis.pads(box) - box.usedGap() * (count - 1)) / count;
    };
    double w = cell(wide, box.columns, shareWidth), h = cell(high, rows, shareHeight);
    complainIfFull(box, box.needW - box.w, wide, context);
    complainIfFull(box, box.needH - box.h, high, context);
    eachArranged(box, [&](Box& child) {
        // Cells fill row by row: with 3 columns, i = 4 lands in column 1 of row 1, counted from 0.
        settle(child, wide, box.pad[0] + (i % box.columns) * (w + box.usedGap()), w, stretches(child, wide), "left");
        settle(child, high, box.pad[1] + (i / box.columns) * (h + box.usedGap()), h, stretches(child, high), "middle");
        ++i;
    });
}

void arrangeStack(Box& box) {
    eachArranged(box, [&](Box& child) {
        // A label is stretched to the full width, so its place cannot centre it; this flag records
        // that its text is to be centred.
        child.isCentred = child.kind == Kind::label && child.across.empty();
        settle(child, wide, box.pad[0], box.w - wide.pads(box), stretches(child, wide), "centre");
        settle(child, high, box.pad[1], box.h - high.pads(box), stretches(child, high), "middle");
    });
}

void arrangeTemplates(Box& box) {  // templates of list rows: all begin at the upper left corner
    eachArranged(box, [&](Box& child) {
        child.w = child.width > 0 ? child.width : box.sideways ? child.needW : box.w;
        child.h = child.height > 0 ? child.height : box.sideways ? box.h : child.needH;
    });
}

void arrangeLoose(const Box& box, Box& child) {
    if (child.placed) {
        // With `fill`, the child reaches from its given corner to the far edge: 300 wide and atX
        // 40 give 260.
        child.w = child.width > 0 ? child.width : child.fill ? box.w - child.atX : child.needW;
        child.h = child.height > 0 ? child.height : child.fill ? box.h - child.atY : child.needH;
        child.x = child.atX;
        child.y = child.atY;
        return;
    }
    // Loose children that are not placed by coordinates use the whole box, padding included. A
    // background covers all of it unless an alignment is named.
    bool whole = child.fill || (child.under && child.across.empty() && child.down.empty());
    settle(child, wide, 0, box.w, whole, "centre");
    settle(child, high, 0, box.h, whole, "middle");
}

// x and y become the found box's position in `box`.
const Box* findBelow(const Box& box, const std::string& name, double& x, double& y) {
    for (const Box& child : box.children) {
        // The search goes down first, and the places are added on the way back up: a box at 10 in
        // a panel at 50 ends at 60. x and y must start at 0, and they stay untouched if nothing is
        // found.
        const Box* found = child.name == name ? &child : findBelow(child, name, x, y);
        if (!found) continue;
        x += child.x;
        y += child.y;
        return found;
    }
    return nullptr;
}

void standBy(const Box& parent, Box& child, const LayoutContext& context) {
    double x = 0, y = 0;
    const Box* other = findBelow(parent, child.by, x, y);
    if (!other) return context.mistakes.add(child.place, "there is no " + child.by + " to stand by");
    // Before it is arranged, the other box has no final place or size to align to.
    if (!other->isArranged) return context.mistakes.add(child.place, child.by + " is placed later: write it first");
    settle(child, wide, x, other->w, child.fill, "centre");
    settle(child, high, y, other->h, child.fill, "middle");
}

void arrangeChildren(Box& box, const LayoutContext& context) {
    if (box.repeats()) arrangeTemplates(box);
    else if (box.kind == Kind::row) arrangeLine(box, wide, high, context);
    else if (box.kind == Kind::column) arrangeLine(box, high, wide, context);
    else if (box.kind == Kind::grid) arrangeGrid(box, context);
    else arrangeStack(box);
    // Needs the child's size and place to be set, since its own children are arranged within them.
    // moveX and moveY come in after the line is laid out, so they shift the child with its
    // contents but not its neighbours.
    auto finish = [&](Box& child) {
        child.x += child.moveX;
        child.y += child.moveY;
        child.isArranged = true;
        arrangeChildren(child, context);
    };
    for (Box& child : box.children) {
        if (!child.by.empty()) continue;  // placed after its neighbours
        if (child.loose()) arrangeLoose(box, child);
        finish(child);
    }
    // Runs in source order, so one such child may stand by an earlier one. After a mistake the
    // child is still finished, with the place and size it had.
    for (Box& child : box.children)
        if (!child.by.empty()) {
            standBy(box, child, context);
            finish(child);
        }
}

}

void arrange(Box& box, double width, double height, const LayoutContext& context) {
    // The whole tree is measured before anything is placed. The outermost box then takes the
    // caller's size, whatever it needs, and its own x and y are left alone.
    measure(box, context);
    box.w = width;
    box.h = height;
    arrangeChildren(box, context);
}

}
