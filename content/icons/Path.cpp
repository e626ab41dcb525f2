/*
 * Turns outline texts into a Cairo path, without painting anything. trace() takes one letter at a
 * time from a Reader, which walks through the text and the extra numbers side by side, and the
 * read functions add to a Stroke. Straight lines and arcs are stored as cubic curves too, so that
 * addMirror() can reverse them all alike. A stroke goes to Cairo at a closing letter, at the next
 * M or at the end of the text; ellipses go there directly.
 */
#include "content/icons/Path.h"

#include "platform/base/Errors.h"

#include <cctype>
#include <cmath>
#include <numbers>
#include <string_view>
#include <vector>

namespace content::icons {

namespace {

struct Point {
    float x, y;
};
struct Curve {
    Point handle1, handle2, end;
};

Point mirrored(Point p) { return {-p.x, p.y}; }

// A stroke of the pen, kept so that it can be mirrored.
struct Stroke {
    Point start{};
    std::vector<Curve> curves;

    Point end() const { return curves.empty() ? start : curves.back().end; }
    // Both handles lie on the ends, which makes the cubic curve straight.
    void line(Point to) { curves.push_back({end(), to, to}); }
    // Cairo takes cubic curves, so the single handle becomes two, each two thirds of the way from
    // an end to it: from x 0 with the handle at 3, the first lies at 2.
    void bend(Point handle, Point to) {
        const Point from = end();
        curves.push_back({{from.x + (handle.x - from.x) * 2 / 3, from.y + (handle.y - from.y) * 2 / 3},
                          {to.x + (handle.x - to.x) * 2 / 3, to.y + (handle.y - to.y) * 2 / 3},
                          to});
    }

    // Each handle lies a sixth of the distance between the neighbours of its point away, so the
    // direction does not jump where two pieces meet. At the ends the missing neighbour is the end
    // point itself. Through x 0, 6, 12 the first piece has its handles at 1 and 4. Without points
    // nothing is added.
    void smooth(const std::vector<Point>& through) {
        std::vector<Point> p{end()};
        p.insert(p.end(), through.begin(), through.end());
        const int last = int(p.size()) - 1;
        for (int i = 0; i < last; ++i) {
            const Point before = p[i ? i - 1 : 0], from = p[i], to = p[i + 1], after = p[i + 2 > last ? last : i + 2];
            curves.push_back({{from.x + (to.x - before.x) / 6, from.y + (to.y - before.y) / 6},
                              {to.x - (after.x - from.x) / 6, to.y - (after.y - from.y) / 6},
                              to});
        }
    }

    void box(Point a, Point b, float r) {  // with round corners
        arc(b.x - r, a.y + r, r, -90, 0, true);
        arc(b.x - r, b.y - r, r, 0, 90, false);
        arc(a.x + r, b.y - r, r, 90, 180, false);
        arc(a.x + r, a.y + r, r, 180, 270, false);
    }

    // Splits the arc into pieces of at most 60 degrees, since one cubic curve fits a short arc
    // much better; 90 degrees give two pieces of 45. If `to` is below `from`, step and reach turn
    // negative and the arc runs the other way. Unless it is `first`, a straight line leads to its
    // beginning.
    void arc(float x, float y, float r, float from, float to, bool first) {
        const float radian = float(std::numbers::pi) / 180;
        const int pieces = std::max(1, int(std::ceil(std::fabs(to - from) / 60)));
        const float step = (to - from) / pieces * radian, reach = 4.f / 3 * std::tan(step / 4) * r;
        auto on = [&](float a) { return Point{x + r * std::cos(a), y + r * std::sin(a)}; };
        float a = from * radian;
        if (first) start = on(a);
        else line(on(a));
        for (int i = 0; i < pieces; ++i, a += step) {
            const Point p = on(a), q = on(a + step);
            curves.push_back({{p.x - reach * std::sin(a), p.y + reach * std::cos(a)},
                              {q.x + reach * std::sin(a + step), q.y - reach * std::cos(a + step)},
                              q});
        }
    }

    void addMirror() {
        // A copy, because the loop below appends to `curves` while it reads the first half.
        const std::vector<Curve> half = curves;
        line(mirrored(end()));
        // Runs backwards with the handles swapped, so the outline goes on without a break. From 5
        // -10 by way of 20 0 to 5 10, it continues to -5 10, -20 0 and -5 -10, and closing leads
        // back to the start.
        for (int i = int(half.size()) - 1; i >= 0; --i)
            curves.push_back(
                {mirrored(half[i].handle2), mirrored(half[i].handle1), mirrored(i ? half[i - 1].end : start)});
    }

    void addTo(cairo_t* cairo, bool closed) {
        // Makes a Z straight after a closed shape harmless. `start` outlives the clearing below,
        // so lines that follow without an M begin there again.
        if (curves.empty()) return;
        cairo_move_to(cairo, start.x, start.y);
        for (const Curve& c : curves)
            cairo_curve_to(cairo, c.handle1.x, c.handle1.y, c.handle2.x, c.handle2.y, c.end.x, c.end.y);
        if (closed) cairo_close_path(cairo);
        curves.clear();
    }
};

class Reader {
public:
    // Keeps pointers into the Path, which must therefore outlive the Reader.
    explicit Reader(const Path& path) : text_(path.text), given_(path.numbers.data()) {}

