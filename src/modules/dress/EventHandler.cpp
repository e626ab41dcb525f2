/*
 * Client side of the costumes: packets from the server update DressInfo, and events then tell the
 * screens and badges. Each new costume list is compared with the stored one before replacing it,
 * which yields the messages about new, prolonged and expired costumes. The collection's attributes
 * are requested separately when its level or the costumes change. Entering the game repeats a
 * pending request to wear a costume and then asks for the list; going back to the login discards
 * everything.
 */
#include "config/DressTipRow.h"
#include "config/FigureRow.h"
#include "config/MarryDefine.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/dress/Dress.h"
#include "modules/dress/DressInfo.h"
#include "modules/dress/ui/DressGetUI.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/title/Title.h"
#include "protocol/LoginProtocol.h"

bool Dress::owns(int dressId) { return dressInfo().getHaveInfo(dressId); }
// The answer turns false as soon as a costume list that contains the item has been stored.
bool Dress::isOffered(int itemTId) { return isGiftFashion(itemTId) && !owns(itemTId); }

Awards Dress::awardsBesideOffers(const std::vector<BagUnit>& gained) {
    Awards awards = toAwards(gained);
    std::erase_if(awards, [](const Award& award) { return isOffered(award.itemTId); });
    return awards;
}

EquipAttribs Dress::getAttributes(int dressId) {
    const FigureRow* dress = conf::figure("dress").find(dressId);
    return dress ? dress->dress_attr.value_or(EquipAttribs()) : EquipAttribs();
}

// ---- a costume is granted

static void onDressActive(int dressId) {
    // A pop-up that is already on top stays as it is, so its content isn't replaced by this
    // costume.
    if (!uiManager().isUIOnTopByName(Screen::DressGetUI.name)) uiManager().openUI(Screen::DressGetUI, {dressId});
}

// A wedding title comes with the wedding costume.
static void onTitleGranted(const Event::TitleGranted& granted) {
    bool isWedding = MarryDefine::isMarryTitle(granted.titleId);
    // For other titles the 0 makes the pop-up show the worn costume and put on nothing when it
    // closes.
    int dressId = isWedding ? MarryDefine::dressOf(master().attributes().sex == SEX_MAN) : 0;
    uiManager().openUI(Screen::DressGetUI, {dressId, granted.titleId});
}

// The player has got a costume again that he already owned: tells him how many days this adds.
static void onPlayerDressGet(const OwnedDress& before, const std::vector<OwnedDress>& list) {
    constexpr int textLonger = 28120, textForGood = 28121;
    auto* now = findIn(list, before.dressId, &OwnedDress::dressId);
    const DressRow* dress = conf::dress_info().find(before.dressId);
    // A costume that was already permanent gains no days, so there is nothing to tell.
    if (before.endTime <= 0 || !now || !dress) return;
    // The server adds days to the later of the old end and now. If 7 days are added to a costume
    // that ended 2 days ago, counting from the old end would report 9.
    std::int64_t from = std::max(before.endTime, gameClock().getServerTime().seconds);  // it may have run out
    if (now->endTime <= 0) say(textForGood, dress->name);
    else say(textLonger, std::round(double(now->endTime - from) / double(secondsOfDay)), dress->name);
}

static void reportExpired(const std::vector<OwnedDress>& left) {
    constexpr int textRunOut = 28122;
    // Compares with the stored list, so this must run before setHaveInfo(). At the first list
    // nothing is stored yet and nothing is reported.
    for (const OwnedDress& before : dressInfo().getHaveList()) {
        bool isGone = !contains(left, before.dressId, &OwnedDress::dressId);
        const DressRow* dress = conf::dress_info().find(before.dressId);
        if (isGone && dress) say(textRunOut, dress->name);
    }
}

// ---- packets

// False: the player wears it already.
static bool changeWorn(int dressId) {
    if (dressId == DressInfo::getId()) return false;
    // The data changes before the event goes out, so that listeners which read the worn costume
    // get the new one.
    updatePlayerData(UPDATE_DRESS, dressId);
    pushDataCache();
    eventBus().dispatch(Event::PlayerDressUpdate{dressId});
    return true;
}

static void requestCollection(int level) { network().sendMsg(CS_DRESS_OVERVIEW_INFO{level}); }

static void onSCDressInfo(const SC_DRESS_INFO& packet) {
    // Must be taken before setHaveInfo(), after which both sizes would be equal.
    bool hasOtherCount = packet.list.size() != dressInfo().getHaveList().size();
    if (packet.newDressId != 0) {
        // The stored list still lacks a costume that is new, which tells a first gain from a
        // prolonged one.
        if (const OwnedDress* before = dressInfo().getHaveInfo(packet.newDressId))
            onPlayerDressGet(*before, packet.list);
        else onDressActive(packet.newDressId);
    }
    reportExpired(packet.list);
    dressInfo().setHaveInfo(packet.list);
    // changeWorn() has to come first, as it also applies the change. owns() already looks in the
    // new list here.
    bool wearsUnowned = changeWorn(packet.dressId) && !Dress::owns(packet.dressId);
    bool asks = wearsUnowned || hasOtherCount;
    if (asks) requestCollection(packet.level);
    eventBus().dispatch(Event::DressRefresh{packet.dressId});
    // setLeve() must stay on the left: it stores the level even if the request has already gone
    // out above. The check of asks only prevents a second request.
    if (dressInfo().setLeve(packet.level) && !asks) requestCollection(packet.level);
}

