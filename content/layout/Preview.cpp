/*
 * Paints the world, a dark veil and then the screens into one cairo surface and returns it as an
 * image. A screen is walked from its root: children() picks the nodes to show and counts rows,
 * node() turns a place that counts upwards into one from the upper left and hands the node to
 * picture(), label(), list() or back to children(). Two values travel down the tree: the row,
 * counted from 0, which picks the sample texts, colours and pictures, and whether the row is the
 * chosen one. Later nodes cover earlier ones, so the order of the calls is the order of the
 * layers.
 */
#include "content/layout/Preview.h"

#include "content/paint/Lettering.h"

#include <algorithm>
#include <cstring>

namespace content::layout {

namespace {

// "3" is the third row, "2+" the second and all after it.
bool shownIn(std::size_t row, const std::vector<std::string>& only) {
    // strtoul stops at the plus sign, so "2+" gives 2. Rows count from 1 here: node() adds 1 to
    // its own row before it asks.
    return std::any_of(only.begin(), only.end(), [&](const std::string& one) {
        return one.ends_with('+') ? row >= std::strtoul(one.c_str(), nullptr, 10) : one == std::to_string(row);
    });
}

// The longest list of sample texts in the piece or anywhere below it; rows() takes it as the
// number of rows to draw.
std::size_t samplesIn(const Piece& piece) {
    std::size_t max = piece.box->texts.size();
    for (const Piece& child : piece.below) max = std::max(max, samplesIn(child));
    return max;
}

bool numbered(const std::string& name) { return !name.empty() && name.back() >= '0' && name.back() <= '9'; }
std::string stem(const std::string& name) { return name.substr(0, name.find_last_not_of("0123456789") + 1); }

// Rich text without its markup: the preview shows it in one colour.
std::string plain(const std::string& text) {
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A "<" that no ">" follows isn't markup and stays in the text.
        std::size_t end = text[i] == '<' ? text.find('>', i) : std::string::npos;
        if (end == std::string::npos) out += text[i];
        else if (text.compare(i, 3, "<br") == 0) {
            out += '\n';
            i = end;
        } else i = end;
    }
    return out;
}

class Painter {
public:
    Painter(const Tools& tools, const Image& world, const std::vector<std::string>& shown)
        : tools_(tools), shown_(shown) {
        surface_ = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, world.width, world.height);
        // Copied row by row because cairo may pad its rows: the stride can be larger than width *
        // 4.
        for (int y = 0; y < world.height; ++y) std::memcpy(pixels(y), world.row(y), std::size_t(world.width) * 4);
        // Cairo has to be told about pixels that were written past it, before it draws on them.
        cairo_surface_mark_dirty(surface_);
        c_ = cairo_create(surface_);
        // The client darkens the world behind windows.
        cairo_set_source_rgba(c_, 0x1a / 255.0, 0x0d / 255.0, 0x18 / 255.0, 0.62);
        cairo_paint(c_);
    }
    ~Painter() {
        cairo_destroy(c_);
        cairo_surface_destroy(surface_);
    }

    // The root is centred: one 800 wide starts at (1280 - 800) / 2 = 240. It doesn't pass through
    // node(), so its own x, y and anchor have no effect.
    void draw(const Screen& screen) {
        const LayoutNode& node = screen.root.node;
        children(screen.root, (1280 - node.width) / 2, (720 - node.height) / 2, 0, false);
    }

    Image image() {
        // Finishes pending drawing, so that the memory read below is up to date.
        cairo_surface_flush(surface_);
        Image image(cairo_image_surface_get_width(surface_), cairo_image_surface_get_height(surface_));
        for (int y = 0; y < image.height; ++y) std::memcpy(image.row(y), pixels(y), std::size_t(image.width) * 4);
        return image;
    }

private:
    unsigned char* pixels(int y) {
        return cairo_image_surface_get_data(surface_) + y * cairo_image_surface_get_stride(surface_);
    }

    bool isRequested(const Piece& piece) const { return contains(shown_, piece.node.name); }