    char command() {
        skip();
        return *text_ ? *text_++ : '\0';
    }
    bool more() {
        skip();
        // Anything but a letter or the end counts as a number here; what is not one is caught in
        // number(). The cast is needed because isalpha() is undefined for negative characters.
        return *text_ && !std::isalpha(std::uint8_t(*text_));
    }
    float number() {
        skip();
        // "-%" is the negated next number: "L -% 5" with 12 given leads to -12 5.
        const bool minus = text_[0] == '-' && text_[1] == '%';
        if (minus || *text_ == '%') {
            text_ += minus ? 2 : 1;
            return minus ? -*given_++ : *given_++;
        }
        char* after = nullptr;
        const float value = std::strtof(text_, &after);
        // Also catches an odd count of coordinates: in "L 1 2 3 Z" the last y would have to be
        // read from the Z.
        if (after == text_) fail("an outline is written wrongly");  // outlines stand in this program's code
        text_ = after;
        return value;
    }
    Point next() {
        const float x = *given_++;
        return {x, *given_++};
    }
    Point point() {
        const float x = number();
        return {x, number()};
    }
    std::vector<Point> points() {
        std::vector<Point> all;
        while (more()) all.push_back(point());
        return all;
    }

private:
    void skip() {
        while (*text_ == ' ' || *text_ == ',') ++text_;
    }
    const char* text_;
    const float* given_;
};

// These read what follows a letter; Path.h lists the letters.
void readBend(Reader& read, Stroke& stroke) {
    // Read in a statement of its own, because C++ leaves the order of function arguments open and
    // each read moves the Reader on.
    const Point handle = read.point();
    stroke.bend(handle, read.point());
}

void readCurve(Reader& read, Stroke& stroke) {
    const Point handle1 = read.point(), handle2 = read.point();
    stroke.curves.push_back({handle1, handle2, read.point()});
}

void readArc(Reader& read, Stroke& stroke, bool isFirst) {
    const Point centre = read.point();
    const float r = read.number(), from = read.number();
    stroke.arc(centre.x, centre.y, r, from, read.number(), isFirst);
}

void readBox(Reader& read, Stroke& stroke) {
    const Point from = read.point(), to = read.point();
    stroke.box(from, to, read.number());
}

void readPolygon(Reader& read, Stroke& stroke) {
    const int corners = int(read.number());
    for (int i = 0; i < corners; ++i) {
        // Corners come straight from the given numbers, without a % for each, so the 32 numbers of
        // a Path hold at most 16 of them.
        const Point at = read.next();
        if (i == 0) stroke.start = at;
        else stroke.line(at);
    }
}

void addOval(cairo_t* cairo, Reader& read) {
    const Point centre = read.point(), radii = read.point();
    cairo_matrix_t kept;
    cairo_get_matrix(cairo, &kept);
    // Without this Cairo would draw a line from the current point to the ellipse.
    cairo_new_sub_path(cairo);
    cairo_translate(cairo, centre.x, centre.y);
    cairo_scale(cairo, radii.x, radii.y);
    cairo_arc(cairo, 0, 0, 1, 0, 2 * std::numbers::pi);
    cairo_close_path(cairo);
    // Cairo transforms points as they are added, so the ellipse keeps its form while later parts
    // get the old matrix back.
    cairo_set_matrix(cairo, &kept);
}

}

void trace(cairo_t* cairo, const Path& path) {
    cairo_new_path(cairo);
    Reader read(path);
    Stroke stroke;
    bool isFresh = true;  // an arc begins a stroke, instead of going on with one
    while (const char command = read.command()) {
        const bool closes = std::string_view("BPWZ").find(command) != std::string_view::npos;
        switch (command) {
        case 'M':
            stroke.addTo(cairo, false);
            stroke.start = read.point();
            break;
        case 'L':
            while (read.more()) stroke.line(read.point());
            break;
        case 'S': stroke.smooth(read.points()); break;
        case 'Q':
            while (read.more()) readBend(read, stroke);
            break;
        case 'C':
            while (read.more()) readCurve(read, stroke);
            break;
        // After "M 0 0", "A 10 0 5 -90 90" first draws a line to 10 -5; at the start of a text it
        // begins there.
        case 'A': readArc(read, stroke, isFresh); break;
        case 'O': addOval(cairo, read); break;
        case 'B': readBox(read, stroke); break;
        case 'P': readPolygon(read, stroke); break;
        case 'W': stroke.addMirror(); break;
        case 'Z': break;
        default: fail("an outline is written wrongly");
        }
        if (closes) stroke.addTo(cairo, true);
        isFresh = closes || command == 'O';
    }
    stroke.addTo(cairo, false);
}

}
