/*
 * Fills an area with copies of a picture at its own size, starting from the upper left corner.
 */
#include "content/layout/Pictures.h"

namespace content::layout {

void Pictures::tile(cairo_t* to, const std::string& name, double x, double y, double width, double height,
                    double alpha) const {
    const Picture* tile = find(name);
    // The loops advance by the picture's size, so a size of 0 would never end them.
    if (!tile || tile->width < 1 || tile->height < 1) return;
    cairo_save(to);
    cairo_rectangle(to, x, y, width, height);
    cairo_clip(to);
    for (double down = 0; down < height; down += tile->height) {
        for (double across = 0; across < width; across += tile->width) {
            draw(to, name, x + across, y + down, tile->width, tile->height, alpha);
        }
    }
    cairo_restore(to);
}

}
