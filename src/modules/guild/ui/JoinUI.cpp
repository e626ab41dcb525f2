/*
 * Lets a player browse guilds, apply to one, found one or answer invitations. GuildBrowser asks
 * for the first page when it's shown, refills its rows from knownGuilds() at each GuildListChange,
 * and asks for more when the player reaches the bottom. Its chosen_ ties the marked row to the
 * bulletin beside the list. GuildNoJoinUI builds on this by overriding the hooks for rows,
 * refreshes and taps, and opens GuildControlUI for a tapped guild. The windows check what the
 * client already knows before they send a request, and they follow later changes through events.
 */
#include "modules/guild/ui/JoinUI.h"

#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/dialogs/Popup.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/game/Chat.h"
#include "core/ui/EditBox.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/Guild.h"
#include "modules/guild/ui/GuildLine.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/public/Public.h"
#include "modules/public/SensitiveFilter.h"
#include "protocol/Names.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textNoGuilds = 15868, textGuild = 100235, textFromLevel = 100233;

WindowData GuildNoJoinWindowUI::getWindowData() {
    return {
        .page = pageKind<GuildNoJoinUI>("guild/GuildNoJoinUISkin"), .name = lang(textGuild), .bg = "qk.img.speacialbg"};
}

void GuildNoJoinWindowUI::addEvents() {
    listen<Event::UIGuideMsg>([this](auto&) {
        // Second link of a chain: GuildNoJoinUI::onShow() checks for 1 and points at the join
        // button with 2; here 2 leads on to the window's close button with 3.
        if (!guideInfo().checkInGuide(GUIDE_ID::GUILD_GUIDE, 2)) return;
        GuideInterface::doGuide(find<Control>("top/btnClose"), GUIDE_ID::GUILD_GUIDE, 3);
    });
}

// If the player closes the window during the guide, his quests go on.
void GuildNoJoinWindowUI::clearChild() {
    if (guideInfo().checkInGuide(GUIDE_ID::GUILD_GUIDE, 1)) GuideInterface::continueRunTask();
}

namespace {

struct BrowsedLine : GuildLine {
    Child<DisplayObject> chosen{this, "chosen"}, stripe{this, "stripe"};

    void showChosen(bool isChosen) {
        constexpr int belowTheMedal = -1;
        chosen->setZOrder(belowTheMedal);
        chosen->setVisible(isChosen);
        if (isChosen) stripe->setVisible(false);
    }
};

struct JoinButtons : Bound {
    Child<DisplayObject> applied{this, "applied"};
    Child<Button> action{this, "action"};
};

}

void GuildBrowser::build() {
    list->on<Event::ScrollEvent>([this](const Event::ScrollEvent& event) {
        // Further pages are requested with the same flag as the first one in onShow(), so that all
        // rows come from the same kind of list.
        if (event.etype == ScrollKind::bottom) guildInfo().requestNextPage(flag_);
    });
}

void GuildBrowser::onShow() {
    // Drops what an earlier showing left behind. Without a chosen guild, the next refreshList()
    // selects the top one, and isFirstPage_ makes that fill start at the top.
    isFirstPage_ = true;
    chosen_ = GuildId::None;
    list->clearAllItems();
    showBulletin();
    listen<Event::GuildListChange>([this](auto&) { refreshList(); });
    listen<Event::GuildOthersBulltin>([this](const Event::GuildOthersBulltin& event) {
        // The player may have selected another guild before the answer came; a late bulletin must
        // not disturb the one on display.
        if (event.id == chosen_) showBulletin();
    });
    network().sendMsg(CS_GUILD_LIST{1, flag_});
}

void GuildBrowser::refreshList() {
    std::vector<RankedGuild> guilds = knownGuilds();
    auto isChosen = [this](const RankedGuild& one) { return one.guild->id == chosen_; };
    // The selection survives a refill as long as its guild is still listed; otherwise the first
    // guild takes over. This must come before the fill, because the rows compare themselves with
    // chosen_ while they are drawn.
    if (!guilds.empty() && std::ranges::none_of(guilds, isChosen)) select(*guilds.front().guild);
    auto show = [this](BrowsedLine& line, const RankedGuild& item, int) {
        line.show(*item.guild, item.rank);
        line.showChosen(item.guild->id == chosen_);
        // The handler shares ownership of the guild, so a tap still has valid data after the guild
        // list has been replaced.
        line.onTapAt([this, guild = item.guild](Vec2 at) { tapped(guild, at); });
        addTo(*line.line, item.guild);
    };
    // Only the first fill after onShow() jumps to the top and lets the rows appear one by one.
    // Later fills, after a tap or a new page, leave the player where he has scrolled to.
    bool isFirst = std::exchange(isFirstPage_, false);
    fill(*list, std::move(guilds), show, {.jumpToTop = isFirst, .step = isFirst ? 0.03f : 0});
}

