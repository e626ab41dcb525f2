/*
 * Fills the guild window's info and member pages and runs the small windows for editing the
 * bulletin, setting a member's position and starting an impeachment. The pages read guildInfo()
 * and the player's attributes at each refresh, and events trigger these refreshes. Most buttons
 * pass on to GuildActions or open another screen, while the small windows check the input, send
 * one message and close if it was sent. The player's position decides which actions are offered.
 */
#include "modules/guild/ui/GuildInfoUI.h"

#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/Badges.h"
#include "core/ui/EditBox.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "core/ui/Pieces.h"
#include "core/utils/SharedTexts.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/DungeonScreen.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildScreens.h"
#include "modules/guild/ui/GuildLine.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/public/SensitiveFilter.h"
#include "platform/base/Utf8.h"
#include "protocol/PlayerProtocol.h"
#include "protocol/RedPacketProtocol.h"

void GuildInfoUI::build() {
    constexpr int textHelpTitle = 132415, textHelp = 132410, mineWay = 90;
    help->onClick = [this] { showHelp(lang(textHelpTitle), lang(textHelp), help.get()); };
    donate->onClick = [] { GuildInterface::openGuildDonatePanel(); };
    edit->onClick = [] { GuildActions::editBulletin(); };
    welfare->onClick = [] { GuildActions::takeWelfare(); };
    skill->onClick = [] { GuildActions::openSkills(); };
    war->onClick = [] { activities().go(ACTIVITY_ID::GUILD_WAR); };
    station->onClick = [] { GuildActions::goHome(); };
    redpacket->onClick = [] { uiManager().openUI(Screen::GuildRedpacketUI); };
    dungeon->onClick = [] { uiManager().openUI(Screen::GuildDupUI); };
    mining->onClick = [] { gainWays().go(mineWay); };  // opens the mine, or tells the player why not
    badges().bind(*welfare, {"guildWelfare"}, {-10, -10});
    badges().bind(*skill, {"guildAnySkill"}, {-10, -10});
    badges().bind(*dungeon, {"guildDup"}, {-10, -10});
    badges().bind(*mining, {"guildMine"}, {-10, -10});
}

void GuildInfoUI::onShow() {
    network().sendMsg(CS_GUILD_INFO{guildInfo().getSelfGuildVo().id});  // the guild's rank may have changed
    network().sendMsg(CS_REDBAG_GUILD{});
    float wait = 0;
    // The buttons appear one after another: wait grows by 0.1 within the loop, so the first starts
    // to fade in after 0.1 seconds and the sixth after 0.6, each taking 0.25.
    for (Button* function : {welfare.get(), skill.get(), war.get(), station.get(), dungeon.get(), mining.get()}) {
        function->setOpacity(0);
        function->runAction(engine::sequence(engine::delay(wait += 0.1f), engine::fadeIn(0.25f)));
    }
    // Draws what is already known without waiting for an answer to the requests above.
    refresh();
    leader_.showAnew(*figure);
    listen<Event::OtherFigure>([this](const Event::OtherFigure& event) { leader_.onFigure(event); });
    listen<Event::SelfGuildInfoChange, Event::GuildPositionChange, Event::GuildMemberAdd, Event::GuildMasterChange,
           Event::GuildBulltinChange, Event::GuildReputationChange, Event::GuildMemberDelete,
           Event::GuildFlagValueChange, Event::ClosedEntryUpdate>(&GuildInfoUI::refresh);
    listen<Event::UIGuideMsg>([this](auto&) { showGuide(); });
    showGuide();
}

void GuildInfoUI::onHide() { GuideInterface::clearHighLightBg(); }  // the guide may still highlight a part of the page

