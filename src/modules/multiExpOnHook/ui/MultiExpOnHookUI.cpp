/*
 * Fills the panel with the experience gained, a place to hunt, the time left and two items that
 * can be used or bought. Each part has its own refresh method. onShow() runs them all once;
 * afterwards bag changes, a new level, the experience packet and a timer each trigger only the
 * part they affect.
 */
#include "modules/multiExpOnHook/ui/MultiExpOnHookUI.h"

#include "config/SceneRow.h"
#include "config/TaskRow.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagWindow.h"
#include "modules/master/Bag.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/multiExpOnHook/MultiExpOnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/shop/Shop.h"
#include "modules/task/TaskInfo.h"

static constexpr int textGained = 6302, textPlace = 6303, textTimeLeft = 6304;

static void useOrBuy(int itemTId) {
    std::int64_t count = Bag::getCntByItemTId(itemTId);
    if (count <= 0) return Shop::quickBuy(itemTId);
    std::vector<std::int64_t> piles = Bag::getItemIdByItemTId(itemTId);
    // The count covers all piles, but the window receives only the first pile's id. The check
    // protects front() against an empty list.
    if (!piles.empty()) uiManager().openUI(Screen::BagUseUI, piles.front(), count);
}

void MultiExpOnHookUI::build() {
    CornerPanel::build();
    gotoBtn->onClick = MultiExpOnHookInterface::gotoMonsterOnHook;
    icon1->onTap = [] { useOrBuy(MultiExpOnHookDefine::EXP_ITEMID[0]); };
    icon2->onTap = [] { useOrBuy(MultiExpOnHookDefine::EXP_ITEMID[1]); };
}

void MultiExpOnHookUI::onShow() {
    listen<Event::BagRefresh>(&MultiExpOnHookUI::refreshExpItemInfo);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        // The place is chosen by level, so other changes to the player needn't pick a new one.
        if (update.changed(&PlayerData::level)) refrehOnHookPosInfo();
    });
    refrehOnHookPosInfo();
    refreshExpItemInfo();
    refreshExpValue();
    // Called directly as well, since the timer alone would leave the label unset until its first
    // tick.
    refreshTime();
    every(1, [this] { refreshTime(); });
}

void MultiExpOnHookUI::refreshExpValue() { expTxt->setString(lang(textGained, kept<MultiExpOnHookInfo>().expValue)); }

void MultiExpOnHookUI::refreshTime() {
    std::optional<ServerTime> end = playHallInfo().getTime(ACTIVITY_ID::MULTIPLE_EXP_ONHOOK);
    // Without a known end the label keeps its last text.
    if (!end) return;
    std::int64_t left = *end - gameClock().getServerTime();
    timeTxt->setString(left > 0 ? lang(textTimeLeft, Time::getHMSByTime(double(left))) : lang(texts::activityOver));
}

// Names a random map for the player's level. The button chooses again, so it may lead to another map.
void MultiExpOnHookUI::refrehOnHookPosInfo() {
    const MonsterGuajiRow* place = taskInfo().getMonsterOnHookConfig();
    const SceneRow* map = place ? conf::scene().find(place->mapid) : nullptr;
    // If no place or map is found, the previous name stays.
    if (map) posNameTxt->setString(lang(textPlace, map->name));
}

void MultiExpOnHookUI::refreshExpItemInfo() {
    ItemGrid* cells[] = {icon1.get(), icon2.get()};
    // Cells and EXP_ITEMID are paired by index, in the same order as the taps set in build(). Keep
    // all three in step.
    for (std::size_t i = 0; i < std::size(cells); ++i) {
        std::int64_t count = Bag::getCntByItemTId(MultiExpOnHookDefine::EXP_ITEMID[i]);
        cells[i]->setIcon(MultiExpOnHookDefine::EXP_ITEMID[i]);
        cells[i]->setCnt(count > 0 ? std::to_string(count) : std::string());
    }
}