static void onSCPutDress(const SC_PUT_DRESS& worn) {
    dressInfo().noteWorn();
    changeWorn(worn.dressId);
}

static void onSCDressDetail(const SC_DRESS_DETAIL& detail) {
    dressInfo().setPowerInfo(detail);
    eventBus().dispatch(Event::DressFightRefresh{detail.dressId});
    // The detail may have changed the star level in the owned list, and with it whether another
    // star can be won.
    eventBus().dispatch(Event::RefreshDressRedPoint{});
}

static void onSCDressOverviewInfo(const SC_DRESS_OVERVIEW_INFO& overview) {
    // An answer for a level other than the stored one causes one more request. The next answer
    // with the same level finds it stored, so this doesn't go on.
    if (dressInfo().setLeve(overview.level)) requestCollection(overview.level);
    dressInfo().setOverviewInfo(overview);
    eventBus().dispatch(Event::DressOverviewRefresh{});
}

static void onSCDressOverviewUpgrade(const SC_DRESS_OVERVIEW_UPGRADE& collection) {
    if (dressInfo().setLeve(collection.level)) requestCollection(collection.level);
}

static void onSCDressUpStar(const SC_DRESS_UP_STAR& raised) {
    // The server sends the costume's new detail before this answer, so listeners already find the
    // higher star in DressInfo. A refusal changes nothing and raises no event.
    if (!raised.result) return;
    eventBus().dispatch(Event::DressRefresh{raised.dressId});
    eventBus().dispatch(Event::RefreshDressUpStar{raised.dressId});
}

static void onDressEnterGameRefresh(const Event::EnterGameEnd& entry) {
    if (!entry.isRelogin) dressInfo().noteWorn();  // the pop-up may have closed with the last player's game
    // Goes out before the request for the list, so that the server's answer can already name this
    // costume as the worn one. The check for ownership uses the list from before the connection
    // was lost.
    dressInfo().putOnAgain();
    network().sendMsg(CS_DRESS_INFO{});
    // The answer may have been lost with the connection.
    const std::optional<SC_DRESS_OVERVIEW_INFO>& collection = dressInfo().getOverviewInfo();
    std::optional<int> level = dressInfo().getLevel();
    // A stored level with no attributes, or with those of another level, means that an answer is
    // still due. Since the level itself is unchanged, setLeve() would not trigger a new request.
    if (entry.isRelogin && level && (!collection || collection->level != level)) requestCollection(*level);
}
static void forgetWardrobe(const Event::BackLogin&) { dressInfo() = {}; }

static Item::NeededCount neededCopies(const DressTipRow& look) {
    const DressRow* dress = conf::dress_info().find(look.costumeFor(master().attributes().sex == SEX_MAN));
    if (!dress || !dress->time_limit.empty()) return {};
    const OwnedDress* owned = dressInfo().getHaveInfo(dress->id);
    // Without the costume, one copy more is needed for the costume itself, on top of those for all
    // its stars.
    return conf::copiesForStarsAfter(dress->id, owned ? owned->level : 0) + (owned ? 0 : 1);
}

static const Feature dress("dress", [](Client& client) {
    client.on(onSCDressInfo);
    client.on(onSCPutDress);
    client.on(onSCDressDetail);
    client.on(onSCDressOverviewInfo);
    client.on(onSCDressOverviewUpgrade);
    client.on(onSCDressUpStar);
    client.network.ignore("SC_DRESS_COLOR");
    client.network.ignore("SC_SELECT_DRESS_COLOR");
    client.hear(onDressEnterGameRefresh);
    client.hear(forgetWardrobe);
    client.hear(onTitleGranted);
    for (auto kind : {DressTipRow::costumeBySex, DressTipRow::costumeForAll}) Item::addNeed(kind, neededCopies);
    client.uiManager.add<DressGetUI>(Screen::DressGetUI, {.foreground = Foreground::presentation},
                                     {.activeID = 21010002});
    popUps().add(Screen::DressGetUI, Turn::award, 12);
    // The dot depends on the star levels and on the copies in the bag, so a change of either has
    // it checked again.
    badges().add<Event::RefreshDressRedPoint, Event::DressRefresh, Event::BagRefresh>(
        "dress", [] { return dressInfo().checkDressRedDot(); });
    hud().addStronger(StrongerCheck::dressStar, "dress");
});
