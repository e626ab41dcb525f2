/*
 * Paints pictures from a theme's book when they are first asked for, keeps them, and draws them at
 * any size. Layout asks find for a picture's measures, which leave out the bleed, and draw
 * stretches the picture in nine parts so that its borders keep their thickness. Both go through
 * painted, the one place that fills the shared store, under a lock.
 */
#include "content/layout/BookPictures.h"

#include <array>
#include <cmath>

namespace content::layout {

BookPictures::Painted::Painted(const std::string& name, theme::Sprite painted) : sprite(std::move(painted)) {
    // Reads the member, since the argument has been moved from. An image 120 wide with a bleed of
    // 10 counts as 100 wide.
    const theme::Insets& slice = sprite.slice;
    double bleed = sprite.bleed;
    picture = {name,
               sprite.image.width() - 2 * bleed,
               sprite.image.height() - 2 * bleed,
               bleed,
               {slice.left, slice.top, slice.right, slice.bottom}};
}

const BookPictures::Painted* BookPictures::painted(const std::string& name) const {
    // Held while painting too, so two threads that want the same name do not paint it twice.
    std::lock_guard lock(mutex_);
    auto known = all_.find(name);
    if (known == all_.end()) {
        std::unique_ptr<const Painted> fresh;  // null: no such picture. If its line is wrong, paint() throws each time.
        if (book_->find(name)) fresh = std::make_unique<Painted>(name, book_->paint(name, scale_));
        known = all_.emplace(name, std::move(fresh)).first;
    }
    // Each entry is allocated on its own, so the pointer stays valid when the map grows.
    return known->second.get();
}

const Picture* BookPictures::find(const std::string& name) const {
    const Painted* known = painted(name);
    return known ? &known->picture : nullptr;
}

namespace {

// Where the borders and the middle begin and end along one axis: in the picture (from) and on the canvas (to).
struct Cuts {
    Cuts(double before, double after, double bleed, double own, double box) {
        // Borders of 10, a bleed of 4, an image of 60 and a box of 40 give from 0, 14, 46, 60 and
        // to 0, 14, 34, 48. The 1.0 below prevents a division by zero when there are no borders.
        double first = before > 0 ? before + bleed : 0, last = after > 0 ? after + bleed : 0;
        double whole = box + 2 * bleed;
        double squeeze = std::min(1.0, whole / std::max(1.0, first + last));  // borders shrink if the box is too small
        from = {0, first, own - last, own};
        to = {0, first * squeeze, whole - last * squeeze, whole};
    }
    std::array<double, 4> from, to;
};

}

void BookPictures::draw(cairo_t* c, const std::string& name, double x, double y, double width, double height,
                        double alpha) const {
    const Painted* known = painted(name);
    if (!known) return;
    const theme::Sprite& s = known->sprite;
    Cuts across(s.slice.left, s.slice.right, s.bleed, s.image.width(), width),
        down(s.slice.top, s.slice.bottom, s.bleed, s.image.height(), height);
    for (std::size_t i = 0; i < 3; ++i) {
        for (std::size_t j = 0; j < 3; ++j) {
            double fromW = across.from[i + 1] - across.from[i], fromH = down.from[j + 1] - down.from[j];
            double toW = across.to[i + 1] - across.to[i], toH = down.to[j + 1] - down.to[j];
            // Without borders only the middle part remains. Empty parts must be skipped, as cairo
            // cannot scale by 0.
            if (fromW <= 0 || fromH <= 0 || toW <= 0 || toH <= 0) continue;
            cairo_surface_t* part =
                cairo_surface_create_for_rectangle(s.image.surface(), across.from[i], down.from[j], fromW, fromH);
            // A clip can only shrink, so each part needs its own save and restore.
            cairo_save(c);
            cairo_translate(c, x - s.bleed + across.to[i], y - s.bleed + down.to[j]);
            cairo_set_antialias(c, CAIRO_ANTIALIAS_NONE);  // neighbours share their edge without a seam
            cairo_rectangle(c, 0, 0, toW, toH);
            cairo_clip(c);
            cairo_scale(c, toW / fromW, toH / fromH);
            cairo_set_source_surface(c, part, 0, 0);
            // Repeats the part's edge pixels outwards, so an enlarged part does not fade at its
            // rim.
            cairo_pattern_set_extend(cairo_get_source(c), CAIRO_EXTEND_PAD);
            cairo_pattern_set_filter(cairo_get_source(c), CAIRO_FILTER_GOOD);
            cairo_paint_with_alpha(c, alpha);
            cairo_restore(c);
            cairo_surface_destroy(part);
        }
    }
}

}
