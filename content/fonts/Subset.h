#pragma once

#include <set>
#include <string>

namespace content {

struct FontNotice {
    std::string family, copyright, licence, licenceUrl;
};

// A TrueType font that holds only what these characters need, under a name of its own: many free fonts reserve theirs.
// Characters that the font lacks are left out.
std::string subsetOfFont(const std::string& font, const std::set<char32_t>& characters, const FontNotice& notice);

}