void GuildBrowser::tapped(const std::shared_ptr<GuildVo>& guild, Vec2) {
    // select() doesn't redraw the rows, so the refresh has to follow it to move the mark.
    select(*guild);
    refreshList();
}

void GuildBrowser::select(const GuildVo& guild) {
    chosen_ = guild.id;
    // The text in the list may be outdated, so the current one is requested while showBulletin()
    // already displays the known one. The answer arrives as GuildOthersBulltin.
    network().sendMsg(CS_GUILD_BULLETIN_OTHER{guild.id});
    showBulletin();
}

void GuildBrowser::showBulletin() {
    std::vector<RankedGuild> guilds = knownGuilds();
    // Points into the local vector, which therefore has to live until both labels are set. If
    // nothing is chosen or the guild is gone, the pointer is null and the labels are cleared.
    auto* chosen = findIf(guilds, [this](const RankedGuild& one) { return one.guild->id == chosen_; });
    guildName->setString(chosen ? chosen->guild->name : "");
    bulletin->setString(chosen ? chosen->guild->bulletin : "");
}

void GuildNoJoinUI::build() {
    GuildBrowser::build();
    create->onClick = [] { uiManager().openUI(Screen::GuildCreateUI); };
    join->onClick = [] {
        if (knownGuilds().empty()) refuse(textNoGuilds);
        else network().sendMsg(CS_QUICK_JOIN{});
    };
}

void GuildNoJoinUI::onShow() {
    // Before the first refresh, a list without rows doesn't yet mean that there are no guilds.
    empty->setVisible(false);
    GuildBrowser::onShow();
    listen(&GuildNoJoinUI::followApplication);
    if (guideInfo().checkInGuide(GUIDE_ID::GUILD_GUIDE, 1)) {
        GuideInterface::doGuide(join.get(), GUIDE_ID::GUILD_GUIDE, 2);
    }
}

void GuildNoJoinUI::refreshList() {
    empty->setVisible(knownGuilds().empty());
    GuildBrowser::refreshList();
}

void GuildNoJoinUI::addTo(Control& line, const std::shared_ptr<GuildVo>& guild) {
    JoinButtons& buttons = rowOf<JoinButtons>(line);
    bool hasApplied = guildInfo().hasAppliedTo(guild->id);
    buttons.applied->setVisible(hasApplied);
    buttons.action->setVisible(!hasApplied);
    // The raw pointer is fine because the button itself holds the handler. A tap on the button
    // passes its centre as the place for the menu, while a tap on the row passes the point
    // touched.
    buttons.action->onClick = [this, guild, button = buttons.action.get()] {
        tapped(guild, button->convertToWorldSpace(button->centerInner()));
    };
}

void GuildNoJoinUI::tapped(const std::shared_ptr<GuildVo>& guild, Vec2 at) {
    GuildBrowser::tapped(guild, at);
    // Opened after the base class has selected the guild, so the bulletin behind the menu belongs
    // to the same guild.
    uiManager().openUI(Screen::GuildControlUI, {guild->id, at});
}

