/*
 * Owns a cairo surface and its context, on which painters draw in units while `scale` sets the
 * pixels per unit. A move hands both handles over, so just one canvas destroys them. image and
 * blur go past the context to the bytes, so they flush cairo first, and blur, which writes, also
 * marks the surface dirty.
 */
#include "content/paint/Canvas.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace content {

Canvas::Canvas(double width, double height, double scale) : width_(width), height_(height), scale_(scale) {
    surface_ =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(width * scale)), int(std::ceil(height * scale)));
    cairo_surface_set_device_scale(surface_, scale, scale);
    context_ = cairo_create(surface_);
}
Canvas::Canvas(Canvas&& o) noexcept
    : width_(o.width_), height_(o.height_), scale_(o.scale_), surface_(std::exchange(o.surface_, nullptr)),
      context_(std::exchange(o.context_, nullptr)) {}
// After the swap, the other canvas holds the old handles and frees them in its destructor.
Canvas& Canvas::operator=(Canvas&& o) noexcept {
    std::swap(width_, o.width_);
    std::swap(height_, o.height_);
    std::swap(scale_, o.scale_);
    std::swap(surface_, o.surface_);
    std::swap(context_, o.context_);
    return *this;
}
Canvas::~Canvas() {
    if (context_) cairo_destroy(context_);
    if (surface_) cairo_surface_destroy(surface_);
}
Image Canvas::image() const {
    cairo_surface_flush(surface_);
    Image image(cairo_image_surface_get_width(surface_), cairo_image_surface_get_height(surface_));
    const std::uint8_t* data = cairo_image_surface_get_data(surface_);
    const std::size_t stride = std::size_t(cairo_image_surface_get_stride(surface_));
    // Row by row, because the stride can be more than width * 4.
    for (int y = 0; y < image.height; ++y)
        std::memcpy(image.row(y), data + std::size_t(y) * stride, std::size_t(image.width) * 4);
    return image;
}

// Three box blurs in each direction look almost like a Gaussian blur, and cost the same at any radius.
void Canvas::blur(double radius, bool edgesGoOn) {
    // Half the radius, in pixels: 6 at scale 1 gives a reach of 3 and a window of 7. A radius
    // under one pixel rounds to 0 and changes nothing.
    const int reach = int(std::lround(radius * scale_ / 2));
    if (reach < 1) return;
    cairo_surface_flush(surface_);
    std::uint8_t* data = cairo_image_surface_get_data(surface_);
    const int w = cairo_image_surface_get_width(surface_), h = cairo_image_surface_get_height(surface_);
    const int stride = cairo_image_surface_get_stride(surface_);
    std::vector<std::uint8_t> line(std::size_t(std::max(w, h)));
    auto pass = [&](std::uint8_t* start, int count, int step) {
        int sum = 0;
        // Copied first, since the loop below overwrites values that the window still needs.
        for (int i = 0; i < count; ++i) line[std::size_t(i)] = start[i * step];
        auto at = [&](int i) {
            if (edgesGoOn) i = std::clamp(i, 0, count - 1);
            return i < 0 || i >= count ? 0 : int(line[std::size_t(i)]);
        };
        for (int i = -reach; i <= reach; ++i) sum += at(i);
        for (int i = 0; i < count; ++i) {
            // Adding reach rounds to the nearest: with a window of 7, a sum of 10 gives 13 / 7 =
            // 1, and 11 gives 14 / 7 = 2.
            start[i * step] = std::uint8_t((sum + reach) / (2 * reach + 1));
            sum += at(i + reach + 1) - at(i - reach);
        }
    };
    for (int round = 0; round < 3; ++round)
        for (int channel = 0; channel < 4; ++channel) {
            for (int y = 0; y < h; ++y) pass(data + y * stride + channel, w, 4);
            for (int x = 0; x < w; ++x) pass(data + x * 4 + channel, h, stride);
        }
    cairo_surface_mark_dirty(surface_);
}

}