    // A requested node appears even if it is hidden. Another node gives way if a requested sibling
    // has exactly its place and size, as with the pages of a tabbed window; a partial overlap
    // hides nothing.
    bool isShown(const Piece& piece, const Piece& parent) const {
        if (isRequested(piece)) return true;
        return !piece.node.hidden && std::none_of(parent.below.begin(), parent.below.end(), [&](const Piece& other) {
            const LayoutNode &a = other.node, &b = piece.node;
            return &other != &piece && isRequested(other) && a.x == b.x && a.y == b.y && a.width == b.width &&
                   a.height == b.height;
        });
    }

    // left, top: the parent's upper left corner on the screen.
    void children(const Piece& parent, double left, double top, std::size_t row, bool chosen) {
        // item1, item2 show different samples, as if each were a row.
        std::map<std::string, std::size_t> families;
        for (const Piece& child : parent.below) {
            if (child.box->isContainer() && numbered(child.node.name)) ++families[stem(child.node.name)];
        }
        for (const Piece& child : parent.below) {
            if (!isShown(child, parent)) continue;
            auto family = families.find(stem(child.node.name));
            bool many =
                child.box->isContainer() && numbered(child.node.name) && family != families.end() && family->second > 1;
            // With item1 to item3 in a list, row 0 uses samples 0 to 2 and row 1 goes on with 3:
            // item2 gets 1 * 3 + 2 - 1 = 4. A numbered container without such siblings keeps its
            // parent's row.
            std::size_t own = many ? row * family->second +
                                         std::strtoul(child.node.name.c_str() + family->first.size(), nullptr, 10) - 1
                                   : row;
            // Each copy moves on by one step and one row, so that copies show different samples
            // too.
            for (int i = 0; i < child.box->copies; ++i) {
                node(child, left + i * child.box->stepX, top + parent.node.height + i * child.box->stepY,
                     own + std::size_t(i), chosen);
            }
        }
    }

    // `bottom` is the parent's lower edge on the screen, because node.y counts upwards from there.
    void node(const Piece& piece, double left, double bottom, std::size_t row, bool chosen) {
        if (!piece.only.empty() && !shownIn(row + 1, piece.only)) return;
        const LayoutNode& node = piece.node;
        // The anchor is a share of the node's size, 0 at the left and the bottom. With bottom 500,
        // node.y 20, height 100 and no anchor, the upper edge is at 500 - 20 - 100 = 380; with apy
        // 1 it is at 480.
        double x = left + node.x - node.width * node.apx.value_or(0),
               y = bottom - node.y - node.height * (1 - node.apy.value_or(0));
        // -1 marks every row, 2 only the second. What is marked further up stays marked for all
        // nodes below, which is how their labels and pictures learn of it.
        chosen |= piece.box->chosen == -1 || (piece.box->chosen > 0 && std::size_t(piece.box->chosen) == row + 1);
        if (node.type.starts_with("Image")) {
            // The node includes the bleed but the picture is placed by its box, so the bleed comes
            // off on every side.
            double b = piece.bleed;
            if (piece.box->status != "down" || chosen) {
                picture(*piece.box, x + b, y + b, node.width - 2 * b, node.height - 2 * b, row, chosen);
            }
        } else if (piece.box->kind == Kind::label) {
            label(piece, x, y, row, chosen);
        } else if (piece.box->scrolls() && node.name != "inner") {
            list(piece, x, y);
        } else {
            children(piece, x, y, row, chosen);
        }
    }

    // Paints the box's children first, so they lie behind its own picture. Their x and y count
    // from the upper left corner of this box.
    void picture(const Box& box, double x, double y, double w, double h, std::size_t row, bool chosen) {
        for (const Box& child : box.children) picture(child, x + child.x, y + child.y, child.w, child.h, row, chosen);
        if (box.pictures.empty()) return;
        auto* down = findIn(box.looks, "down");
        bool isDown = chosen && down && !down->empty();
        std::string name = isDown ? *down : pick(box.pictures, row);
        if (box.tiled) tools_.pictures.tile(c_, name, x, y, w, h, box.alpha);
        else tools_.pictures.draw(c_, name, x, y, w, h, box.alpha);
    }

