#pragma once

#include "content/pictures/Book.h"

namespace content {

// The names of pictures, each with all its mentions: "file:line", or "table NAME".
std::map<std::string, std::vector<std::string>> picturesNamedIn(const Project& project, const PictureBook& book);

// The picture names in a text, with their lines. `quoted`: for C++, where only whole strings count; in other files, any
// word does.
std::vector<std::pair<std::string, int>> pictureNames(std::string_view text, bool quoted,
                                                      const std::function<bool(const std::string&)>& isFamily);
}
