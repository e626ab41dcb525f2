#pragma once

#include <set>
#include <string>

namespace content {

// A TrueType font with only these characters. It gets another name, because many free fonts forbid changed copies to
// keep theirs. The notices of authors and licence stay. Characters that the font lacks are left out.
std::string subsetOfFont(const std::string& font, const std::set<char32_t>& characters, const std::string& family);

}
