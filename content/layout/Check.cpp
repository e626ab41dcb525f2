/*
 * Walks a tree of boxes after arranging and gives advice where the result looks wrong; the boxes
 * themselves stay unchanged. check applies the tests that suit a box's kind, then compares the
 * edges of its children with its own and descends into them. Overlaps are looked for in stacks,
 * because there siblings share the same room. A baked box is skipped with everything below it.
 * Most comparisons allow one unit of slack, so that rounding causes no advice.
 */
#include "content/layout/Box.h"
#include "platform/formats/ClosingCross.h"

namespace content::layout {

namespace {

constexpr double finger = 56, readable = 18;

std::string called(const Box& box) {
    if (!box.name.empty()) return box.name;
    return box.kind == Kind::label ? "\"" + box.texts[0] + "\"" : "this " + box.written;
}

struct Shown : Area {
    const Box* box;  // a text or a control
};

// The room that the letters take, not the whole box: a centred text 80 wide in a box 200 wide
// begins 60 from its left edge. Of several texts the widest counts, and a single line is taken to
// be as high as its font size.
Shown areaOfText(const Box& box, double x, double y, const LayoutContext& context) {
    double w = 0;
    for (const std::string& text : box.texts) w = std::max(w, context.lettering.width(text, box.size));
    w = std::min(w, box.w);
    double h = box.lines == 1 ? std::min(box.h, box.size) : box.h;
    double share = box.textSide() == "right" ? 1 : box.textSide() == "centre" ? 0.5 : 0;
    return {{x + (box.w - w) * share, y + (box.h - h) / 2, w, h}, &box};
}

// Collects the areas in which a box shows texts and controls. Pictures may lie under anything.
void collect(const Box& box, double x, double y, const LayoutContext& context, std::vector<Shown>& out) {
    // These may overlap on purpose or aren't shown all the time, so they are left out with all
    // they contain.
    if (box.loose() || box.hidden || box.sample || !box.only.empty() || !box.baked.empty()) return;
    x += box.x;
    y += box.y;
    if (box.kind == Kind::label) {
        Shown area = areaOfText(box, x, y, context);
        if (area.w > 0) out.push_back(area);
    } else if (box.isButton() || box.scrolls()) {
        // A control counts as one area; what lies inside it is not compared with its surroundings.
        out.push_back({{x, y, box.w, box.h}, &box});
    } else {
        for (const Box& child : box.children) collect(child, x, y, context, out);
    }
}

void checkOverlaps(const Box& box, const LayoutContext& context) {
    std::vector<Shown> before;
    for (const Box& child : box.children) {
        std::vector<Shown> own;
        collect(child, 0, 0, context, own);
        for (const Shown& area : own) {
            for (const Shown& other : before) {
                if (!area.meets(other)) continue;
                std::string line = std::to_string(other.box->place.line);
                context.mistakes.advise(area.box->place,
                                        called(*area.box) + " lies on " + called(*other.box) + " (line " + line + ")");
            }
        }
        // Added after the comparison, so that areas within the same child aren't held against each
        // other. If that child is a stack, its own check does so.
        before.insert(before.end(), own.begin(), own.end());
    }
}

void checkText(const Box& box, const LayoutContext& context) {
    if (box.size < readable) context.mistakes.advise(box.place, "nobody can read a text of size " + units(box.size));
    for (const std::string& text : box.texts) {
        double need = context.lettering.width(text, box.size);
        // Several texts are alternatives, and the box must have room for each of them.
        if (box.lines == 1 && need > box.w + 1) {
            context.mistakes.advise(box.place, "the text \"" + text + "\" needs " + units(need) +
                                                   ", there is room for " + units(std::max(0.0, box.w)));
        } else if (box.lines > 1 && context.lettering.wrap(text, box.size, box.w).size() > std::size_t(box.lines)) {
            context.mistakes.advise(box.place, "the text \"" + text + "\" needs more than " +
                                                   std::to_string(box.lines) + " lines");
        }
    }
}

void checkFinger(const Box& box, const LayoutContext& context) {
    // A small cross counts with its margin on both sides. Without one, a button of 60x50 is
    // reported, because its height is below 56.
    double more = isSmallCross(box.name, box.w) ? 2 * crossMargin : 0;
    if (box.w + more >= finger && box.h + more >= finger) return;
    context.mistakes.advise(box.place, called(box) + " is " + units(box.w) + "x" + units(box.h) + ", a finger needs " +
                                           units(finger));
}

}

void check(const Box& box, const LayoutContext& context) {
    if (!box.baked.empty()) return;
    if (box.kind == Kind::label && !box.sample) checkText(box, context);
    if (box.isButton() && !box.tight) checkFinger(box, context);
    if (box.kind == Kind::stack && !box.scrolls()) checkOverlaps(box, context);
    for (const Box& child : box.children) {
        // A box that is overfull has been reported already, and a ScrollView's content may be
        // larger than its view. Placed children are still compared.
        bool free = child.over || child.under || child.kind == Kind::space || child.sample ||
                    box.type == "ScrollView" || box.overfull;
        // The last copy decides: a child at 10, 50 wide, with 3 copies and a step of 60, ends at
        // 10 + 50 + 120 = 180.
        double right = child.x + child.w + child.stepX * (child.copies - 1),
               bottom = child.y + child.h + child.stepY * (child.copies - 1);
        if (!free && (child.x < -1 || child.y < -1 || right > box.w + 1 || bottom > box.h + 1)) {
            std::string own = units(child.w) + "x" + units(child.h) + " at " + units(child.x) + "," + units(child.y);
            context.mistakes.advise(child.place, called(child) + " reaches beyond " + called(box) + ": " + own +
                                                     " in " + units(box.w) + "x" + units(box.h));
        }
        check(child, context);
    }
}

}
