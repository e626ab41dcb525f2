/*
 * Lays out the notice in a scroll view and records its version in the settings.
 */
#include "modules/welfareHall/ui/GameNoticeUI.h"

#include "modules/settings/Settings.h"
#include "modules/welfareHall/WelfareHallInfo.h"

void GameNoticeUI::build() {
    text->setVerticalSpace(6);
    text->setAnchorPoint(0, 1);
}

void GameNoticeUI::onShow() {
    const SC_GAME_NOTICE_INFO& notice = welfareInfo().notice;
    text->setString(notice.title + "<br></br>" + notice.content);
    nothing->setVisible(notice.content.empty());
    Size room = view->getContentSize();
    // A short text must still start at the top: with a view 400 high and a text of 250, height is
    // 400 and the text hangs from y = 400.
    float height = std::max(room.height, text->getContentSize().height);
    view->setInnerContentSize({room.width, height});
    view->setInnerPosition({0, room.height - height});
    text->setPosition(0, height);
    if (Settings::getSettings(SETTINGS_GAME_NOTICE_VERSION).whole() < notice.version)
        Settings::setSettings(SETTINGS_GAME_NOTICE_VERSION, notice.version);
}
