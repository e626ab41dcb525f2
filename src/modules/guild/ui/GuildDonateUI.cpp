/*
 * Drives three guild windows: giving tokens and gold to the guild, raising guild skills, and
 * sending the guild's red packet. They draw from shared client state such as the player's
 * attributes, the bag and guildInfo(), and redraw when events report a change there. A tap is
 * first checked against that state, so the player can be told a reason at once, and then becomes a
 * network message. Levels, funds and contribution are not changed here after sending; the windows
 * show new values once the shared state has them.
 */
#include "modules/guild/ui/GuildDonateUI.h"

#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "core/ui/Motions.h"
#include "core/ui/RankLine.h"
#include "core/ui/Rt.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/guild/DungeonScreen.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildActions.h"
#include "modules/guild/GuildRedPacket.h"
#include "modules/guild/GuildScreens.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"

// ---- donations

void GuildDonateUI::build() {
    constexpr int textNoMore = 6027, textNoneInBag = 6028, leap = 100;
    tokens_.build(*tokenMinus, *tokenPlus, *tokenMax, *tokenNum);
    gold_.build(*goldMinus, *goldPlus, *goldMax, *goldNum);
    // A picker whose maximum is 0 gets a different text from one that has simply reached its
    // maximum, so the player learns whether he owns nothing or has already chosen everything.
    tokens_.onLimit = [this] { refuse(tokens_.max() == 0 ? textNoneInBag : textNoMore); };
    gold_.onLimit = [this] { refuse(gold_.max() == 0 ? texts::tooLittleGold : textNoMore); };
    // A tap adds 100 and leaves it to set() to cut the sum to the maximum. With 250 owned and 200
    // chosen, set(300) ends at 250; the next tap finds the count at its maximum and calls onLimit
    // instead.
    for (auto [button, count] : {std::pair(tokenMax.get(), &tokens_), std::pair(goldMax.get(), &gold_)}) {
        // The init-capture copies the pointer out of the loop's structured binding. It points to a
        // picker that is a member of the window, so it stays valid after the loop.
        button->onClick = [count = count] {
            if (count->get() == count->max()) count->onLimit();
            else count->set(count->get() + leap);
        };
    }
    donate->onClick = [this] { give(); };
    for (RadioButton* tab : {today.get(), ever.get()}) tab->on<Event::Selected>([this](auto&) { refreshList(); });
}

static std::int64_t tokensInBag() { return Bag::getCntByItemTId(GuildDefine::GUILD_TOKEN_ID); }

void GuildDonateUI::onShow() {
    // The tab has to be selected before refreshList() below, which reads it to decide which list
    // to show.
    today->setSelected(true);
    // The maximum has to be set before the amount. Tokens start with the whole stock chosen,
    // whereas gold keeps the amount its picker already holds, cut to what the player owns.
    tokens_.setMax(tokensInBag());
    tokens_.set(tokens_.max());
    gold_.setMax(master().attributes().gold);
    gold_.set(gold_.get());
    refreshOwn();
    refreshList();
    listen<Event::PlayerDataUpdate, Event::SelfGuildInfoChange, Event::BagRefresh>(&GuildDonateUI::refreshOwn);
    listen<Event::GuildDonateLogChange, Event::GuildMemberUpdate>(&GuildDonateUI::refreshList);
    // The list drawn above shows what is already known. The listeners are in place before this
    // request, so a later GuildDonateLogChange redraws it.
    network().sendMsg(CS_DEVOTE_LOG{});
}

// The chosen amounts stay, unless the player has less now.
void GuildDonateUI::refreshOwn() {
    fund->setString(GuildActions::fundsText());
    own->setString(master().attributes().guildDonate);
    // Setting a picker to its own value applies the new maximum: with 80 chosen and 50 left, the
    // choice becomes 50, and with 200 left it stays 80.
    tokens_.setMax(tokensInBag());
    tokens_.set(tokens_.get());
    gold_.setMax(master().attributes().gold);
    gold_.set(gold_.get());
}

namespace {

struct GiverLine : RankLine {
    Child<Label> name{this, "name"}, given{this, "given"};
};

}

