#pragma once
// What an icon shows, as a line of a *.pictures file says it: "sword jade long + gem small on round azure".

#include "content/icons/Shapes.h"

#include <optional>

namespace content::icons {

struct Phrase {
    const Shape* shape = nullptr;
    std::vector<Paint> paints;
    std::vector<std::string> words;  // all others: variants
};

struct Description {
    std::vector<Phrase> phrases = std::vector<Phrase>(1);
    std::optional<Phrase> ground;
};

Description readDescription(std::string_view line);
bool isSkill(const Shape* shape);

}
