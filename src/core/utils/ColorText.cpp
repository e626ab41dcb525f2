/*
 * Builds rich text in which inserted words can't act as tags. The colour functions all go through
 * getColorTxt, which escapes its text, so markup handed to them would show its tags as words.
 */
#include "core/utils/ColorText.h"

// Escaping twice changes the text: "<" becomes "&lt;" and then "&amp;lt;".
Markup escapeMarkup(std::string_view text) {
    Markup result;
    for (char c : text) {
        switch (c) {
        case '&': result += "&amp;"; break;
        case '<': result += "&lt;"; break;
        case '>': result += "&gt;"; break;
        case '\'': result += "&apos;"; break;
        case '"': result += "&quot;"; break;
        default: result += c;
        }
    }
    return result;
}

Markup getColorTxt(Color color, std::string_view text) {
    return Markup("<font color='" + Color::parseC3bToColorStr(color) + "'>" + escapeMarkup(text) + "</font>");
}

Markup getLinkTxt(Color color, std::string_view text, std::initializer_list<LinkAttribute> attributes) {
    std::string tag = "<font color='" + Color::parseC3bToColorStr(color) + "' u='1' touch='1'";
    // Values stand between single quotes, so an apostrophe must be escaped or it would end the
    // attribute. Names go in unchanged and must be valid attribute names.
    for (auto& [name, value] : attributes) tag += std::string(" ") + name + "='" + escapeMarkup(value.text) + "'";
    return Markup(tag + ">" + escapeMarkup(text) + "</font>");
}

// Blue and red are softer than Color::BLUE and Color::RED. Pure green is softened when drawn (core/ui/Inks.h).
Markup getGreenTxt(std::string_view text) { return getColorTxt({0x00, 0xff, 0x00}, text); }
Markup getBlueTxt(std::string_view text) { return getColorTxt({0x5e, 0xab, 0xb2}, text); }
Markup getGrayTxt(std::string_view text) { return getColorTxt({0x96, 0x96, 0x96}, text); }
Markup getRedTxt(std::string_view text) { return getColorTxt({0xe5, 0x6c, 0x5b}, text); }
