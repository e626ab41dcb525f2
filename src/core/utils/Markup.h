#pragma once
// The markup of rich texts: plain text and elements. An element inside another is ignored, and so is the text
// after it, up to the end of the outer one.
//     恭喜<font color='#ffab3d' touch='1' id='7'>李白</font>获得<sf src='qk.img.money01'/><br/>
// Texts that players type are escaped by core/utils/ColorText.h.

#include "platform/base/Find.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct RichTextElement {
    std::string type;  // "font" also for plain text
    std::string txt;
    std::map<std::string, std::string, std::less<>> attributes;

    const std::string* attribute(std::string_view name) const { return findIn(attributes, name); }
    float number(std::string_view name, float otherwise) const;
};

// nullopt: the markup is wrong.
std::optional<std::vector<RichTextElement>> parseMarkup(std::string_view text);
