/*
 * Checks the state in guildInfo() and master() before a member's action, then sends a message,
 * opens a window or refuses with a text. Steps with lasting results, such as leaving or removing a
 * member, first ask through showTopTips; its validWhileSame function reads live state again, and
 * only its confirm function sends the message. The text functions merely format that state. The
 * master's character takes two steps: show() remembers whose looks are wanted and may request
 * them, and onFigure() accepts only the answer for that player.
 */
#include "modules/guild/GuildActions.h"

#include "config/AwardRow.h"
#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildScreens.h"
#include "modules/item/Item.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/Names.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textDays = 50616, textHours = 50617, textMinutes = 50618;

// ---- welfare

static std::string welfareOf(const GuildLevelRow* level) {
    constexpr int textOfLevel = 100236;
    const AwardRow* welfare = level ? conf::award().find(level->award_id) : nullptr;
    // A null level, as for a guild with no next level, and an award missing from the table both
    // give an empty text. An item missing from its table loses only its own line.
    if (!welfare) return "";
    std::string text = std::to_string(level->level) + lang(textOfLevel) + rt::br;
    for (const Award& thing : welfare->index) {
        const ItemRow* item = conf::item_data().find(thing.itemTId);
        if (item) text += Item::colorName(item->id, item->name) + "×" + std::to_string(thing.cnt) + rt::br;
    }
    return text;
}

void GuildActions::takeWelfare() {
    constexpr int textTitle = 18106, textRule = 18105;
    // Until the welfare is taken, the call just requests it and shows no text. Without a next
    // level, the second part of the help is an empty line.
    if (!guildInfo().getIsGetedWelfare()) return guildInfo().requestWelfare();
    showHelp(lang(textTitle), welfareOf(guildInfo().getCurGuildLvVo()) + rt::br +
                                  welfareOf(guildInfo().getNextGuildLvVo()) + rt::br + lang(textRule));
}

// ---- the guild's functions

void GuildActions::openSkills() {
    // The gate comes first and tells its own reason, so while the function is closed a player
    // without a guild doesn't get the window for joining one either.
    if (!Gate().func(GUILD).entry(ENTRY_GUILD_SKILL).checkOrSay()) return;
    if (GuildInterface::getHasGuild()) uiManager().openUI(Screen::GuildSkillUI);
    else GuildInterface::openGuildNoJoinUI();
}

void GuildActions::goHome() {
    if (MapTypeUtil::isInGuildHome()) GuildInterface::closeGuildUI();
    else GuildInterface::enterGuildHome();
}

void GuildActions::editBulletin() {
    constexpr int textLevelTooLow = 18104;
    if (guildInfo().getLvl() < levelForBulletin) refuse(textLevelTooLow);
    else uiManager().openUI(Screen::GuildBulltinUI);
}

void GuildActions::offerAutoAccept(CheckBox& box) {
    constexpr int textAutoAccept = 25030, paramLevel = 23;
    box.label()->setString(lang(textAutoAccept, conf::systemParam(paramLevel)));
    // The handler keeps a reference to the box and is stored in that same box, so it needs no
    // ownership of its own.
    box.onChange = [&box](bool accepts) {
        constexpr int textMasterOnly = 18109;
        // This runs for every change of the box, also by members who may not decide. The flag is
        // cleared before the event, so that listeners already read the new value.
        guildInfo().isJustFounded = false;
        eventBus().dispatch(Event::GuildFlagValueChange{});
        if (master().attributes().guildPosition == GUILD_POSITION_MAST) return guildInfo().setAutoAccept(accepts);
        refuse(textMasterOnly);
        // The click has already changed the box, so a refused member gets the guild's stored value
        // back. Tell::nobody keeps this correction from counting as another change.
        box.setSelected(guildInfo().getAutoAccept(), CheckBox::Tell::nobody);
    };
}

// ---- impeaching and leaving

static void askToSupport() {
    constexpr int textQuestion = 18090, textTitle = 18113, textInSiege = 6108;
    // The sender can be null; the question then has an empty name in both places.
    const GuildMemberVo* sender = guildInfo().getTanHeSender();
    std::string name = sender ? sender->name : "";
    showTopTips(windowInFront,
                {.text = richLang(textQuestion, name, guildInfo().getRemainderTanheTime(), name), .validWhileSame = [] {
        return guildInfo().getTanheBtnState();
    }, .title = lang(textTitle), .confirm = [] {
        // The siege is tested on confirmation, as one may begin while the question is open.
        if (guildInfo().getIsAttackingCity()) refuse(textInSiege);
        else network().sendMsg(CS_GUILD_IMPEACH_RES{});
    }});
}

