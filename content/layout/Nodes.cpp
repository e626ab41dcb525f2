/*
 * Turns arranged boxes into the tree of nodes that the client builds, and checks where touches
 * land in it. makePieces sets up the root and lets a Builder add the boxes below; boxes that only
 * arrange others dissolve, and their children move to the nearest node around them. On the way y
 * is turned round: boxes measure downwards from the top, nodes upwards from the bottom. Pictures
 * that have to be painted from several layers are collected in the screen. Pieces keep pointers to
 * their boxes, so the boxes must stay where they are.
 */
#include "content/layout/Nodes.h"

#include <algorithm>
#include <cmath>

namespace content::layout {

namespace {

constexpr ::Color edge{36, 18, 31, 255};  // the thin dark edge of light texts

::Color colorOf(const std::string& code) {
    auto value = std::stoul(code.substr(1), nullptr, 16);
    return {std::uint8_t(value >> 16), std::uint8_t(value >> 8), std::uint8_t(value), 255};
}

// A box's own picture comes before those of its children, so the children are painted over it. x
// and y are measured from the corner of the composed box.
void addLayers(const Box& box, double x, double y, std::vector<Composed::Layer>& layers) {
    if (!box.pictures.empty()) layers.push_back({box.pictures[0], x, y, box.w, box.h, box.alpha, box.tiled});
    for (const Box& child : box.children) addLayers(child, x + child.x, y + child.y, layers);
}

struct Inherited {  // a box without a node passes these on to its children
    bool sample = false, hidden = false;
    std::vector<std::string> only;
};

class Builder {
public:
    Builder(const LayoutContext& context, std::vector<Composed>& composed) : context_(context), composed_(composed) {}

    // Boxes that only arrange others get no node. `parent`: the nearest node around this box. x, y: the upper left
    // corner of the enclosing box, measured in `parent`.
    void add(const Box& box, Piece& parent, double x, double y, Inherited shown) {
        // The offsets of dissolved boxes add up: a child at 3 in a column at 10 in a row at 100
        // ends up at 113 in the parent node.
        x += box.x;
        y += box.y;
        shown.sample |= box.sample;
        shown.hidden |= box.hidden;
        // An inner list of rows replaces the outer one; the two aren't combined.
        if (!box.only.empty()) shown.only = box.only;
        if (box.kind == Kind::space) return;
        if (box.isContainer() && box.type.empty() && box.baked.empty()) {
            for (const Box& child : box.children) add(child, parent, x, y, shown);
            return;
        }
        Piece piece;
        piece.box = &box;
        piece.sample = shown.sample;
        piece.only = shown.only;
        LayoutNode& node = piece.node;
        node.name = box.name;
        node.type = box.type;
        node.hidden = shown.hidden;
        node.anchorTo = box.anchorTo;
        // In a parent 720 high, a box 50 high at y 100 has its lower edge at 720 - 100 - 50 = 570.
        // The parent's height must therefore be set before its children are added.
        double bottom = parent.node.height - y - box.h;
        place(node, x, bottom, box.w, box.h);
        // The order of the cases counts: a baked container becomes one picture, and its children
        // get no nodes.
        if (box.kind == Kind::label) label(box, piece, bottom);
        else if (!box.baked.empty()) picture(box, piece, compose(box), bleedOf(box), nullptr);
        else if (box.kind == Kind::image) image(box, piece, box.whole || parent.node.type == "Progress");
        else if (box.scrolls()) list(box, piece, {shown.sample, false, {}});
        else
            for (const Box& child : box.children) add(child, piece, 0, 0, {shown.sample, false, {}});
        // Must come after the cases above, since a picture's bleed changes the node's size. A node
        // at 100, 40 wide, with its anchor at 0.5 gets x 120.
        if (box.anchored) {
            node.apx = float(box.anchorX);
            node.apy = float(box.anchorY);
            node.x += node.width * *node.apx;
            node.y += node.height * *node.apy;
        }
        // Has to happen before the piece joins its siblings, or it would find itself.
        makeNameUnique(piece, parent);
        parent.below.push_back(std::move(piece));
    }

private:
    static void place(LayoutNode& node, double x, double y, double width, double height) {
        node.x = float(x);
        node.y = float(y);
        node.width = float(width);
        node.height = float(height);
    }

