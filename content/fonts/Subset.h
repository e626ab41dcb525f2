#pragma once

#include <set>
#include <string>

namespace content {

// A TrueType font that holds only what these characters need, under a name of its own: many free fonts reserve theirs. The
// original's notices of its authors and its licence stay. Characters that the font lacks are left out.
std::string subsetOfFont(const std::string& font, const std::set<char32_t>& characters, const std::string& family);

}
