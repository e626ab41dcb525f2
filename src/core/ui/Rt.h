#pragma once
// Builds pieces of rich text. Texts are escaped, so that a player's name can't add markup.
//     text->setString(rt::link(7, id, name) + rt::plain("获得") + rt::price("gold", 120));
//     text->onClick = [](const RichTextElement& tapped) { auto [kind, data] = rt::linkOf(tapped); };

#include "core/utils/ColorText.h"

#include <cstdint>

struct RichTextElement;

namespace rt {

inline constexpr const char* br = "<br/>";
inline constexpr Color linkColor{255, 206, 56};

inline Markup plain(std::string_view text) { return escapeMarkup(text); }
inline Markup color(Color color, std::string_view text) { return getColorTxt(color, text); }
Markup picture(std::string_view frame, double scale = 1);
Markup link(int kind, std::string_view data, std::string_view text, Color color = linkColor);  // underlined
Markup price(std::string_view currency, std::int64_t amount);  // with the currency's icon; red if the player has less
Markup need(std::int64_t has, std::int64_t needed);            // 3/5; red if it isn't enough

struct Link {
    int kind = 0;
    std::string data;
};
Link linkOf(const RichTextElement& tapped);

}
