#pragma once
// Draws screens as the client shows them, with a few rows in every list.

#include "content/layout/Layouts.h"
#include "content/shared/Image.h"

namespace content::layout {

// Draws a view of the world, 1280 x 720, and the screens over it, the last one in front. Hidden nodes that are named in
// `shown` appear, in place of those that cover the same area.
Image preview(const std::vector<const Screen*>& screens, const Tools& tools, const Image& world,
              const std::vector<std::string>& shown = {});

}