    void label(const Box& box, Piece& piece, double bottom) {
        LayoutNode& node = piece.node;
        if (node.name.empty()) node.name = "text";
        StateSkin& state = node.states.emplace_back();
        state.status = box.status;
        state.txt = box.texts[0];
        state.font = box.font;
        state.size = float(box.size);
        state.color = colorOf(box.colors.empty() ? "#f8ecd4" : box.colors[0]);
        if (std::string side = box.textSide(); side == "centre" || side == "right") state.align = side;
        if (box.outlined) state.stroke = edge;
        // Several lines and rich texts keep the whole box and are aligned in it by the client.
        if (box.lines > 1 || box.type != "Label") {
            state.lines = box.lines;
            state.valign = box.down;
        } else {
            // The characters are centred, not the line with its descenders.
            place(node, node.x, std::round(bottom + box.h / 2 - context_.lettering.middle(box.size)), node.width,
                  std::ceil(context_.lettering.lineHeight(box.size)));
        }
        if (auto* down = findIn(box.looks, "down")) {  // a chosen tab lights its caption
            // A copy of the usual state, so that the two differ in status and colour alone. The
            // push_back below may move the states, so the reference `state` must not be used after
            // it.
            StateSkin chosen = node.states.front();
            node.states.front().status = "normal";
            chosen.status = "down";
            if (std::string code = context_.vocabulary.color(*down); !code.empty()) chosen.color = colorOf(code);
            else context_.mistakes.add(box.place, "there is no colour called " + *down);
            node.states.push_back(std::move(chosen));
        }
    }

    void image(const Box& box, Piece& piece, bool whole) {
        const Picture* usual = box.pictures.empty() ? nullptr : context_.pictures.find(box.pictures[0]);
        if (!usual) return;  // already reported
        // A sliced picture that code will replace must be a plain Image, which would stretch its
        // borders too. At another size than its own it is therefore painted anew in the box's
        // size; a difference of up to 1 is tolerated.
        bool other = std::abs(usual->width - box.w) > 1 || std::abs(usual->height - box.h) > 1;
        if (whole && usual->sliced() && other) picture(box, piece, compose(box), usual->bleed, nullptr);
        else picture(box, piece, usual->frame, usual->bleed, whole ? nullptr : usual);
    }

    void picture(const Box& box, Piece& piece, const std::string& frame, double bleed, const Picture* sliced) {
        LayoutNode& node = piece.node;
        if (node.name.empty()) node.name = box.baked.empty() ? box.pictures[0] : box.baked;
        node.type = sliced && sliced->sliced() ? "Image9" : "Image";
        if (box.tiled) node.type = "ImageTiles";
        piece.bleed = bleed;
        // The bleed is what a picture paints beyond its box, such as a shadow. A box of 100x50
        // with a bleed of 4 gets a node of 108x58 that begins 4 further left and lower. addState
        // relies on this size and on piece.bleed.
        place(node, node.x - bleed, node.y - bleed, node.width + 2 * bleed, node.height + 2 * bleed);
        addState(piece, box.looks.empty() ? box.status : "normal", frame, bleed, sliced);
        // An empty name is allowed and gives a state without a picture.
        for (const auto& [status, name] : box.looks) {
            const Picture* look = context_.pictures.find(name);
            if (!look && !name.empty()) context_.mistakes.add(box.place, "there is no picture called " + name);
            else addState(piece, status, look ? look->frame : "", look ? look->bleed : bleed, look);
        }
    }

