#pragma once
// Draws screens as the client shows them, with a few rows in every list, so that their author sees them at once.

#include "content/layout/Layouts.h"
#include "content/shared/Image.h"

namespace content::layout {

struct PreviewOptions {
    std::vector<std::string> shown;             // hidden nodes that appear, in place of those that cover the same area
    double scale = 1;
};

// The last screen lies on top.
Image preview(const std::vector<const Screen*>& screens, const Tools& tools, const PreviewOptions& options = {});

}
