/*
 * Draws the siege's main window from the state in attackCityInfo(). onShow() asks the server for
 * news, draws what is already known and redraws on each AttackCityInfoUpdate. A timer, once a
 * second, covers what changes by time alone: the holders' remaining time, the countdown, and the
 * moment the battle begins or ends. The buttons open other windows or send requests, and the
 * taking of the daily award comes back as an event.
 */
#include "modules/attackCity/ui/AttackCityUI.h"

#include "config/ActivityRow.h"
#include "config/TitleRow.h"
#include "core/frames/Painting.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/SiegeScreens.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/public/PublicDefine.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigurePortrait.h"

using namespace AttackCityDefine;

static constexpr int textHeldBy = 6130, textHelper = 6131, textNobodyAttacks = 6132, textStartsAt = 6134;
static constexpr int textAttacker = 6135, textAttackHelpers = 6136, textPlayerName = 6137, textMastersApply = 6138;
static constexpr int textLeft = 6172, textTimeLeft = 100077;
static constexpr int textDays = 70216, textHours = 70215, textMinutes = 70214;
static constexpr int awardLight = 34033;
static constexpr Color gainColor{0x63, 0xd4, 0x71};
static constexpr float figureLift = 62, lordScale = 0.7f, officerScale = 0.55f, stampScale = 5, stampSeconds = 0.3f;

void AttackCityUI::build() {
    Painting::createIn(*panBg)->showPicture("map/9101/siege.jpg");
    // while the picture is pressed, the castellan's wings don't hide the guild's name
    bg->on<Event::TouchEvent>([this](const Event::TouchEvent& event) {
        bool isPressed = event.touch.etype == TouchPhase::began || event.touch.etype == TouchPhase::moved;
        // Any other phase, such as the end of the touch, puts the panel back to its usual depth.
        panDefendGuildName->setZOrder(isPressed ? 200 : 0);
    });
    help->onClick = [] { uiManager().openUI(Screen::AttackCityDescUI); };
    defendLeague->onClick = [] { uiManager().openUI(Screen::AttackCityLeagueUI, INVITE_DEFEND); };
    attackLeague->onClick = [] { uiManager().openUI(Screen::AttackCityLeagueUI, INVITE_ATTACK); };
    appointGeneral->onClick = [] { uiManager().openUI(Screen::AttackCityAppointUI, GENERAL); };
    appointAdviser->onClick = [] { uiManager().openUI(Screen::AttackCityAppointUI, ARMYADVISER); };
    attackCity->onClick = [] { AttackCity::reqAttackCityEnter(); };
    applyAtt->onClick = [] { uiManager().openUI(Screen::AttackCityApplyUI); };
    getDailyAward->onClick = [] { network().sendMsg(CS_ATTACK_CITY_GET_DAILY_AWARD{}); };
    addBtnEffect(*attackCity, effects::goLight);
    listen(&AttackCityUI::onAwardTaken);
}

// The battle can be entered only if the activity is unlocked, a guild attacks, the attack time is
// running and the player's guild has a side. whyNotUnlocked() gives a reason, so an empty result
// means unlocked.
static bool mayEnter() {
    const AttackCityInfo& info = attackCityInfo();
    bool isOpen = !PlayHall::whyNotUnlocked(ACTIVITY_ID::ATTACK_CITY);
    return isOpen && info.firstGuild(ATTACK) && info.checkInAttackTime() && info.getMyCamp() != NO_SIDE;
}

void AttackCityUI::onShow() {
    network().sendMsg(CS_ATTACK_CITY_INFO{});
    listen<Event::AttackCityInfoUpdate>([this](auto&) { refresh(); });
    showAwards();
    refresh();
    // The button's visibility serves as the memory of the last mayEnter(), so showAttacker() runs
    // only when the answer flips. showHolder() runs every time, but showPost() leaves a post alone
    // while its player stays the same.
    every(1, [this] {
        if (mayEnter() != attackCity->isVisible()) showAttacker();  // the battle has begun or ended
        showBattleTime();
        showHolder();
    });
}

void AttackCityUI::refresh() {
    showHolder();
    showDailyAward();
    showAttacker();
}

// ---- the holders

