#pragma once

#include "modules/guide/GuideArrow.h"

// The side on which an arrow with these words hides none of its neighbours: the wanted one, unless another is clearer.
GUIDE_ARROW_DIR clearSide(const Control& view, const std::string& text, GUIDE_ARROW_DIR wanted);