    void label(const Piece& piece, double x, double y, std::size_t row, bool chosen) {
        const Box& box = *piece.box;
        std::string text = box.type == "RichText" ? plain(pick(box.texts, row)) : pick(box.texts, row);
        std::string color = box.colors.empty() ? "#f8ecd4" : pick(box.colors, row);
        // The colour of the "down" state wins over the sample's colour when the row is chosen.
        if (const StateSkin* down = piece.node.state("down"); chosen && down)
            color = ::Color::parseC3bToColorStr(down->color);
        double step = tools_.lettering.lineHeight(box.size);
        double width = box.lines > 1 ? piece.node.width : 0;
        std::vector<std::string> lines = tools_.lettering.wrap(text, box.size, width);
        // `room` is the height that the lines leave free: 60 high with two lines of 20 leaves 20,
        // so "middle" moves the text down by 10 and "bottom" by 20. It is negative if the text is
        // too tall; the text then sticks out at the top when it stands at the bottom.
        double room = piece.node.height - step * double(lines.size()),
               middle = y + step - tools_.lettering.middle(box.size);
        // A Label with one line stands at the bottom whatever `down` says. With more lines it
        // starts at the top unless `down` moves it, while other types sink to the bottom by
        // default.
        if (box.type == "Label" && box.lines == 1) middle += room;
        else if (box.down == "middle") middle += room / 2;
        else if (box.down == "bottom" || (box.down.empty() && box.type != "Label")) middle += room;
        bool right = box.textSide() == "right", centre = box.textSide() == "centre";
        TextStyle style{.size = box.size, .outlineWidth = box.outlined ? 2.4 : 0};
        // Skips the "#" and reads the rest as a hexadecimal number.
        style.color = rgb(std::uint32_t(std::strtoul(color.c_str() + 1, nullptr, 16)));
        style.align = right ? Align::right : centre ? Align::centre : Align::left;
        for (const std::string& line : lines) {
            content::text(c_, x + piece.node.width * (right ? 1 : centre ? 0.5 : 0), middle, line, style);
            middle += step;
        }
    }

    // Nodes beside "inner" are drawn first and without the clip, so they lie behind the rows and
    // may reach out of the list. "inner" has to be the last piece below the list. Its own position
    // is ignored: its upper left corner goes to that of the list, as if nobody had scrolled.
    void list(const Piece& list, double x, double y) {
        for (const Piece& child : list.below) {
            if (child.node.name != "inner") node(child, x, y + list.node.height, 0, false);
        }
        const Piece& inner = list.below.back();
        cairo_save(c_);
        cairo_rectangle(c_, x, y, list.node.width, list.node.height);
        cairo_clip(c_);
        if (list.box->repeats()) rows(list, inner, x, y);
        else children(inner, x, y, 0, false);
        cairo_restore(c_);
    }

    // Repeats the visible models along the list until `count` or the room runs out. With a gap of
    // 10, rows 90 high and 250 of room, they start at 10, 110 and 210, and the clip set by list()
    // cuts the third.
    void rows(const Piece& list, const Piece& inner, double x, double y) {
        bool sideways = list.box->sideways;
        double gap = list.box->usedGap(), room = sideways ? list.node.width : list.node.height, at = gap;
        std::vector<const Piece*> models;
        for (const Piece& model : inner.below)
            if (!model.node.hidden) models.push_back(&model);
        if (models.empty()) return;
        // A negative `rows` takes the number of samples in the first model.
        std::size_t count = list.box->rows < 0 ? samplesIn(*models[0]) : std::size_t(list.box->rows);
        if (count == 0) count = 1000;  // as many as fit
        for (std::size_t row = 0; row < count && at < room; ++row) {
            const Piece& model = *pick(models, row);
            node(model, x + (sideways ? at : 0), y + inner.node.height + (sideways ? 0 : at), row, false);
            // A model without a size still advances by 1.
            at += gap + std::max(1.0f, sideways ? model.node.width : model.node.height);
        }
    }

    // Both are references: the caller's tools and names must outlive the painter.
    const Tools& tools_;
    const std::vector<std::string>& shown_;
    cairo_surface_t* surface_;
    cairo_t* c_;
};

}

Image preview(const std::vector<const Screen*>& screens, const Tools& tools, const Image& world,
              const std::vector<std::string>& shown) {
    Painter painter(tools, world, shown);
    for (const Screen* screen : screens) painter.draw(*screen);
    return painter.image();
}

}