// Scrolls to the guild that the player has applied to. Its neighbours may be on a page that hasn't arrived yet.
void GuildNoJoinUI::followApplication(const Event::GuildSelfApplyChange& change) {
    constexpr int rows = GuildDefine::GUILD_LIST_PAGENUM, rowsBelow = 4;
    constexpr double untilPagesCome = 0.1;
    // Without a particular guild there's nothing to scroll to; only the buttons of the rows need
    // to be redrawn.
    if (change.id == GuildId::None) return refreshList();
    std::vector<RankedGuild> guilds = knownGuilds();
    auto found = std::ranges::find_if(guilds, [&](const RankedGuild& one) { return one.guild->id == change.id; });
    if (found == guilds.end()) return;
    // Counted among the rows, from 1. It's smaller than the rank if knownGuilds() has skipped
    // empty slots.
    int place = int(found - guilds.begin()) + 1;
    // Rounds up to the page that holds the row four places below. With 10 rows to a page, rank 6
    // gives (6 + 4 + 9) / 10 = 1, but rank 8 gives 21 / 10 = 2. The last existing page is the
    // limit.
    int lastPage = std::min((found->rank + rowsBelow + rows - 1) / rows, guildInfo().getMaxGuildListPage());
    for (int page = guildInfo().getCurGuildListPage() + 1; page <= lastPage; ++page) {
        // The 0 matches the flag that this class hands to GuildBrowser.
        network().sendMsg(CS_GUILD_LIST{page, 0});
    }
    after(untilPagesCome, [this, guild = found->guild, place] {
        select(*guild);
        refreshList();
        // The list may have changed during the wait, so the place is checked against the rows that
        // exist now.
        if (place <= list->getItemNum()) list->jumpToItemByAction(place);
    });
}

void GuildControlUI::onShow(const GuildChoice& choice) {
    std::vector<RankedGuild> guilds = knownGuilds();
    auto* chosen = findIf(guilds, [&](const RankedGuild& one) { return one.guild->id == choice.id; });
    // The guild may have left the list between the tap and the opening.
    if (!chosen) return closeUI();
    // The handlers below outlive the local vector, so they need a share in the guild and not the
    // pointer into it.
    std::shared_ptr<GuildVo> guild = chosen->guild;
    // closes when a guild has accepted the player
    closeOnceChanged(*this, [] { return master().attributes().guildId; });
    showShortened(*guildName, guild->name);
    if (guildInfo().hasAppliedTo(guild->id)) disable(*apply);
    else enable(*apply);
    apply->onClick = [this, guild] {
        // The window may be closed by the time the callback runs, hence the weak reference.
        network().sendMsg(CS_PLAYER_APPLY{guild->id}, [button = WeakRef<Button>(apply.get())] {
            if (button) disable(*button.get());
        });
    };
    contact->onClick = [this, guild] {
        eventBus().dispatch(Event::OpenChatUI{ChannelType::PRIVATE, {guild->mastId, guild->mastName}});
        closeUI();
    };
    Size size = ui->getContentSize();
    // Moves the menu by its own size so that it ends at the tap: at (500, 300), a menu of 200 by
    // 100 is placed at (300, 200).
    placeInWindow(*ui, choice.at - Vec2{size.width, size.height});
}

void GuildCreateUI::build() {
    constexpr int textHint = 130310;
    edit_ = commonUI().createEditBox(*input, GuildDefine::MAX_LETTERS_OF_NAME);
    edit_->setPlaceHolder(lang(textHint));
    bindClickEvent(*grade1, [this](auto&) { choose(CS_CREATE_GUILD::BIND_YB); });
    bindClickEvent(*grade2, [this](auto&) { choose(CS_CREATE_GUILD::YB); });
    create->onClick = [this] { createGuild(); };
    // The first card shows the benefits of guild level 1, the second those of level 2. The level
    // is counted up even if its row is missing, so a gap doesn't shift the next card.
    int level = 1;
    for (Control* card : {grade1.get(), grade2.get()}) {
        Offer& offer = rowOf<Offer>(*card);
        const GuildLevelRow* row = guildInfo().getGuildLvVo(level++);
        if (!row) continue;
        offer.att->setString("+" + std::to_string(row->att));
        offer.def->setString("+" + std::to_string(row->def));
        offer.hp->setString("+" + std::to_string(row->hp));
        offer.num->setString(row->member_num);
    }
}

static int levelForBoundGold() { return conf::systemParam(GuildDefine::PARAM_BOUND_FOUNDER_LEVEL); }

void GuildCreateUI::onShow() {
    showPrices();
    // Each showing starts with the gold offer, whatever was chosen before.
    choose(CS_CREATE_GUILD::YB);
    // The player's gold or level can change while the window is open, and the colours have to
    // follow.
    listen<Event::PlayerDataUpdate>([this](auto&) { showPrices(); });
}

