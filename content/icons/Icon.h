#pragma once
#include <cairo.h>
#include <string>
#include <string_view>

namespace content::icons {

// Draws what a line such as "sword jade long" describes; the caller destroys the surface. `name` varies
// what the line leaves open. Throws Error with a sentence for the author of the line.
cairo_surface_t* drawIcon(std::string_view name, std::string_view line, int size);

void listVocabulary();

}