// The tab decides both which list is read and which contribution is shown, so the two must switch
// together. The scroll position is kept because updates may arrive while the player is reading.
void GuildDonateUI::refreshList() {
    bool isToday = today->getSelected();
    fill(*list, isToday ? guildInfo().getTodayDonateMemberList() : guildInfo().getHistroyDonateMemberList(),
         [isToday](GiverLine& line, const GuildMemberVo& member, int number) {
        line.showRank(number);
        showShortened(*line.name, member.name);
        line.given->setString(isToday ? member.todayContribute : member.contribute);
    }, {.jumpToTop = false});
}

// Tokens and gold travel as separate messages, and a kind with amount 0 is left out: 5 tokens and
// no gold send one message.
void GuildDonateUI::give() {
    constexpr int textNothing = 18115;
    std::int64_t tokens = tokens_.get(), gold = gold_.get();
    if (tokens == 0 && gold == 0) return refuse(textNothing);
    if (sayIfOffline()) return;
    setTapTarget(*donate, ++donations_);  // an accidental second tap mustn't say that nothing is chosen
    if (tokens > 0) {
        network().sendMsg(CS_PLAYER_DONATE{CS_PLAYER_DONATE::tokens, tokens});
        // Emptying the picker right after sending keeps a second tap from giving the same amount
        // again. The stock itself shrinks later, through refreshOwn().
        tokens_.set(0);
    }
    // If checkGold() fails, the chosen gold stays in the picker; the tokens have already been sent
    // by then and are not taken back.
    if (gold > 0 && master().checkGold(gold)) {
        network().sendMsg(CS_PLAYER_DONATE{CS_PLAYER_DONATE::gold, gold});
        gold_.set(0);
    }
}

// ---- skills

namespace {

struct SkillLine : Bound {
    Child<Control> line{this, "."};
    Child<DisplayObject> select{this, "select"}, arrow{this, "arrow"};
    Child<Image> icon{this, "icon"};
    Child<Label> name{this, "name"}, lv{this, "lv"};
};

}

// This test and the next decide the arrow in the list, the colours of the requirements, the state
// of the button and the reason for a refusal. Changing a condition here keeps all of these in
// step.
static bool hasGuildLevelFor(const GuildSkillUpRow& next) { return guildInfo().getLvl() >= next.guild_level; }
static bool hasContributionFor(const GuildSkillUpRow& next) {
    return master().attributes().guildDonate >= next.guild_donate;
}

// Number may be 0 for a skill not learnt yet, or a level without a text row. A missing row gives
// an empty description and 0, and at level 0 the power is hidden altogether.
void GuildSkillUI::Level::show(const SkillRow& skill, int number) {
    const SkillLevelText* text = GuildUtil::getGuildSkillCfg(skill.id, number);
    icon->setSpriteFrameByName(getSkillIconRes(skill.id));
    level->setString(skill.name + " " + lang(texts::level, number));
    des->setString(text ? text->des : "");
    fight->setString(text ? text->fight : 0);
    power->setVisible(number > 0);
    fight->setVisible(number > 0);
}

// The links are far enough apart for a finger.
static void tellWaysToContribution() {
    constexpr int textTitle = 86607, textDonate = 86605, textDungeon = 86606;
    showTipsOnlyConfirm(rt::link(GUILD_DONATE_LINK, "", lang(textDonate)) + rt::br + rt::plain("　") + rt::br +
                            rt::link(GUILD_DUNGEON_LINK, "", lang(textDungeon)),
                        lang(textTitle));
}

void GuildSkillUI::build() {
    plus->onClick = [] { tellWaysToContribution(); };
    levelUp->onClick = [this] { levelUpOrSayWhyNot(); };
}

