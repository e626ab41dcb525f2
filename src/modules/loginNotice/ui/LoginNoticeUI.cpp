/*
 * Fills the notice window: the encoded text is decoded, turned into markup and placed in a scroll
 * area that starts at its top.
 */
#include "modules/loginNotice/ui/LoginNoticeUI.h"

#include "core/utils/Lang.h"
#include "core/utils/Url.h"

static constexpr float lineSpace = 6;

void LoginNoticeUI::build() {
    constexpr int textNotice = 130460;
    tiptitle->setString(lang(textNotice));
    text->setVerticalSpace(lineSpace);
    text->setAnchorPoint(0, 1);
    close->adjustTouchBox(11, 7);
    bindClickEvent(*close, [this](const TouchRecord&) { closeUI(); });
}

static void replaceAll(std::string& text, std::string_view from, std::string_view to) {
    // Continues behind the inserted text, so a replacement is never searched again.
    for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
}

void LoginNoticeUI::updateContent(const std::string& content) {
    std::string markup = Url::urlDecode(content);
    replaceAll(markup, "&gt;", ">");
    replaceAll(markup, "&lt;", "<");
    text->setString(markup);
    Size room = view->getContentSize();
    float height = std::max(room.height, text->getContentSize().height);
    view->setInnerContentSize({room.width, height});
    // With a room of 300 and a text of 500, the inner area moves to -200 and the text's top edge
    // sits at 500, level with the top of the view. A short text keeps the room's height and offset
    // 0.
    view->setInnerPosition({0, room.height - height});
    text->setPosition(0, height);
}
