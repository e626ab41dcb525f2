#pragma once
// Vectors in the texts of figures.

#include "content/shared/Vec3.h"
#include "content/shared/Words.h"

namespace content::figures {

inline float number(Line& line) { return float(line.value()); }

inline Vec3 vec(Line& line) {
    const float x = number(line), y = number(line), z = number(line);
    return {x, y, z};
}

}
