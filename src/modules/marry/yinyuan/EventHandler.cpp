/*
 * Takes in the news about the ring, the bond and the couples' dungeon, stores it in YinyuanInfo
 * and passes it on. Handlers store first and then dispatch YinyuanRedRefresh, upon which the badge
 * is checked again and the open panels redraw. An invitation takes another path: it shows or hides
 * an icon on the hud, and a tap on that icon asks the player whether to join.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/Hud.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupEvents.h"
#include "modules/friend/FriendInterface.h"
#include "modules/item/Needed.h"
#include "modules/marry/Marry.h"
#include "modules/marry/yinyuan/YinyuanInterface.h"
#include "modules/marry/yinyuan/YinyuanUI.h"
#include "modules/master/Master.h"

static constexpr int textRingHasRisen = 50141001, textKnotHasRisen = 50141002, textMateInvites = 50141003;

void YinyuanInterface::onOpenPanelHandler() {
    if (Marry::hasMate()) uiManager().openUI(Screen::YinyuanUI);
    else Marry::openMarryMainUI("showUI");
}

std::int64_t YinyuanInterface::intimacyWithMate() {
    // A mate who isn't found among the friends counts as intimacy 0.
    const FriendVo* mate = FriendInterface::getFriendById(master().attributes().mateRoleId);
    return mate ? mate->intimate : 0;
}

bool YinyuanInterface::canUpgradeKnot() {
    std::int64_t needed = yinyuanInfo().knot.neededIntimacy;
    // The server sends 0 as the needed intimacy at the highest level. Without the first test, an
    // intimacy of 0 would satisfy 0 >= 0 and the badge would stay lit.
    return needed > 0 && intimacyWithMate() >= needed;
}

bool YinyuanInterface::checkYinyuanRed() {
    return Marry::hasMate() && (canUpgradeKnot() || yinyuanInfo().dupLeftTimes > 0);
}

// Must come after the change to YinyuanInfo: the event carries no data, so listeners read the new
// state from there.
static void tellOfChange() { eventBus().dispatch(Event::YinyuanRedRefresh{}); }

// ---- the ring and the bond

static void celebrateRise(int text, int level) {
    say(text, level);
    audioEngineManager().playEffect("ui_item_level_up");
}

static void onSCRingInfo(const SC_RING_INFO& packet) {
    yinyuanInfo().parseRingServerData(packet.ring);
    eventBus().dispatch(Event::BuyMarryRingSucc{});
    tellOfChange();
}

static void onSCRingActiveSuc(const SC_RING_ACTIVE_SUC& packet) {
    // A ring that is already stored stays as it is, so this packet can't reset a level that came
    // earlier with SC_RING_INFO.
    yinyuanInfo().parseRingFunctionOpen(packet.itemTId);
    tellOfChange();
}

static void onSCRingLvup(const SC_RING_LVUP& answer) {
    // The answer carries the ring's state after a refusal too, so it is stored in both cases. Only
    // the celebration depends on the result.
    yinyuanInfo().parseRingServerData(answer.ring);
    if (answer.result == Granted::yes) celebrateRise(textRingHasRisen, answer.ring._lv);
    tellOfChange();
}

static void onSCYinyuanInfo(const SC_YINYUAN_INFO& packet) {
    yinyuanInfo().parseKnotServerData(packet.knot);
    tellOfChange();
}

static void onSCYinyuanUpgrade(const SC_YINYUAN_UPGRADE& answer) {
    yinyuanInfo().parseKnotServerData(answer.knot);
    if (answer.result == Granted::yes) celebrateRise(textKnotHasRisen, answer.knot.level);
    tellOfChange();
}

static Item::NeededCount neededRings(int itemTId) {
    if (itemTId != MarryDefine::MARRY_NO_WEDDING_RING_ID) return {};
    // A level above 0 stands for having the ring. The server's neededRings() asks the same two
    // questions, so a change to one side must be made on the other.
    return MarryDefine::ringsLacking(yinyuanInfo().getRingLv() > 0, Marry::hasMate());
}

// ---- the couples' dungeon

static void onDupMarryInfo(const Event::YingYuanDupInfoRefresh& attempts) {
    yinyuanInfo().setMarryDupInfo(attempts.leftTimes, attempts.vipBuyTimes);
    tellOfChange();
}

static void onSCDupMarryInvite(const Event::YingYuanDupInvite& invitation) {
    yinyuanInfo().setInviteDupId(invitation.dupId);
    // An invitation with dungeon 0 takes the icon away again.
    hud().showMessageIcon(MessageIcon::newinvite, invitation.dupId != 0);
}

void YinyuanInterface::showDupMarryInviteView() {
    // The invitation is cleared as it is read, so it can be answered only once: a second call
    // finds 0 and stops. The confirm handler works with the local copy.
    int dupId = std::exchange(yinyuanInfo().inviteDupId, 0);
    hud().showMessageIcon(MessageIcon::newinvite, false);
    if (dupId == 0) return;
    showTips(windowInFront, {.text = richLang(textMateInvites, master().attributes().mateName), .validWhileSame = [] {
        return master().attributes().mateName;
    }, .confirm = [dupId] { Dup::RequsetJoinDup(dupId); }});
}

static const Feature yinyuan("yinyuan", [](Client& client) {
    using namespace YinyuanInterface;
    client.on(onSCRingInfo);
    client.on(onSCRingActiveSuc);
    client.on(onSCRingLvup);
    client.on(onSCYinyuanInfo);
    client.on(onSCYinyuanUpgrade);
    client.hear(onDupMarryInfo);
    client.hear(onSCDupMarryInvite);

    client.uiManager.add<YinyuanUI>(Screen::YinyuanUI, {});
    client.uiManager.add<YinyuanRingUI>(Screen::YinyuanRingUI, {.isUnused = true});

    Item::addNeed(neededRings);
    hud().addButton(FUNCBTNDEFINE::YINYUAN, {.open = onOpenPanelHandler});
    hud().addMessageIcon(MessageIcon::newinvite, showDupMarryInviteView);
    // checkYinyuanRed() depends on the marriage, the friend's intimacy and YinyuanInfo, so a
    // change to each of the three has to trigger it.
    badges().add<Event::YinyuanRedRefresh, Event::MateChange, Event::FriendListInit, Event::FriendDataChange>(
        "marry", checkYinyuanRed);
});
