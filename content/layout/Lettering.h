#pragma once
// How much room texts take in the client's font.

#include <cairo.h>

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace content::layout {

// The one font of all texts.
inline constexpr const char* interfaceFont = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Bold.ttf";

class Lettering {
public:
    explicit Lettering(const std::string& fontFile);
    ~Lettering();

    double width(std::string_view text, double size) const;             // of the widest line
    std::vector<std::string> wrap(std::string_view text, double size, double width) const;
    double lineHeight(double size) const { return (ascent + descent) * size; }
    // From the foot of a line to what the eye takes for the middle of a Chinese character.
    double middle(double size) const { return (descent + 0.36) * size; }
    double foot(double size) const { return descent * size; }           // below the letters' own line

    void use(cairo_t* to, double size) const;    // for drawing

private:
    double advance(char32_t letter) const;

    struct Font;
    std::unique_ptr<Font> font;
    double ascent = 0, descent = 0;             // for size 1
    mutable std::map<char32_t, double> advances;
};

}