// Checks everything again at the moment of the tap and names the first obstacle: no further level,
// then the guild's level, then the contribution. It serves both the enabled and the disabled
// button.
void GuildSkillUI::levelUpOrSayWhyNot() {
    constexpr int textGuildTooLow = 18102, textTooLittle = 37001, textHighest = 18103;
    const SkillRow* skill = chosen();
    if (!skill) return;
    const GuildSkillUpRow* next = GuildUtil::getGuildSkillUpgrade(skill->id, GuildUtil::learntLevel(*skill) + 1);
    if (!next) refuse(textHighest);
    else if (!hasGuildLevelFor(*next)) refuse(textGuildTooLow);
    else if (!hasContributionFor(*next)) refuse(textTooLittle);
    else network().sendMsg(CS_PLAYER_GUILD_SKILL_UP{skill->id});
}

void GuildSkillUI::onShow() {
    chosen_ = guildInfo().getGuildSkillCanUpgradeIdx();
    refresh();
    // This event covers other player data as well, so the window redraws only when the
    // contribution has changed.
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::guildDonate)) refresh();
    });
    listen<Event::GuildLvlChange, Event::RoleSkillUpdate, Event::RoleSkillInit>(&GuildSkillUI::refresh);
    // The links offered by tellWaysToContribution() come back here as events, told apart by the
    // link constant.
    listen<Event::TipsLinkClick>([this](const Event::TipsLinkClick& link) {
        if (link.clickType == GUILD_DONATE_LINK) GuildInterface::openGuildDonatePanel();
        else if (link.clickType == GUILD_DUNGEON_LINK) uiManager().openUI(Screen::GuildDupUI);
    });
}

// Looks the position up in a freshly fetched list, so no pointer to a row is kept between calls.
// The result is null if the list has no such position, and callers must check for that.
const SkillRow* GuildSkillUI::chosen() const {
    std::vector<const SkillRow*> skills = GuildUtil::getGuildSkillList();
    return chosen_ < std::ssize(skills) ? skills[std::size_t(chosen_)] : nullptr;
}

void GuildSkillUI::refresh() {
    fill(*list, GuildUtil::getGuildSkillList(), [this](SkillLine& line, const SkillRow* skill, int number) {
        constexpr int textOfLevel = 116;
        int level = GuildUtil::learntLevel(*skill);
        const GuildSkillUpRow* next = GuildUtil::getGuildSkillUpgrade(skill->id, level + 1);
        line.icon->setSpriteFrameByName(getSkillIconRes(skill->id));
        line.name->setString(skill->name);
        line.lv->setString(std::to_string(level) + lang(textOfLevel));
        // Lines are numbered from 1 but chosen_ counts from 0, so the line with number 3 is marked
        // when chosen_ is 2.
        line.select->setVisible(number - 1 == chosen_);
        line.arrow->setVisible(next && hasGuildLevelFor(*next) && hasContributionFor(*next));
        showUpAndDownAct(*line.arrow, 5);
        onTap(*line.line, [this, number] {
            chosen_ = number - 1;
            refresh();
        });
    }, {.jumpToTop = false});
    showChosen();
}

void GuildSkillUI::showChosen() {
    const SkillRow* skill = chosen();
    if (!skill) return;
    int level = GuildUtil::learntLevel(*skill);
    const GuildSkillUpRow* after = GuildUtil::getGuildSkillUpgrade(skill->id, level + 1);
    rowOf<Level>(*now).show(*skill, level);
    // Without a further level the current one stands alone and moves to the middle: homes at 100
    // and 300 put it at 200. Using home() instead of the present position keeps repeated refreshes
    // from shifting it.
    now->setPositionX(after ? now->home().x : (now->home().x + next->home().x) / 2);
    next->setVisible(after);
    upgrade->setVisible(after);
    top->setVisible(!after);
    // The effect is removed before the early return and before a new one is created. Otherwise it
    // would remain at the highest level, or pile up with every refresh.
    levelUp->removeChildByName("ready");
    if (!after) return;
    rowOf<Level>(*next).show(*skill, level + 1);
    const SkillLevelText *had = GuildUtil::getGuildSkillCfg(skill->id, level),
                         *gets = GuildUtil::getGuildSkillCfg(skill->id, level + 1);
    // A missing text row counts as 0, so a skill going from unlearnt to a first level worth 120
    // shows "+120".
    gain->setString("+" + std::to_string((gets ? gets->fight : 0) - (had ? had->fight : 0)));
    guildLv->setString(after->guild_level);
    guildLv->setFontColor(hasGuildLevelFor(*after) ? ink::jade : ink::red);
    cost->setString(std::to_string(master().attributes().guildDonate) + "/" + std::to_string(after->guild_donate));
    cost->setFontColor(hasContributionFor(*after) ? ink::gold : ink::red);
    if (hasGuildLevelFor(*after) && hasContributionFor(*after)) {
        enable(*levelUp);
        createEffect(*levelUp, effects::awardLight, "ready", Loop::yes);
    } else {
        // The disabled button gets the same handler, so a tap on it still explains what is
        // lacking.
        disable(*levelUp, [this] { levelUpOrSayWhyNot(); });
    }
}

