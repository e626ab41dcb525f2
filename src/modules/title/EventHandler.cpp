/*
 * Takes in the server's title messages, stores them and tells the rest of the client by events.
 * Owned titles and powers go to titleInfo(), worn ones to master().state(). Handlers that report
 * news compare the message with the stored data first, since storing overwrites it. The data is
 * requested on entering the game and dropped on the return to the login.
 */
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/game/MapConsts.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/item/Needed.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/title/Title.h"
#include "modules/title/TitleInfo.h"
#include "protocol/PlayerProtocol.h"

void Title::showPicture(Image& image, int titleId) {
    const TitleRow* title = conf::title().find(titleId);
    image.setVisible(title);
    if (!title) return;
    image.setTexture("ui/icon/title/" + title->res + ".png");
    image.setFrameSize();
    image.setScale(titleInfo().getIconScale(titleId));
}

bool Title::mayChangeHere() {
    const SceneRow* map = conf::scene().find(master().attributes().mapId);
    return !map || map->maptype != BattleDefine::MAP_TYPE_CITY_BATTLE;
}

static void storeWorn(const std::vector<int>& worn) {
    master().state().titleList = worn;
    eventBus().dispatch(Event::PlayerTitleUpdate{});
}

static void storeOwned(const std::vector<OwnedTitle>& owned) {
    titleInfo().setHaveInfo(owned);
    eventBus().dispatch(Event::TitleRefresh{});
}

// A title that came while the connection was lost is presented after the reconnect.
static void onSCPlayerTitleData(const SC_PLAYER_TITLE_DATA& titles) {
    // Must come before storeOwned(), after which an owned title is no longer new. If 5 is owned so
    // far and the message has 5 and 8 as worn, 8 is news. The first message after a login brings
    // none, as isNew() is false until the titles have arrived.
    bool isNews = !titles.worn.empty() && titleInfo().isNew(titles.worn.back());
    storeWorn(titles.worn);
    storeOwned(titles.owned);
    if (isNews) eventBus().dispatch(Event::TitleGranted{titles.worn.back()});
}

static void reportExpired(const std::vector<OwnedTitle>& left) {
    constexpr int textRunOut = 50158005;
    for (const TitleRow& title : conf::title().rows()) {
        bool isGone = !contains(left, title.id, &OwnedTitle::titleId);
        // The value 0 stands for a title that wasn't owned as well as for one that never expires,
        // so neither is reported.
        if (isGone && titleInfo().getHaveInfo(title.id).value_or(0) > 0) say(textRunOut, title.name);
    }
}

static void onSCPlayerTitleDataDel(const SC_PLAYER_TITLE_DATA_DEL& left) {
    // Needs the old list, which the next call overwrites.
    reportExpired(left.owned);
    onSCPlayerTitleData({left.worn, left.owned});
}

static void onSCPlayerTitlePowerData(const SC_PLAYER_TITLE_POWER_DATA& powers) {
    titleInfo().setPowerInfo(powers.list);
    eventBus().dispatch(Event::TitlePowerInit{});
}

// Skips new titles, and those that never expire.
static void reportProlonged(const std::vector<OwnedTitle>& owned) {
    constexpr int textLonger = 50158004;
    for (auto [titleId, endTime] : owned) {
        std::int64_t before = titleInfo().getHaveInfo(titleId).value_or(0);
        const TitleRow* title = conf::title().find(titleId);
        // An end time raised by two days gives 2. A change to 0, which means never, isn't later
        // than before and so isn't reported.
        if (title && before > 0 && endTime > before) say(textLonger, title->name, (endTime - before) / secondsOfDay);
    }
}

static void onSCUpdateTitleActivationTime(const SC_UPDATE_TITLE_ACTIVATION_TIME& titles) {
    reportProlonged(titles.owned);
    storeOwned(titles.owned);
}

static void onSCSelectTitleId(const SC_SELECT_TITLE_ID& titles) { storeWorn(titles.worn); }

static void onSCPlayerUpdateAttrTitle(const SC_PLAYER_UPDATE_ATTR_TITLE& titles) {
    auto isNew = [](int titleId) { return !contains(master().state().titleList, titleId); };
    // Compares with the worn titles, not the owned ones, so it must precede storeWorn(). A true
    // result also means that the list isn't empty and back() is valid.
    bool hasNewOne = std::ranges::any_of(titles.worn, isNew);
    storeWorn(titles.worn);
    if (hasNewOne) eventBus().dispatch(Event::TitleGranted{titles.worn.back()});
}

static void onTitleEnterGameRefresh(const Event::EnterGameEnd&) {
    network().sendMsg(CS_PLAYER_TITLE_DATA{});
    network().sendMsg(CS_PLAYER_TITLE_POWER_DATA{});
}

// A fresh object also resets hasArrived_, so the next login's titles aren't presented as new.
static void forgetTitles(const Event::BackLogin&) { titleInfo() = {}; }

static Item::NeededCount neededTitle(const DressTipRow& look) {
    const TitleRow* title = conf::title().find(look.award);
    // The result is empty for an unknown or time-limited title; otherwise it is 0 if the title is
    // owned and 1 if not.
    if (!title || title->activate_time > 0) return {};
    return titleInfo().getHaveInfo(title->id) ? 0 : 1;
}

static const Feature title("title", [](Client& client) {
    client.on(onSCPlayerTitleData);
    client.on(onSCPlayerTitleDataDel);
    client.on(onSCPlayerTitlePowerData);
    client.on(onSCUpdateTitleActivationTime);
    client.on(onSCSelectTitleId);
    client.on(onSCPlayerUpdateAttrTitle);
    client.hear(onTitleEnterGameRefresh);
    client.hear(forgetTitles);
    Item::addNeed(DressTipRow::title, neededTitle);
});
