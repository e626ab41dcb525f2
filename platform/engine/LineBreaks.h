#pragma once
// Breaks a text into lines: at "\n", and where a line is full, at the last blank or between two characters of which one
// is Chinese. Closing marks stay with what they close, opening ones with what they open. A word that is longer than the
// line is cut.

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

class Font;

struct TextLine {
    std::uint32_t begin = 0, end = 0;  // in bytes, without the blanks where it breaks
    float width = 0;
};

bool beginsNoLine(char32_t);  // a closing mark
// The last place, at most `max` bytes in, where a line may end; 0: none.
std::size_t lastBreak(std::string_view text, std::size_t max);

// `scale`: what the font's measures are multiplied with. `width` 0: lines end at "\n" only. There is at least one line.
void breakLines(std::vector<TextLine>& lines, std::string_view text, Font&, float scale, float width);

}  // namespace engine
