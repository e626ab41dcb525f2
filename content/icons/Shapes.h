#pragma once
#include "content/icons/Painter.h"
#include <span>

namespace content::icons {

// A word that icon descriptions can use. `draw` paints from about -42 to 42, backgrounds from -48 to 48. What lies
// beyond 55 (skills: 48) is cut off.
struct Shape {
    std::string_view name;
    void (*draw)(Painter&);
};

std::span<const Shape> weapons();
std::span<const Shape> clothes();
std::span<const Shape> nature();
std::span<const Shape> animals();
std::span<const Shape> harness();
std::span<const Shape> goods();
std::span<const Shape> wares();
std::span<const Shape> stones();
std::span<const Shape> tools();
std::span<const Shape> signs();
std::span<const Shape> skills();
std::span<const Shape> faces();
std::span<const Shape> backgrounds();

}