void GuildActions::impeach() {
    constexpr int textIsMaster = 100238, textNoReason = 18110, textIsHis = 18111, textHasSupported = 18112;
    using enum GuildInfo::ImpeachState;
    // The master is turned away before the state is read, so the switch serves other members only.
    // Two states lead on, to beginning or to supporting; the other three are refused with their
    // reason.
    if (master().attributes().guildPosition == GUILD_POSITION_MAST) return refuse(textIsMaster);
    switch (guildInfo().getTanheBtnState()) {
    case mayBegin: uiManager().openUI(Screen::GuildImpeachUI); break;
    case nothing: refuse(textNoReason); break;
    case begunByPlayer: refuse(textIsHis); break;
    case hasSupported: refuse(textHasSupported); break;
    case maySupport: askToSupport(); break;
    }
}

static int leavingQuestion() {
    constexpr int textQuestion = 18048, textIsLast = 50132017;
    constexpr int textLosesPrize = 50132018;  // a player who leaves his guild during the guild war loses its prize
    // The number of members needs no test here: leaveGuild() lets a master get this far only when
    // he is alone in the guild.
    if (master().attributes().guildPosition == GUILD_POSITION_MAST) return textIsLast;
    return MapTypeUtil::isInGuildWar() ? textLosesPrize : textQuestion;
}

void GuildActions::leaveGuild() {
    constexpr int textInSiege = 6109, textLeadsOthers = 18114;
    bool leads = master().attributes().guildPosition == GUILD_POSITION_MAST;
    if (guildInfo().getIsAttackingCity()) return refuse(textInSiege);
    if (leads && guildInfo().getMemberNum() > 1) return refuse(textLeadsOthers);
    // leavingQuestion() gives both the text and the value that must stay the same. If a member
    // opens the question outside the guild war (18048) and then enters it, the value becomes
    // 50132018, and the old question no longer tells him what he would lose.
    showTopTips(windowInFront, {.text = lang(leavingQuestion()),
                                .validWhileSame = leavingQuestion,
                                .title = lang(texts::notice),
                                .confirm = [] { network().sendMsg(CS_GUILD_QUIT{}); }});
}

// ---- members

void GuildActions::showMemberMenu(const GuildMemberVo& member, Vec2 at) {
    constexpr int textIsHimself = 18107;
    if (member.id == master().attributes().playerId) return refuse(textIsHimself);
    showPlayerMenyUI({.at = at,
                      .playerId = member.id,
                      .playerName = member.name,
                      .btnList = GuildUtil::getSelfPositionMenu(),
                      .playerLv = member.lv,
                      .guildName = guildInfo().getSelfGuildVo().name,
                      .headIcon = Settings::getSmallAvatarTextureUrl(member.headId, member.sex)});
}

static bool isMember(PlayerId id) { return guildInfo().getMemberVo(id) != nullptr; }

void GuildActions::kick(PlayerId id) {
    constexpr int textMayNot = 18108, textNoneLeft = 49198, textQuestion = 49195;
    const GuildMemberVo* member = guildInfo().getMemberVo(id);
    if (!member) return;
    // A smaller number is a higher position. The member's number must be greater than the player's
    // own, so equals can't remove each other and nobody can remove himself; below deputy master
    // nobody can be removed at all.
    std::int64_t own = master().attributes().guildPosition;
    if (member->position <= own || own > GUILD_POSITION_DEPUTYMAST) return refuse(textMayNot);
    int left = guildInfo().getTodayRemainderDel();
    if (left < 1) return refuse(textNoneLeft, left);
    showTopTips(windowInFront, {.text = richLang(textQuestion, left, member->name), .validWhileSame = [id] {
        // Both values matter: the member may leave meanwhile, and the text names the removals left
        // today. The lambdas keep the id and look the member up again, since the pointer may not
        // outlast a change of the list.
        return std::pair(isMember(id), guildInfo().getTodayRemainderDel());
    }, .title = lang(texts::notice), .confirm = [id] { network().sendMsg(CS_MEMBER_DELETE{{id}}); }});
}

