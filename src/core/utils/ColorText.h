#pragma once
// Rich text from pieces. Markup in the inserted texts, such as a player's name, is escaped:
//     text->setString(richLang(907, getColorTxt(orange, player.name), chat.words));
// lang() is for labels. If the result is shown as rich text, as in messages and dialogs, use richLang().

#include "core/utils/Lang.h"
#include "platform/base/Geometry.h"

struct Markup : std::string {
    Markup() = default;
    explicit Markup(std::string text) : std::string(std::move(text)) {}
};

Markup escapeMarkup(std::string_view text);

Markup getColorTxt(Color color, std::string_view text);  // <font color='#rrggbb'>text</font>
Markup getGreenTxt(std::string_view text);
Markup getBlueTxt(std::string_view text);
Markup getGrayTxt(std::string_view text);
Markup getRedTxt(std::string_view text);

// An underlined text that can be tapped. The listener gets the attributes with the element:
//     {{"clicktype", 2}, {"name", name}}
using LinkAttribute = std::pair<const char*, TextArg>;
Markup getLinkTxt(Color color, std::string_view text, std::initializer_list<LinkAttribute> attributes = {});

inline const Markup& asMarkup(const Markup& markup) { return markup; }
inline Markup asMarkup(const TextArg& plain) { return escapeMarkup(plain.text); }

template <class... Args> Markup richLang(int id, const Args&... args) { return Markup(lang(id, asMarkup(args)...)); }