void GuildInfoUI::refresh() {
    const GuildVo& guild = guildInfo().getSelfGuildVo();
    showShortened(*mastName, guild.mastName);
    name->setString(guild.name);
    rank->setString(guild.rank);
    lv->setString(guildInfo().getLvl());
    num->setString(std::to_string(guildInfo().getMemberNum()) + "/" + std::to_string(guild.maxNum));
    fund->setString(GuildActions::fundsText());
    fame->setString(guildInfo().getReputationVal());
    bulletin->setString(GuildActions::bulletinText());
    edit->setVisible(master().attributes().guildPosition == GUILD_POSITION_MAST);
    taken->setVisible(guildInfo().getIsGetedWelfare());
    // A closed skill entry leaves the button visible but disabled, and a tap then says that the
    // function isn't open yet.
    if (master().isClosedEntry(ENTRY_GUILD_SKILL)) disable(*skill, [] { refuse(texts::functionNotOpenYet); });
    else enable(*skill);
    leader_.show(*figure);
}

// The guide starts on the first visit, whatever the current main quest is, and again if it ended before its last step.
void GuildInfoUI::showGuide() {
    using namespace GUIDE_ID;
    auto isAt = [](int step) { return guideInfo().getCurGuideStep() == GuidePosition{GUILD_INFO_GUIDE, step}; };
    // Steps 2 and 3 are tested before the log. The log is still 0 during step 2, so testing it
    // first would send the player back to step 1.
    if (isAt(2)) {
        GuideInterface::doGuide(skill.get(), GUILD_INFO_GUIDE, 2);
    } else if (isAt(3)) {
        // Set on reaching step 3, not earlier, so a guide broken off at step 2 starts again on a
        // later visit.
        GuideInterface::setGuideLog(GUIDE_GUILD_INFO, 1);
        GuideInterface::doGuide(station.get(), GUILD_INFO_GUIDE, 3);
    } else if (isAt(1) || GuideInterface::getGuideLog(GUIDE_GUILD_INFO) == 0) {
        GuideInterface::doGuide(info.get(), GUILD_INFO_GUIDE, 1);
    }
}

void GuildBulltinUI::build() {
    constexpr int textBadWord = 18062;
    edit_ =
        commonUI().createEditBox(*paper, GuildDefine::MAX_LETTERS_OF_BULLETIN, [this] { showCount(); }, words.get());
    // The text is checked for sensitive words before it is sent. The window closes only if the
    // message went out, so otherwise the player keeps what he wrote.
    save->onClick = [this] {
        if (sensitiveFilter().hasSensitiveWord(edit_->getText())) return refuse(textBadWord);
        if (network().sendMsg(CS_GUILD_BULLETIN{edit_->getText()})) closeUI();
    };
}

void GuildBulltinUI::onShow() {
    // Also runs when the bulletin changes while the window is open, and then replaces the text in
    // the box. The listener takes its own copy of this lambda, since the local one is gone after
    // onShow().
    auto load = [this] {
        edit_->setText(guildInfo().getBulltinStr());
        showCount();
    };
    load();
    listen<Event::GuildBulltinChange>([load](auto&) { load(); });
}

void GuildBulltinUI::showCount() {
    constexpr int textLeft = 100232;
    // Counts letters and not bytes, so a character of three bytes takes one place. The conversion
    // to int keeps the subtraction signed. With a limit of 100 and 30 letters typed, 70 are left.
    count->setString(lang(textLeft, GuildDefine::MAX_LETTERS_OF_BULLETIN - int(utf8::count(edit_->getText()))));
}

namespace {

struct MemberLine : GuildMemberLine {
    Child<DisplayObject> stripe{this, "stripe"};
    Child<Image> badge{this, "badge"};
    Child<Button> action{this, "action"};

    void show(const GuildMemberVo& member, int number) {
        bool isOwn = member.id == master().attributes().playerId;
        // The picture may be null for a position; the badge is then hidden, and no sprite name is
        // set.
        const char* picture = GuildDefine::getPositionImage(member.position);
        stripe->setVisible(number % 2 != 0);
        badge->setVisible(picture);
        if (picture) badge->setSpriteFrameByName(picture);
        // The player's own line has no action button and is coloured instead.
        action->setVisible(!isOwn);
        GuildMemberLine::show(member, isOwn ? Color{236, 157, 4} : Color::WHITE);
    }
};

}

