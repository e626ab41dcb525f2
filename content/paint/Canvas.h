#pragma once
// All painters of content/paint measure in interface units (1280 x 720 to a screen); a canvas may hold more pixels per
// unit.

#include "content/shared/Image.h"

#include <cairo.h>

namespace content {

// Painted pixels with their own drawing context.
class Canvas {
public:
    Canvas(double width, double height, double scale = 1);
    Canvas(Canvas&& other) noexcept;
    Canvas& operator=(Canvas&& other) noexcept;
    ~Canvas();

    operator cairo_t*() const { return context_; }
    cairo_surface_t* surface() const { return surface_; }
    double width() const { return width_; }
    double height() const { return height_; }
    double scale() const { return scale_; }
    // `edgesGoOn`: the colours at the edge continue outside; otherwise everything outside counts as empty
    void blur(double radius, bool edgesGoOn = false);
    Image image() const;

private:
    double width_, height_, scale_;
    cairo_surface_t* surface_;
    cairo_t* context_;
};

}
