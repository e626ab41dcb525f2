/*
 * Builds pieces of markup for rich text and reads tapped ones back. What link() writes as the
 * attributes linkIndex and dataId, linkOf() takes from the tapped element, so both names must
 * change together.
 */
#include "core/ui/Rt.h"

#include "core/ui/Inks.h"
#include "core/ui/Purse.h"
#include "core/utils/Lang.h"
#include "core/utils/Markup.h"
#include "platform/base/Errors.h"

Markup rt::picture(std::string_view frame, double scale) {
    return Markup("<sf src='" + escapeMarkup(frame) + "' scale='" + numberText(scale) + "'/>");
}

Markup rt::link(int kind, std::string_view data, std::string_view text, Color color) {
    return getLinkTxt(color, text, {{"linkIndex", kind}, {"dataId", data}});
}

Markup rt::price(std::string_view currency, std::int64_t amount) {
    const CoinKind* kind = Purse::find(currency);
    require(kind, "no currency " + std::string(currency));
    // Having exactly the price is enough: 120 of 120 is gold, 119 of 120 is red.
    Color ink = purse().amount(currency) < amount ? ink::red : ink::gold;
    return Markup(picture(kind->img, 0.8) + color(ink, std::to_string(amount)));
}

Markup rt::need(std::int64_t has, std::int64_t needed) {
    return color(has < needed ? ink::red : ink::jade, std::to_string(has) + "/" + std::to_string(needed));
}

// A missing or non-numeric kind gives 0, and missing data an empty string.
rt::Link rt::linkOf(const RichTextElement& tapped) {
    const std::string *kind = tapped.attribute("linkIndex"), *data = tapped.attribute("dataId");
    return {kind ? std::atoi(kind->c_str()) : 0, data ? *data : ""};
}