void GuildMemberUI::build() {
    GuildActions::offerAutoAccept(*autoAccept);
    // Works as a switch: a tap opens a closed menu and closes an open one. The layer is shown
    // together with the menu and closes it when tapped.
    manage->onClick = [this] { showMenu(!menu->isVisible()); };
    bindClickEvent(*layer, [this](auto&) { showMenu(false); });
    applyList->onClick = [this] {
        showMenu(false);  // the menu would cover the new members
        uiManager().openUI(Screen::GuildApplyListUI);
    };
    for (Button* button : {impeach.get(), supportImpeachment.get()}) button->onClick = [] { GuildActions::impeach(); };
    quit->onClick = [] { GuildActions::leaveGuild(); };
    badges().bind(*applyList, {"guildApply"});
    badges().bind(*supportImpeachment, {"guildImpeach"});
    badges().bind(*manage, {"guildApply", "guildImpeach"});
    // The offset depends on the width of the box, to bring the mark from its edge to the tick: a
    // width of 200 gives -168.
    Vec2 overTheTick{32 - autoAccept->getContentSize().width, -8};
    badges().bind(*autoAccept, {"guildFounded"}, overTheTick);
}

void GuildMemberUI::onShow() {
    network().sendMsg(CS_GUILD_IMPEACH_INFO{});
    showMenu(false);
    refreshList(true);
    refreshMenu();
    listen<Event::GuildMemberUpdate>([this](const Event::GuildMemberUpdate& change) {
        // Only an update that names no single member redraws the list; updates for one particular
        // member are ignored here.
        if (change.id == PlayerId::None) refreshList(false);
    });
    listen<Event::GuildMemberDelete>([this](auto&) { refreshList(false); });
    listen<Event::GuildAutoacceptChange, Event::GuildTanHeInfoUpdate, Event::GuildDemiseSuccess,
           Event::GuildPositionChange>(&GuildMemberUI::refreshMenu);
}

void GuildMemberUI::refreshList(bool jumpToTop) {
    auto show = [this](MemberLine& line, const GuildMemberVo& member, int number) {
        line.show(member, number);
        line.chosen->setVisible(member.id == chosen_);
        // The member is copied, because the list may change before the tap. The choice is stored
        // before the redraw, so that the mark is already on the right line when the menu opens.
        auto open = [this, member](Vec2 at) {
            chosen_ = member.id;
            refreshList(false);
            GuildActions::showMemberMenu(member, at);
        };
        line.action->onClick = [open, button = line.action.get()] {
            // The button's position is worked out at the tap and not when the line is filled,
            // since scrolling moves the line in between.
            open(button->convertToWorldSpace(button->centerInner()));
        };
        onTapAt(*line.line, open);
    };
    fill(*list, guildInfo().getMemberList(), show, {.jumpToTop = jumpToTop});
}

void GuildMemberUI::refreshMenu() {
    constexpr float heightOfApplyList = 66;
    std::int64_t position = master().attributes().guildPosition;
    bool maySupport = guildInfo().getTanheBtnState() == GuildInfo::ImpeachState::maySupport;
    // Tell::nobody matters here: the box only follows the known setting, and reporting this as a
    // change would look like the player's own tap.
    autoAccept->setSelected(guildInfo().getAutoAccept(), CheckBox::Tell::nobody);
    // Positions are ordered by number with the master lowest, so this range runs from the master
    // down to the elders.
    bool isOfficer = position >= GUILD_POSITION_MAST && position <= GUILD_POSITION_ELDERS;
    applyList->setVisible(isOfficer);
    // Starts from the skin's own size, if there is one, so that repeated refreshes don't take the
    // 66 off again and again: a skin 300 high gives 234 each time for a member who isn't an
    // officer.
    Size size = menu->getSkin() ? Size{menu->getSkin()->width, menu->getSkin()->height} : menu->getContentSize();
    if (!isOfficer) size.height -= heightOfApplyList;
    menu->setContentSize(size);
    fitBackground(*ground, size);
    impeach->setVisible(!maySupport);
    // a master can't impeach himself
    if (position == GUILD_POSITION_MAST) disable(*impeach, [] { GuildActions::impeach(); });
    else enable(*impeach);
    supportImpeachment->setVisible(maySupport);
}