    static void addState(Piece& piece, const std::string& status, const std::string& frame, double bleed,
                         const Picture* sliced) {
        StateSkin& state = piece.node.states.emplace_back();
        state.name = piece.node.name;
        state.status = status;
        state.img = frame;
        // A look may bleed more or less than the usual picture, yet its body must stay in place.
        // With 4 for the node and 10 for the look, the state begins at -6 and is 108 + 12 = 120
        // wide.
        double more = bleed - piece.bleed;
        state.x = state.y = float(-more);
        state.width = float(piece.node.width + 2 * more);
        state.height = float(piece.node.height + 2 * more);
        if (piece.node.type != "Image9" || !sliced) return;
        // On a side without a border, the stretched middle reaches the picture's edge.
        auto border = [&](double inset) { return inset > 0 ? inset + sliced->bleed : 0; };
        const Insets& slice = sliced->slice;
        state.left = float(border(slice.left));
        state.bottom = float(border(slice.bottom));
        // The frame includes the bleed, so the borders do too. A picture 60 wide with a bleed of 4
        // and insets of 12 has borders of 16, which leaves 68 - 16 - 16 = 36 for the middle.
        state.midWidth = float(sliced->width + 2 * sliced->bleed - border(slice.left) - border(slice.right));
        state.midHeight = float(sliced->height + 2 * sliced->bleed - border(slice.top) - border(slice.bottom));
    }

    // The largest bleed in the whole subtree, so that no layer is cut off at the edge of the
    // composed picture.
    double bleedOf(const Box& box) const {
        const Picture* own = box.pictures.empty() ? nullptr : context_.pictures.find(box.pictures[0]);
        double max = own ? own->bleed : 0;
        for (const Box& child : box.children) max = std::max(max, bleedOf(child));
        return max;
    }

    std::string compose(const Box& box) {
        Composed picture{.width = box.w, .height = box.h, .bleed = bleedOf(box)};
        addLayers(box, 0, 0, picture.layers);
        picture.name = box.baked;  // a name with a dot is used as it is
        // Other pictures are named after their first layer and their size, such as
        // made.panel-100x50. Without a layer, the name given by baked remains.
        if (box.baked.find('.') == std::string::npos && !picture.layers.empty()) {
            picture.name = "made." + picture.layers[0].picture + "-" + units(box.w) + "x" + units(box.h);
        }
        // The name is returned as a copy, because the vector may move its elements when it grows.
        return composed_.emplace_back(std::move(picture)).name;
    }

    // The client takes the row templates out of "inner". Children beside "inner" don't scroll.
    void list(const Box& box, Piece& piece, const Inherited& shown) {
        Piece inner;
        inner.box = &box;
        inner.node.name = "inner";
        inner.node.type = "Container";
        double height = box.h;
        if (!box.repeats()) {  // a scrolled page may be higher than its view; its top is shown first
            for (const Box& child : box.children) {
                if (!child.loose()) height = std::max(height, child.y + child.h + box.pad[3]);
            }
        }
        // The page hangs from the top of its view: if the view is 300 high and the content 480,
        // the page begins at 300 - 480 = -180.
        place(inner.node, 0, box.h - height, box.w, height);
        for (const Box& child : box.children) add(child, child.loose() ? piece : inner, 0, 0, shown);
        piece.below.push_back(std::move(inner));
    }

    // The code finds a node by its name among its siblings. Of two equal names, a generated one or a sample's
    // gets a number.
    void makeNameUnique(Piece& piece, Piece& parent) {
        auto holder = [&](const std::string& name) {
            return std::find_if(parent.below.begin(), parent.below.end(),
                                [&](const Piece& other) { return other.node.name == name; });
        };
        std::string& name = piece.node.name;
        auto other = holder(name);
        if (name.empty() || other == parent.below.end()) return;
        bool given = name == piece.box->name && !piece.sample;
        if (given && other->node.name == other->box->name && !other->sample) {
            return context_.mistakes.add(piece.box->place, "a sibling is called " + name + " too");
        }
        int number = 2;
        while (holder(name + std::to_string(number)) != parent.below.end()) ++number;
        (given ? other->node.name : name) += std::to_string(number);
    }