// ---- the guild's red packet

namespace {

struct PotTask : Bound {
    Child<Label> task{this, "task"}, count{this, "count"}, money{this, "money"};
};

}

static constexpr int textPotHours = 120018;

static bool isRedPacketHour() { return GuildUtil::isRedPacketHour(Time::secondOfDay(gameClock().getServerTime())); }

// The text that says why the player can't send the red packet; 0: he can.
static int whyNoPot(const SC_REDBAG_GUILD& state) {
    constexpr int textNotHis = 120015, textIsSent = 120016, textIsEmpty = 50132027;
    // The first reason that applies wins, so an ordinary member hears about his position even
    // outside the hours. Only the last check looks at the money.
    std::int64_t position = master().attributes().guildPosition;
    if (position != GUILD_POSITION_MAST && position != GUILD_POSITION_DEPUTYMAST) return textNotHis;
    if (state.isSend == 1) return textIsSent;
    if (!isRedPacketHour()) return textPotHours;
    return state.money > 0 ? 0 : textIsEmpty;
}

void GuildRedpacketUI::build() {
    send->onClick = [this] {
        constexpr int textSending = 120022;
        // The window stays open if the message could not be sent, so the player can try again.
        if (!network().sendMsg(CS_REDBAG_SEND{RedPacketType::guildPot, 0, 0})) return;
        say(textSending);
        closeUI();
    };
}

void GuildRedpacketUI::onShow() {
    tip->setString(lang(textPotHours));
    network().sendMsg(CS_REDBAG_GUILD{});
    refresh();
    listen<Event::GuildRedPacketRefresh>(&GuildRedpacketUI::refresh);
    every(30, [] { network().sendMsg(CS_REDBAG_GUILD{}); });  // other members fill the red packet, too
    every(1, [this] { refresh(); });
}

// Also called every second, as the hours of the red packet may begin or end.
void GuildRedpacketUI::refresh() {
    // Until a state is known, the amounts stay blank and the button is hidden, while the default
    // state lets the code below run without further checks.
    const std::optional<SC_REDBAG_GUILD>& known = kept<GuildRedPacket>().state;
    SC_REDBAG_GUILD state = known.value_or(SC_REDBAG_GUILD{});
    pot->setString(known ? std::to_string(state.money) : "");
    int done[] = {state.task1, state.task2, state.task3}, number = 0;
    for (Control* line : {task1.get(), task2.get(), task3.get()}) {
        // The pre-increment makes number both the id of the configuration row, from 1, and the
        // place in done plus one: task2 reads row 2 and done[1]. A line without a row is hidden.
        const GuildPotRow* row = conf::guild_redbag().find(++number);
        line->setVisible(row);
        if (!row) continue;
        PotTask& shown = rowOf<PotTask>(*line);
        shown.task->setString(lang(row->language));
        shown.count->setString(known ? std::to_string(done[number - 1]) + "/" + std::to_string(row->times) : "");
        shown.money->setString(row->money);
    }
    send->setVisible(known.has_value());
    // whyNoPot() returns 0 when sending is allowed, so any other value is the text to show when
    // the disabled button is tapped.
    if (int reason = whyNoPot(state)) disable(*send, [reason] { refuse(reason); });
    else enable(*send);
}

void GuildRedpacketUI::onHide() {
    if (network().isEnterGame) network().sendMsg(CS_REDBAG_GUILD{});
}
