#include "platform/engine/LineBreaks.h"

#include "platform/base/Utf8.h"
#include "platform/engine/Font.h"

#include <algorithm>

namespace engine {

static bool isBlank(char32_t code) { return code == ' ' || code == '\t' || code == 0x3000; }

// Characters that can be separated without a blank.
static bool isWide(char32_t code) {
    return (code >= 0x2e80 && code < 0xa4d0) || (code >= 0xac00 && code < 0xd7b0) ||
           (code >= 0xf900 && code < 0xfb00) || (code >= 0xfe30 && code < 0xfe70) ||
           (code >= 0xff00 && code < 0xffe7) || code >= 0x1f000;
}

static bool isAmong(std::u32string_view marks, char32_t code) { return marks.find(code) != marks.npos; }
bool beginsNoLine(char32_t code) {
    return isAmong(U"!%),.:;?]}·’”…‰℃、。々〉》」』】〕〗！％），．：；？］｝～\u200d\ufe0f", code);
}
static bool endsNoLine(char32_t code) { return isAmong(U"$([{£¥‘“〈《「『【〔〖＄（［｛￥\u200d", code); }

static bool mayBreakBetween(char32_t left, char32_t right) {
    return (isWide(left) || isWide(right)) && !beginsNoLine(right) && !endsNoLine(left);
}

std::size_t lastBreak(std::string_view text, std::size_t max) {
    std::size_t last = 0;
    char32_t before = 0;
    for (std::size_t at = 0; at <= max; at += utf8::first(text.substr(at)).bytes) {
        if (at == text.size()) return at;
        char32_t code = utf8::first(text.substr(at)).code;
        if (at > 0 && (isBlank(before) || isBlank(code) || mayBreakBetween(before, code))) last = at;
        before = code;
    }
    return last;
}

void breakLines(std::vector<TextLine>& lines, std::string_view text, Font& font, float scale, float width) {
    lines.clear();
    const float room = width > 0 ? width / scale * 1.0001f : 1e30f;  // rounding must not break a text that just fits

    struct Place {
        std::uint32_t end = 0, next = 0;  // where this line may end, and the next one would begin
        float width = 0, nextX = 0;
    };
    std::uint32_t begin = 0, inked = 0;  // the line's start, and the end of its last visible character
    float x = 0, inkedX = 0;
    Place last;  // the last place where the line can break, if it is after `begin`
    char32_t before = 0;

    auto endLine = [&](std::uint32_t end, float lineWidth) { lines.push_back({begin, end, lineWidth * scale}); };
    auto endParagraph = [&](std::uint32_t end) { endLine(end, std::min(x, std::max(inkedX, room))); };

    for (std::uint32_t at = 0; at < text.size();) {
        auto [code, bytes] = utf8::first(text.substr(at));
        if (code == '\n') {
            endParagraph(at);
            begin = inked = at += bytes;
            x = inkedX = 0;
            last = {};
            before = 0;
            continue;
        }
        float advance = font.advance(code);
        if (isBlank(code)) {  // may exceed the edge at a line's end
            x += advance;
            at += bytes;
            last = {inked, at, inkedX, x};
            before = code;
            continue;
        }
        if (font.kerned && before) advance += font.kerning(before, code);
        if (at > begin && !isBlank(before) && mayBreakBetween(before, code)) last = {at, at, x, x};
        while (x + advance > room && at > begin) {
            if (last.end <= begin) last = {at, at, x, x};  // one long word
            endLine(last.end, last.width);
            begin = last.next;
            x -= last.nextX;
            last = {};
        }
        x += advance;
        inked = at += bytes;
        inkedX = x;
        before = code;
    }
    endParagraph(std::uint32_t(text.size()));
}

}  // namespace engine
