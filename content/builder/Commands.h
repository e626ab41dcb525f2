#pragma once
// What build-content does besides building, for authors of content.

#include "content/builder/Files.h"
#include "content/shared/Image.h"

namespace content {

// A .drawing, or a .figure in an action, as a picture.
Image sketch(const BuildOptions& options, const std::string& source, float scale, const std::string& action);

// Prints how loud the game was in each stretch of a recording. SDL's disk driver writes them: floating-point samples, left
// and right in turn.
void measureRecording(const std::string& file, double secondsPerStretch);

}
