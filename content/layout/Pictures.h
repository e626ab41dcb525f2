#pragma once
// What layouts need to know about pictures.

#include <cairo.h>

#include <string>

namespace content::layout {

struct Insets {
    double left = 0, top = 0, right = 0, bottom = 0;
};

struct Picture {
    std::string frame;             // the picture's name in the client
    double width = 0, height = 0;  // the box that layouts use
    double bleed = 0;              // how far shadows and ornaments reach beyond the box
    Insets slice;                  // borders that keep their size; all 0: the picture is scaled as a whole
    bool sliced() const { return slice.left + slice.top + slice.right + slice.bottom > 0; }
};

class Pictures {
public:
    virtual ~Pictures() = default;
    virtual const Picture* find(const std::string& name) const = 0;
    // Places the picture's box at x, y, counted from the upper left. Its borders keep their size.
    virtual void draw(cairo_t* to, const std::string& name, double x, double y, double width, double height,
                      double alpha) const = 0;
    void tile(cairo_t* to, const std::string& name, double x, double y, double width, double height,
              double alpha) const;
};

}
