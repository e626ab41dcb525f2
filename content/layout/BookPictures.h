/*
 * Looks pictures up by name in a shared book and keeps the painted results in a map behind a
 * mutex, which find and draw must share because both are const and may be called from several
 * threads.
 */
#pragma once
// The painted pictures, for layouts. Each is painted at its first use; thread-safe.

#include "content/layout/Pictures.h"
#include "content/pictures/Book.h"

#include <memory>
#include <mutex>

namespace content::layout {

class BookPictures : public Pictures {
public:
    BookPictures(std::shared_ptr<const PictureBook> book, double scale) : book_(std::move(book)), scale_(scale) {}

    const Picture* find(const std::string& name) const override;
    void draw(cairo_t* to, const std::string& name, double x, double y, double width, double height,
              double alpha) const override;

private:
    struct Painted {
        Painted(const std::string& name, theme::Sprite sprite);
        Picture picture;
        theme::Sprite sprite;
    };
    const Painted* painted(const std::string& name) const;

    std::shared_ptr<const PictureBook> book_;
    double scale_;  // pixels per unit
    mutable std::mutex mutex_;
    // The unique_ptr keeps the address of a Painted stable while others are added, so a pointer
    // from painted() stays valid as long as its entry does.
    mutable std::map<std::string, std::unique_ptr<const Painted>> all_;
};

}