// In days, hours or minutes. Days and hours are rounded up.
static std::string roughly(std::int64_t seconds) {
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    // Odd seconds are dropped first so that they can't cause rounding up: 7230 seconds become 7200
    // and read as 2 hours, not 3. Time that has already passed counts as 0.
    std::int64_t whole = std::max<std::int64_t>(0, seconds) / minute * minute;
    if (whole >= day) return lang(textDays, (whole + day - 1) / day);
    // 23 hours and 1 minute are 82860 seconds; adding 3599 and dividing by 3600 gives 24 hours.
    // Days begin only at a full 86400 seconds.
    if (whole >= hour) return lang(textHours, (whole + hour - 1) / hour);
    // The last minute, and a time that has run out, still read as 1 minute.
    return lang(textMinutes, std::max<std::int64_t>(1, whole / minute));
}

void AttackCityUI::showHolder() {
    const AttackCityInfo& info = attackCityInfo();
    std::int64_t left = ServerTime{info.holdTime} - gameClock().getServerTime();
    txtCaptureGuildName->setString(
        info.firstGuild(HOLD) ? lang(textHeldBy, info.firstGuild(HOLD)->name, lang(textTimeLeft, roughly(left)))
                              : lang(textHeldBy, lang(texts::nobody), ""));
    const SiegeGuild* helper = info.firstGuild(ASSIST_HOLD);
    txtAsisitGuildName->setVisible(helper);
    if (helper) txtAsisitGuildName->setString(lang(textHelper, helper->name));

    defendLeague->setVisible(info.checkCanDefendLeague());
    appointGeneral->setVisible(info.checkCanAppoint(GENERAL));
    appointAdviser->setVisible(info.checkCanAppoint(ARMYADVISER));
    showPost(*panCastellan, CASTELLAN);
    showPost(*panGeneral, GENERAL);
    showPost(*panArmyAdviser, ARMYADVISER);
}

void AttackCityUI::showPost(Control& panel, Job job) {
    Post& post = rowOf<Post>(panel);
    const SiegeDefender* holder = attackCityInfo().getDefender(job);
    PlayerId id = holder ? holder->id : PlayerId::None;
    // Avoids rebuilding the figure each second. shownPlayer starts without a value, which differs
    // from PlayerId::None, so a vacant post gets its first drawing too.
    if (post.shownPlayer == id) return;
    post.shownPlayer = id;

    // The figure is created once for each panel and then only dressed anew when the holder
    // changes.
    if (!post.figure) {
        post.figure = createFigurePortrait();
        post.panModel->addChild(post.figure);
    }
    // A vacant post shows the default clothes, and the shader below turns them gray.
    if (holder) post.figure->updateFigure(holder->dressId, holder->weaponId, holder->wingId);
    else post.figure->updateFigure(DEFAULT_DRESS_ID, DEFAULT_WEAPON_ID, DEFAULT_WING_ID);
    float scale = job == CASTELLAN ? lordScale : officerScale;
    post.figure->setScale(scale);
    // Half of the scaled height is added so that the feet stay at figureLift for both scales: a
    // castellan's figure 200 high is placed at 62 + 0.7 * 100 = 132.
    post.figure->setPosition(post.panModel->getContentSize().width / 2,
                             figureLift + scale * post.figure->getContentSize().height / 2);
    post.figure->shader(holder ? "" : Shader::SHADER_TYPE_GRAY);

    // The gains come from the post's title and not from its holder, so a vacant post lists them as
    // well.
    const EquipAttribs& gains = conf::title().at(titleOf(job)).attribute;
    RichText* lines[] = {post.txtGain1.get(), post.txtGain2.get()};
    for (std::size_t i = 0; i < std::size(lines); ++i) {
        // A title with one attribute leaves the second line hidden; attributes after the second
        // aren't shown.
        lines[i]->setVisible(i < gains.size());
        if (i >= gains.size()) continue;
        // If the attribute's type is unknown, the name stays empty and the value is still shown.
        std::optional<AttCnf> attribute = attCnf(gains[i].type);
        lines[i]->setString(rt::plain(attribute ? lang(attribute->langId) : "") + rt::plain(" +") +
                            rt::color(gainColor, std::to_string(gains[i].value)));
    }
    post.txtName->setString(holder ? lang(textPlayerName, Common::stripServerName(holder->name)) : lang(STR_NO_POEPLE));
}

// ---- awards

