#pragma once
#include "content/icons/Path.h"
#include "content/icons/Relief.h"

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace content::icons {

// Draws one thing, for Shapes*.cpp.
class Painter {
public:
    // `words`: what the icon's description (*.pictures) says beyond shape and colours.
    Painter(int pixels, unsigned seed, std::vector<std::string> words);
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    // Sets the colours: those of the description, or else these. "any" and "metal" leave the choice to the seed.
    void colors(std::string_view main, std::string_view trim = "gold", std::string_view extra = "vermilion");
    void setColors(std::vector<Paint> described) { chosen_ = std::move(described); }
    Paint a, b, c;   // main, trim, extra
    float bulk = 1;  // below 1 for things that are small by nature
    float halo = 0;  // the glow of things that shine by nature; 0: none

    // Choose a variant: by a word of the description, or else by the seed. A table's rows begin with `name`.
    std::string_view choose(std::initializer_list<std::string_view> names) { return names.begin()[chosenFrom(names)]; }
    template <class Table> const auto& choose(const Table& variants) {
        std::vector<std::string_view> names;
        for (const auto& variant : variants) names.push_back(variant.name);
        return variants[chosenFrom(names)];
    }
    bool says(std::string_view word);
    float vary(float from, float to);
    std::string unknownWord() const;
    const std::vector<std::string_view>& variants() const { return offered_; }

    void turn(float degrees);
    void move(float x, float y);
    void scale(float x, float y);
    void flip() { scale(-1, 1); }

    // These draw a part at another place, and then return to the old one.
    struct Place {
        float x = 0, y = 0, turn = 0, scale = 1;
    };
    template <class Draw> void at(const Place& place, Draw draw) {
        push();
        move(place.x, place.y);
        turn(place.turn);
        scale(place.scale, place.scale);
        draw();
        pop();
    }
    // draw() or draw(side): first for the left (-1), where all is mirrored, then for the right (1).
    template <class Draw> void onBothSides(Draw draw) {
        for (float side : {-1.f, 1.f}) {
            push();
            scale(side, 1);
            if constexpr (std::is_invocable_v<Draw, float>) draw(side);
            else draw();
            pop();
        }
    }
    // draw() or draw(i), `count` times in a full circle.
    template <class Draw> void around(int count, Draw draw) {
        for (int i = 0; i < count; ++i)
            at({.turn = 360.f / float(count) * float(i)}, [&] {
                if constexpr (std::is_invocable_v<Draw, int>) draw(i);
                else draw();
            });
    }
    void push();
    void pop();

    void part(const Path& path, const Paint& paint, Relief relief = dome(9));
    // inlay(), line(), shade() and wash() change only painted places.
    void inlay(const Path& path, const Paint& paint, Relief relief = dome(4));
    void line(const Path& path, float width, const Paint& paint, float tone, float alpha = 1);
    void shade(const Path& path, const Paint& paint, float tone, float alpha = 1);          // flat
    void shadeOpen(const Path& path, const Paint& paint, float tone);                       // flat, anywhere
    void wire(const Path& path, float width, const Paint& paint, Relief relief = dome(2));  // a solid cord or rod
    // A glowing line along the path; width 0: a glowing area.
    void light(const Path& path, const Paint& paint, float core = 5, float bloom = 8, float width = 0);
    void bead(float x, float y, float r, const Paint& paint);
    void tassel(float x, float y, float length, const Paint& paint);
    void glow(float x, float y, float r, const Paint& paint, float strength = 0.8f);  // behind everything
    void shine(float x, float y, float rx, float ry, float alpha = 0.8f) {
        wash(x, y, rx, ry, {1, 1, 0.96f}, alpha, 0.3f);
    }
    void wash(float x, float y, float rx, float ry, Shade colour, float alpha, float core = 0);
    void spark(float x, float y, float r);

    Box painted();                               // the painted area's box, in pixels
    float coverage() const { return covered_; }  // the painted area in square units, set by painted()
    cairo_surface_t* finished();                 // the picture, with the glows below the things

private:
    std::size_t chosenFrom(std::span<const std::string_view> names);
    void solid(const Paint& paint, Relief relief, Onto onto);
    void outline();
    Box prepareMask(float margin);
    double lineScale() const;
    Pixels pixelsOf(cairo_surface_t* surface) const;

    int pixels_;
    float unit_;
    Box stained_{0, 0, 0, 0};  // where the mask is not empty
    float covered_ = 0;
    unsigned seed_, state_;
    std::vector<std::string> words_;
    std::vector<bool> used_;
    std::vector<std::string_view> offered_;
    std::vector<Paint> chosen_;
    cairo_surface_t *layer_, *behind_, *mask_;
    cairo_t *pen_, *back_, *stencil_;
    Sculptor sculptor_;
};

}
