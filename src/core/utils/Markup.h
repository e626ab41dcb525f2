#pragma once
// The markup of coloured texts: plain text and elements beside each other, none within another.
//     恭喜<font color='#ffab3d' touch='1' id='7'>李白</font>获得<sf src='qk.img.money01'/><br/>
// What players type gets in through core/utils/ColorText.h only.

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct RichTextElement {
    std::string type;  // "font" for plain text as well
    std::string txt;
    std::map<std::string, std::string, std::less<>> attributes;

    const std::string* attribute(std::string_view name) const {
        auto found = attributes.find(name);
        return found == attributes.end() ? nullptr : &found->second;
    }
    float number(std::string_view name, float otherwise) const;
};

// Nothing where the text isn't well formed.
std::optional<std::vector<RichTextElement>> parseMarkup(std::string_view text);