void GuildCreateUI::showPrices() {
    const PlayerData& player = master().attributes();
    Offer &bound = rowOf<Offer>(*grade1), &gold = rowOf<Offer>(*grade2);
    auto inkOf = [](bool isEnough) { return isEnough ? ink::jade : ink::red; };
    bound.price->setString(GuildDefine::CREATE_GUILD_BINDGOLD_COST);
    bound.price->setFontColor(inkOf(player.bindGold >= GuildDefine::CREATE_GUILD_BINDGOLD_COST));
    gold.price->setString(GuildDefine::CREATE_GUILD_GOLD_COST);
    gold.price->setFontColor(inkOf(player.gold >= GuildDefine::CREATE_GUILD_GOLD_COST));
    limit->setString(lang(textFromLevel, levelForBoundGold()));
    limit->setFontColor(inkOf(player.level >= levelForBoundGold()));
}

void GuildCreateUI::choose(CS_CREATE_GUILD::CostType type) {
    // Set together with both marks, so the offer that createGuild() pays for is the one that looks
    // selected.
    costType_ = type;
    rowOf<Offer>(*grade1).select->setVisible(type == CS_CREATE_GUILD::BIND_YB);
    rowOf<Offer>(*grade2).select->setVisible(type != CS_CREATE_GUILD::BIND_YB);
}

void GuildCreateUI::createGuild() {
    constexpr int textNoName = 100234, textTooManyAscii = 50132016, textNotThisName = 50132003, textBadWord = 18062;
    constexpr int textNoBoundGold = 69912;
    std::string name = edit_->getText();
    // Bytes from 0x80 up belong to multi-byte letters and must not count. The unsigned parameter
    // matters too, since std::isalnum is undefined for negative values. "Ab1-é" counts as 3.
    auto isAscii = [](unsigned char letter) { return letter < 0x80 && std::isalnum(letter); };
    // The name is checked before the price, and the first failure ends the attempt, so the player
    // sees one reason at a time.
    if (name.empty()) return refuse(textNoName);
    if (std::ranges::count_if(name, isAscii) > GuildDefine::MAX_ASCII_OF_NAME) return refuse(textTooManyAscii);
    if (!isValidName(name)) return refuse(textNotThisName);
    if (sensitiveFilter().hasSensitiveWord(name)) return refuse(textBadWord);
    if (!Public::isShowableOrSay(name)) return;
    // The offers have different conditions: gold needs only the amount, while bound gold also
    // needs a minimum level, which is checked first.
    if (costType_ == CS_CREATE_GUILD::YB) {
        if (!master().checkGold(GuildDefine::CREATE_GUILD_GOLD_COST)) return;
    } else {
        const PlayerData& player = master().attributes();
        if (player.level < levelForBoundGold()) return refuse(textFromLevel, levelForBoundGold());
        if (player.bindGold < GuildDefine::CREATE_GUILD_BINDGOLD_COST) return refuse(textNoBoundGold);
    }
    network().sendMsg(CS_CREATE_GUILD{name, costType_});
}

namespace {

struct InvitationLine : Bound {
    Child<Label> name{this, "name"}, rank{this, "rank"}, fight{this, "fight"};
    Child<Button> agree{this, "agree"}, refuseBtn{this, "refuseBtn"};
};

}

void GuildInvitationListUI::build() {
    refuseAll->onClick = [this] {
        // A copy, since each refusal may change the list during the loop. After closeUI() the
        // handler uses only this copy and nothing of the panel.
        std::vector<GuildInvitation> all = guildInfo().getInvitationList();
        closeUI();
        for (const GuildInvitation& one : all) guildInfo().onReqRefuseInvite(one.id);
    };
}

void GuildInvitationListUI::onShow() {
    refreshList();
    listen<Event::GuildInviteChange>([this](auto&) { refreshList(); });
}

void GuildInvitationListUI::refreshList() {
    fill(*list, guildInfo().getInvitationList(), [](InvitationLine& line, const GuildInvitation& invitation, int) {
        showShortened(*line.name, invitation.name);
        line.rank->setString(invitation.rank);
        line.fight->setString(invitation.totalFighting);
        // Captures the id by value, because the invitation may be gone from the list when the
        // player taps.
        line.agree->onClick = [id = invitation.id] { guildInfo().onReqAgreeInvite(id); };
        line.refuseBtn->onClick = [id = invitation.id] { guildInfo().onReqRefuseInvite(id); };
    }, {.jumpToTop = false});
}
