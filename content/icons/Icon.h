#pragma once
#include "content/paint/Canvas.h"

#include <string>
#include <string_view>

namespace content::icons {

// Draws what a line such as "sword jade long" describes, `size` pixels wide and high. `name` varies what the line
// leaves open. Throws Error with a sentence for the author of the line.
Canvas drawIcon(std::string_view name, std::string_view line, int size);

void listVocabulary();

}
