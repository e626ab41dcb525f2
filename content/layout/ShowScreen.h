#pragma once

#include "content/builder/Builder.h"

namespace content {

// build-content --preview ShopUI shop.png [NODE...]: one screen as the client shows it, and what is wrong with its
// source. Nodes that are named appear although they are hidden at first. Throws if there is no such screen.
void showScreen(const BuildOptions& options, const std::string& name, const std::string& pngFile,
                const std::vector<std::string>& shownNodes);

// Mistakes and advice for all layouts, as "file:line: sentence".
std::vector<std::string> mistakesInAllScreens(const BuildOptions& options);

}
