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

    double width(const std::string& text, double size) const;  // of the widest line
    std::vector<std::string> wrap(const std::string& text, double size, double width) const;
    double lineHeight(double size) const;
    // Height of a Chinese character's visible middle above the line's lower edge.
    double middle(double size) const;

private:
    std::unique_ptr<engine::TrueType> font_;
};

}