    const LayoutContext& context_;
    std::vector<Composed>& composed_;
};

LayoutNode nodeOf(const Piece& piece) {
    LayoutNode node = piece.node;
    for (const Piece& child : piece.below)
        if (!child.sample) node.children.push_back(nodeOf(child));
    return node;
}

// Containers are unrolled into entries of their own; other nodes stay whole, with their children
// inside.
void addFlat(const LayoutNode& node, int parent, std::vector<LayoutEntry>& entries) {
    entries.push_back({parent, node});
    if (node.type != "Container") return;
    entries.back().node.children.clear();
    // Taken after the push, so parents count from 1: the root has the parent -1, and its children
    // have the parent 1.
    int own = int(entries.size());
    for (const LayoutNode& child : node.children) addFlat(child, own, entries);
}

struct Reach : Area {  // where a touch reaches a node
    const Piece* piece;
};

// Takes back the shift of the anchor: a node at 120, 40 wide, anchored at 0.5, begins at 100.
Reach areaOf(const Piece& piece, double x = 0, double y = 0) {
    const LayoutNode& node = piece.node;
    x += node.x - node.width * node.apx.value_or(0);
    y += node.y - node.height * node.apy.value_or(0);
    return {{x, y, node.width, node.height}, &piece};
}

bool takesTouches(const Piece& piece) {
    const std::string& type = piece.node.type;
    return !piece.sample && !piece.node.hidden && piece.only.empty() && type != "Image" && type != "Image9" &&
           type != "Label";
}

// Stops at a button, since what lies inside belongs to it. Positions add up on the way down, so
// all areas are measured in the same parent as the first piece.
void collectButtons(const Piece& piece, double x, double y, std::vector<Reach>& out) {
    if (!takesTouches(piece)) return;
    Reach area = areaOf(piece, x, y);
    if (piece.box->isButton()) return out.push_back(area);
    for (const Piece& child : piece.below) collectButtons(child, area.x, area.y, out);
}

// Later siblings lie in front, so a child is compared with the buttons in the siblings before it,
// and its own buttons join the list afterwards. Deeper levels are checked first, with a list of
// their own.
void checkTouchesBelow(const Piece& parent, bool isScreen, Mistakes& mistakes) {
    std::vector<Reach> buttons;  // in the siblings checked so far
    for (const Piece& child : parent.below) {
        if (child.sample) continue;
        checkTouchesBelow(child, false, mistakes);
        if (!takesTouches(child)) continue;
        Reach own = areaOf(child);
        for (const Reach& button : buttons) {
            if (!own.meets(button)) continue;
            std::string line = std::to_string(button.piece->box->place.line);
            mistakes.advise(child.box->place, child.node.name + " lies over " + button.piece->node.name + " (line " +
                                                  line + ") and takes its touches");
        }
        collectButtons(child, 0, 0, buttons);
        // A parent passes on the touches that hit itself, so a button's part outside it stays
        // dead. The screen's direct children are exempt.
        bool sticksOut =
            own.x < -1 || own.y < -1 || own.x + own.w > parent.node.width + 1 || own.y + own.h > parent.node.height + 1;
        if (child.box->isButton() && sticksOut && !isScreen) {
            mistakes.advise(child.box->place,
                            "touches reach " + child.node.name + " only where it lies inside " + parent.node.name);
        }
    }
}

}

// The root doesn't go through Builder::add, so it is a Container whatever its box says. Its height
// must be known before the children are added, because their y is computed from it.
void makePieces(Screen& screen, const LayoutContext& context) {
    Piece& root = screen.root;
    root.box = &screen.box;
    root.node.name = screen.box.name;
    root.node.type = "Container";
    root.node.width = float(screen.box.w);
    root.node.height = float(screen.box.h);
    Builder builder(context, screen.composed);
    for (const Box& child : screen.box.children) builder.add(child, root, 0, 0, {});
}

LayoutNode Screen::layout() const { return nodeOf(root); }

LayoutList flat(const LayoutNode& screen) {
    LayoutList list;
    addFlat(screen, -1, list.entries);
    return list;
}

void checkTouches(const Piece& screen, Mistakes& mistakes) { checkTouchesBelow(screen, true, mistakes); }

}