void AttackCityUI::showAwards() {
    constexpr float scale = 0.77f;
    showIn({day1.get(), day2.get()}, conf::awardsOf(warRow().day_award), scale);
    showIn({att1.get(), att2.get(), att3.get(), att4.get()},
           conf::activity_all().at(ACTIVITY_ID::ATTACK_CITY).award_item, scale);
}

void AttackCityUI::showDailyAward() {
    const AttackCityInfo& info = attackCityInfo();
    bool has = info.checkHaveDailyAward();
    getDailyAward->setVisible(has);
    showBtnEffect(*getDailyAward, awardLight, has);
    // The mark is for members of the holding guild itself; helpers have the camp ASSIST_HOLD and
    // don't see it.
    panGeted->setVisible(info.getMyCamp() == HOLD && info.dailyAwardGeted == 1);
}

void AttackCityUI::onAwardTaken(const Event::AttackCityDailyAwardGeted& news) {
    // The listener is set in build() and not on each showing, so the event can arrive while the
    // window isn't open.
    if (!uiManager().isUIOpened(Screen::AttackCityUI)) return;
    if (!news.boGetAward) return showDailyAward();
    flyToBag({day1.get(), day2.get()});
    showDailyAward();
    using namespace engine;
    // Comes after showDailyAward(), which decides whether the mark is visible at all. The mark
    // starts transparent and at five times its size, and both actions end together after 0.3
    // seconds, like a stamp coming down.
    panGeted->setOpacity(0);
    panGeted->setScale(stampScale);
    panGeted->runAction(fadeIn(stampSeconds));
    panGeted->runAction(scaleTo(stampSeconds, 1));
}

// ---- the attackers

static std::string helpersOfAttacker() {
    // No helper gives "(0/2)", one gives the name followed by "(1/2)", two give both names. A list
    // that is found must hold at least one guild, since its first entry is read without asking.
    auto* found = findIn(attackCityInfo().guildList, ASSIST_ATTACK);
    if (!found) return "(0/2)";
    return (*found)[0].name + "、" + (found->size() > 1 ? (*found)[1].name : "(1/2)");
}

void AttackCityUI::showAttacker() {
    const AttackCityInfo& info = attackCityInfo();
    const SiegeGuild* attacker = info.firstGuild(ATTACK);
    // Exactly one of three parts is shown: the panel to apply when nobody attacks, the button into
    // the battle when the player may enter, and otherwise the attacker's details. mayEnter()
    // itself requires an attacker, so the parts can't overlap.
    attackerInfo->setVisible(attacker && !mayEnter());
    attackCity->setVisible(mayEnter());
    panApplyAtt->setVisible(!attacker);
    if (!attacker) {
        nextAtt->setString(lang(textNobodyAttacks));
        return showApplyButton();
    }
    attGuildName->setString(lang(textAttacker, attacker->name));
    assistGuildName->setString(lang(textAttackHelpers, helpersOfAttacker()));
    // Helpers can be asked only until the battle begins.
    attackLeague->setVisible(!info.checkInAttackTime() && info.checkCanAttackLeague());
    if (info.checkInAttackTime()) showBattleTime();
    else nextAttTime->setString(lang(textStartsAt) + AttackCity::battleTime(info.attTime));
}

void AttackCityUI::showApplyButton() {
    Side side = attackCityInfo().getMyCamp();
    // The first reason that fits is given: the post in the guild comes before the side. A master
    // whose guild neither holds nor helps the holders gets 0 and may apply.
    int reason = master().attributes().guildPosition != GUILD_POSITION_MAST ? textMastersApply
                 : side == HOLD                                             ? STR_HOLD_CANNOT_APPLY
                 : side == ASSIST_HOLD                                      ? STR_ASSIST_HOLD_CANNOT_APPLY
                                                                            : 0;
    if (reason == 0) enable(*applyAtt);
    else disable(*applyAtt, [reason] { refuse(reason); });
}

void AttackCityUI::showBattleTime() {
    const AttackCityInfo& info = attackCityInfo();
    // The timer calls this every second, so it must leave the label alone outside the battle, when
    // it holds the starting time. The countdown is for players whose guild has no side.
    if (!info.checkHaveAttacker() || !info.checkInAttackTime() || info.getMyCamp() != NO_SIDE) return;
    std::int64_t left = info.getEndTime() - gameClock().getServerTime();
    // Minutes and seconds are passed separately: 130 seconds left give 2 and 10.
    nextAttTime->setString(lang(textLeft, left / 60, left % 60));
}
