#pragma once
// How much room texts take, measured and broken into lines as the client does.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class TrueType;
}

namespace content::layout {

class Lettering {  // not thread-safe
public:
    explicit Lettering(const std::string& fontFile);
    ~Lettering();

    double width(const std::string& text, double size) const;  // the width of the widest line
    std::vector<std::string> wrap(const std::string& text, double size, double width) const;
    double lineHeight(double size) const;
    // From a line's foot to what the eye takes for the middle of a Chinese character.
    double middle(double size) const;

private:
    std::unique_ptr<engine::TrueType> font;
};

}