void GuildMemberUI::showMenu(bool open) {
    menu->setVisible(open);
    layer->setVisible(open);
}

// Tells whether there was anything to close, which the guild window's back key uses to decide
// whether it should close itself.
bool GuildMemberUI::closeMenu() {
    bool wasOpen = menu->isVisible();
    showMenu(false);
    return wasOpen;
}

// The map is sorted by position number, so loops over it meet higher positions before lower ones.
// refresh() relies on this when it picks a default.
std::map<int, Button*> GuildPositionSetUI::cards() const {
    return {{GUILD_POSITION_DEPUTYMAST, position2.get()},
            {GUILD_POSITION_ELDERS, position3.get()},
            {GUILD_POSITION_ELITE, position4.get()},
            {GUILD_POSITION_NORMAL, position5.get()}};
}

void GuildPositionSetUI::build() {
    for (auto [position, card] : cards()) card->onClick = [this, position] { choose(position); };
    change->onClick = [this] {
        // Position 0 means that no position can be given at the moment; the window then closes
        // without sending anything.
        if (position_ == 0) return closeUI();
        if (network().sendMsg(CS_GUILD_MANAGER{member_, GuildPosition(position_)})) closeUI();
    };
}

// The normal position has no limit and is therefore never full.
static bool isFull(int position) {
    return position != GUILD_POSITION_NORMAL &&
           guildInfo().getPositionNum(position) >= GuildDefine::getPositionMaxNum(position);
}

// A greater number means a lower position, so an officer can only give positions below his own.
static bool mayGive(int position) { return !isFull(position) && position > master().attributes().guildPosition; }

void GuildPositionSetUI::onShow(PlayerId member) {
    member_ = member;
    position_ = 0;
    const GuildMemberVo* who = guildInfo().getMemberVo(member);
    // The check looks the member up by id each time and doesn't use the pointer above, which
    // serves only for the name here.
    closeOnceChanged(*this, [member] { return guildInfo().getMemberVo(member) != nullptr; });
    name->setString(who ? who->name : "");
    listen<Event::GuildMemberUpdate, Event::GuildMemberDelete>(&GuildPositionSetUI::refresh);
    refresh();
}

void GuildPositionSetUI::refresh() {
    constexpr int textFull = 100241;
    if (!mayGive(position_)) position_ = 0;  // another officer has just filled that position
    for (auto [position, card] : cards()) {
        // If nothing is chosen, the first position that may be given becomes the choice: with the
        // deputies full, a master gets the elders. This must come before the mark is set below, so
        // that the same pass shows it.
        if (position_ == 0 && mayGive(position)) position_ = position;
        Choice& choice = rowOf<Choice>(*card);
        int taken = guildInfo().getPositionNum(position), max = GuildDefine::getPositionMaxNum(position);
        std::string count =
            std::to_string(taken) + "/" + std::to_string(max) + (isFull(position) ? lang(textFull) : "");
        choice.count->setString(position == GUILD_POSITION_NORMAL ? "" : count);
        choice.count->setFontColor(isFull(position) ? ink::red : ink::jade);
        choice.select->setVisible(position_ == position);
        // A card that can't be given is only dimmed and still takes taps, so that choose() can say
        // why.
        card->setOpacity(mayGive(position) ? 255 : 120);
    }
}

void GuildPositionSetUI::choose(int position) {
    constexpr int textIsFull = 100239, textNotBelow = 100240;
    // mayGive() is false for a full position, too, so fullness is tested first to give the right
    // reason.
    if (isFull(position)) return refuse(textIsFull);
    if (!mayGive(position)) return refuse(textNotBelow);
    position_ = position;
    refresh();
}

void GuildImpeachUI::build() {
    impeach->onClick = [this] {
        const PlayerData& player = master().attributes();
        // Both kinds of gold count together: if the cost were 500, then 300 gold and 250 bindGold
        // would be enough.
        if (player.gold + player.bindGold < GuildDefine::GUILD_IMPEACH_COST) return refuse(texts::tooLittleGold);
        if (network().sendMsg(CS_GUILD_IMPEACH{})) closeUI();
    };
}