void GuildActions::demise(PlayerId id) {
    constexpr int textQuestion = 50132019;
    const GuildMemberVo* member = guildInfo().getMemberVo(id);
    // An id that is no longer in the guild ends the call silently, as in kick().
    if (!member) return;
    showTopTips(windowInFront, {.text = richLang(textQuestion, member->name), .validWhileSame = [id] {
        return isMember(id);
    }, .title = lang(texts::notice), .confirm = [id] { network().sendMsg(CS_MASTER_DEMISE{id}); }});
}

// ---- texts

std::string GuildActions::fundsText() {
    // Without a next level there is nothing to compare with, so the funds stand alone, without a
    // slash.
    const GuildLevelRow* next = guildInfo().getNextGuildLvVo();
    std::string funds = std::to_string(guildInfo().getSelfGuildVo().donation);
    return next ? funds + "/" + std::to_string(next->donate) : funds;
}

std::string GuildActions::bulletinText() {
    constexpr int textNone = 100229;
    const std::string& text = guildInfo().getBulltinStr();
    return isBlank(text) ? lang(textNone) : text;
}

std::string GuildActions::onlineText(const GuildMemberVo& member) {
    constexpr int textOnline = 12835, textAway = 100237;
    if (member.isOnline > 0) return lang(textOnline);
    // A last online time slightly ahead of the server's clock would give a negative duration; it
    // counts as 0 minutes.
    std::int64_t seconds = std::max<std::int64_t>(gameClock().getServerTime().seconds - member.lastOnlineTime, 0);
    std::int64_t away = (seconds + 59) / 60;  // rounded up to whole minutes, so that 59.5 are an hour
    // 90000 seconds are 1500 minutes: d = 1, h = 25 % 24 = 1, m = 0. From one day on the minutes
    // are dropped, so the text has one day and one hour. Below a day they are always added, even
    // 0, so the text is never empty.
    std::int64_t d = away / 1440, h = away / 60 % 24, m = away % 60;
    std::string text;
    if (d > 0) text += std::to_string(d) + lang(textDays);
    if (h > 0) text += std::to_string(h) + lang(textHours);
    if (d == 0) text += std::to_string(m) + lang(textMinutes);
    return lang(textAway, text);
}

// ---- the master's character

static constexpr float figureScale = 0.66f;

void GuildMasterFigure::wear(std::int64_t dress, std::int64_t arms, std::int64_t wing) {
    figure_->updateFigure(dress, arms, wing);
    // show() has hidden the figure, so it becomes visible only once it wears the right looks, and
    // fades in from zero opacity.
    figure_->setVisible(true);
    figure_->setOpacity(0);
    figure_->runAction(engine::fadeIn(1.2f));
}

void GuildMasterFigure::onFigure(const Event::OtherFigure& event) {
    // Answers for other players, or for a master who has been replaced since the request, are
    // ignored. Before the first show() there is no figure to dress.
    if (figure_ && event.data.playerId == shown_) wear(event.data.dressId, event.data.arms, event.data.wing);
}

void GuildMasterFigure::showAnew(Control& place) {
    // Forgetting the shown player makes show() pass its comparison, which is needed when the same
    // master has changed his looks.
    shown_.reset();
    show(place);
}

void GuildMasterFigure::show(Control& place) {
    const PlayerData& player = master().attributes();
    bool isHim = player.guildPosition == GUILD_POSITION_MAST;
    PlayerId leader = isHim ? player.playerId : guildInfo().getSelfGuildVo().mastId;
    // The figure is created once and stays in the place of the first call; later calls only dress
    // it anew.
    if (!figure_) {
        figure_ = place.add(createFigurePortrait());
        figure_->setScale(figureScale);
        figure_->setAnchorPoint({0.5f, 0});
        figure_->setPosition(place.bottomInner());
    }
    // An empty shown_ differs even from PlayerId::None, so the first call always goes on.
    if (shown_ == leader) return;
    // The id is stored before the request, because onFigure() compares the answer with it. The old
    // looks are hidden meanwhile, and stay hidden if there is no leader.
    shown_ = leader;
    figure_->setVisible(false);
    if (isHim) return wear(player.dressId, player.armsFigure, player.wingFigure);
    if (leader != PlayerId::None) network().sendMsg(CS_OTHER_PLAYER_FIGURE{leader});
}
