#include "core/utils/ColorText.h"

std::string escapeMarkup(std::string_view text) {
    std::string result;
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

std::string getColorTxt(Color color, std::string_view text) {
    return "<font color='" + Color::parseC3bToColorStr(color) + "'>" + escapeMarkup(text) + "</font>";
}

// Softer than the named colours: these stand on light panels.
std::string getGreenTxt(std::string_view text) { return getColorTxt({0x00, 0xff, 0x00}, text); }
std::string getBlueTxt(std::string_view text) { return getColorTxt({0x5e, 0xab, 0xb2}, text); }
std::string getGrayTxt(std::string_view text) { return getColorTxt({0x96, 0x96, 0x96}, text); }
std::string getRedTxt(std::string_view text) { return getColorTxt({0xe5, 0x6c, 0x5b}, text); }
