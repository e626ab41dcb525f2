/*
 * Builds the guild window with its four tabs and runs two lists: the ranking of all guilds and the
 * applications to the player's own guild. The ranking is requested from the server page by page
 * and redrawn from knownGuilds() when the list changes. Applications are drawn from guildInfo(),
 * checked locally and answered by message; a declined one also leaves the local list once its
 * message is sent.
 */
#include "modules/guild/ui/GuildFrameUI.h"

#include "core/Client.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/Guild.h"
#include "modules/guild/ui/GuildBossUI.h"
#include "modules/guild/ui/GuildInfoUI.h"
#include "modules/guild/ui/GuildLine.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"

// ---- the window

std::string GuildFrameUI::getUITitle() {
    constexpr int textGuild = 100235;
    return lang(textGuild);
}

std::vector<TabCnf> GuildFrameUI::getTabList() {
    constexpr int textInfo = 100224, textMembers = 100225, textGuilds = 100226, textBeast = 100228;
    // The red dots are computed when this list is made. Later changes reach the tabs through the
    // GuildFlagValueChange listener in addEvents().
    return {{.pageName = GuildDefine::TabBar::INFO,
             .tabName = lang(textInfo),
             .page = pageKind<GuildInfoUI>("guild/GuildInfoUISkin"),
             .bg = "ui/qk/qkjpg/qk.jpg.guildinfobg.jpg",
             .showRedDot = badges().test({"guildWelfare", "guildSkill"})},
            {.pageName = GuildDefine::TabBar::MEMBER,
             .tabName = lang(textMembers),
             .page = pageKind<GuildMemberUI>("guild/GuildMemberUISkin"),
             .showRedDot = badges().test({"guildApply", "guildImpeach", "guildFounded"})},
            {.pageName = GuildDefine::TabBar::DUP,
             .tabName = lang(textGuilds),
             .page = pageKind<GuildListUI>("guild/GuildListUISkin")},
            {.pageName = GuildDefine::TabBar::GUILDBoss,
             .tabName = lang(textBeast),
             .page = pageKind<GuildBossUI>("guild/GuildBossUISkin"),
             .bg = GuildDefine::BEAST_PAINTING}};
}

void GuildFrameUI::onShow(const std::string& pageName) {
    FrameSmallTabUI::onShow(pageName);
    refreshCoinBar({"gold", "bindGold"});
    // Opening the window while the guide is at step 2 moves it on to step 3, which points at the
    // close button. The base class has to open the window first, so that the button can be found.
    if (guideInfo().checkInGuide(GUIDE_ID::GUILD_GUIDE, 2)) {
        GuideInterface::doGuide(find<Control>("top/closeBtn"), GUIDE_ID::GUILD_GUIDE, 3);
    }
}

void GuildFrameUI::onBackKey() {
    // The page pointer may be null. If the menu was open, closeMenu() closes it and returns true,
    // which uses up the key press; otherwise the base class handles the key.
    auto* members = page<GuildMemberUI>();
    if (!members || !members->closeMenu()) FrameSmallTabUI::onBackKey();
}

void GuildFrameUI::addEvents() {
    FrameSmallTabUI::addEvents();
    listen<Event::GuildFlagValueChange>([this](auto&) { showRedDot(); });
}

// ---- the list of all guilds

namespace {

struct RankedLine : GuildLine {
    Child<Image> camp{this, "camp"};

    void show(const RankedGuild& item) {
        using namespace BattleDefine;
        GuildLine::show(*item.guild, item.rank);
        int side = item.guild->campId;
        // A guild may belong to neither side; the picture is then hidden and no sprite is chosen
        // for it.
        camp->setVisible(side == UNION_EVIL || side == UNION_JUSTICE);
        if (camp->isVisible()) camp->setSpriteFrameByName(side == UNION_EVIL ? "qk.img.evil3" : "qk.img.justice3");
        bool isOwn = item.guild->id == master().attributes().guildId;
        for (Label* label : {txtRank.get(), name.get(), leader.get(), lv.get(), num.get(), fight.get()}) {
            // The white has to be set explicitly, since a line may be filled again for another
            // guild after showing the player's own.
            label->setFontColor(isOwn ? Color{236, 157, 4} : Color::WHITE);
        }
    }
};

}

void GuildListUI::build() {
    list->on<Event::ScrollEvent>([](const Event::ScrollEvent& event) {
        // Reaching the end of the list asks for more guilds; they appear through GuildListChange.
        if (event.etype == ScrollKind::bottom) guildInfo().requestNextPage(1);
    });
}

void GuildListUI::onShow() {
    // Each opening starts over: the old lines go, the first page is requested, and the flag makes
    // its arrival count as a first showing. The listener is registered before the request is sent.
    isFirstPage_ = true;
    list->clearAllItems();
    listen<Event::GuildListChange>([this](auto&) { refreshList(); });
    listen(&GuildListUI::followOwnPower);
    network().sendMsg(CS_GUILD_LIST{1, 1});
}

// The server sends the guilds' power only with the list.
void GuildListUI::followOwnPower(const Event::PlayerDataUpdate& update) {
    const PlayerData& player = master().attributes();
    if (!update.changed(&PlayerData::fight)) return;
    // Adds only the difference to the player's own guild: if his power goes from 5000 to 5200, the
    // guild gains 200. The guild object itself is changed, so the new sum is there for the redraw
    // below.
    for (const RankedGuild& one : knownGuilds())
        if (one.guild->id == player.guildId) one.guild->fighting += player.fight - update.before.fight;
    refreshList();
}

void GuildListUI::refreshList() {
    // Reads the flag and clears it in one step. The first fill after opening jumps to the top and
    // lets lines appear 0.03 apart; later fills keep the position, so loading another page doesn't
    // throw the player back.
    bool isFirst = std::exchange(isFirstPage_, false);
    fill(*list, knownGuilds(), [](RankedLine& line, const RankedGuild& item, int) { line.show(item); },
         {.jumpToTop = isFirst, .step = isFirst ? 0.03f : 0});
}

// ---- applicants

static constexpr int textGuildIsFull = 18027;

namespace {

struct ApplicantLine : Bound {
    Child<Label> name{this, "name"}, lv{this, "lv"}, fight{this, "fight"};
    Child<Button> agree{this, "agree"}, refuse{this, "refuse"};
};

}

// Returns a copy of the ids, so decline() can delete applicants from guildInfo() while going
// through them.
static std::vector<PlayerId> allApplicants() {
    std::vector<PlayerId> ids;
    for (const GuildApplicant& one : guildInfo().getApplyMyGuildList()) ids.push_back(one.id);
    return ids;
}

// Never negative: 52 members with room for 50 give 0, which also keeps the conversion to an
// unsigned size in agreeToAll() valid.
static int freePlaces() { return std::max(0, guildInfo().getSelfGuildVo().maxNum - guildInfo().getMemberNum()); }

void GuildApplyListUI::build() {
    agreeAll->onClick = [this] { agreeToAll(); };
    refuseAll->onClick = [this] {
        if (decline(allApplicants())) closeUI();
    };
}

void GuildApplyListUI::onShow() {
    refreshList();
    listen<Event::GuildApplyMyguildUpdate>([this](auto&) { refreshList(); });
}

void GuildApplyListUI::refreshList() {
    const std::vector<GuildApplicant>& all = guildInfo().getApplyMyGuildList();
    list->setVisible(!all.empty());
    agreeAll->setVisible(!all.empty());
    refuseAll->setVisible(!all.empty());
    empty->setVisible(all.empty());
    fill(*list, all, [this](ApplicantLine& line, const GuildApplicant& one, int) {
        showShortened(*line.name, one.name);
        line.lv->setString(one.lv);
        line.fight->setString(one.fighting);
        // The handlers keep copies, because the list behind the reference may change before the
        // button is tapped.
        line.agree->onClick = [this, one] { agreeTo(one); };
        line.refuse->onClick = [this, id = one.id] { decline({id}); };
    });
}

void GuildApplyListUI::agreeTo(const GuildApplicant& applicant) {
    constexpr int textTooOld = 18053;
    if (freePlaces() == 0) return refuse(textGuildIsFull);
    // The application's age is measured by the server's clock, in seconds. One that is too old is
    // only removed locally, and no message is sent for it.
    if (gameClock().getServerTime().seconds - applicant.time > GuildDefine::APPLICATION_LIFETIME) {
        refuse(textTooOld);
        return guildInfo().delApplyMyGuildData(applicant.id);
    }
    network().sendMsg(CS_AGREE_GUILD_APPLY{{applicant.id}});
}

void GuildApplyListUI::agreeToAll() {
    std::vector<PlayerId> ids = allApplicants();
    if (ids.empty()) return;
    if (freePlaces() == 0) return refuse(textGuildIsFull);
    // Accepts no more than fit, in list order: with 8 applicants and 3 free places, the first 3
    // are sent. The others remain in the list.
    ids.resize(std::min(ids.size(), std::size_t(freePlaces())));
    if (network().sendMsg(CS_AGREE_GUILD_APPLY{ids})) closeUI();
}

bool GuildApplyListUI::decline(std::vector<PlayerId> ids) {
    // Nothing is deleted unless the message went out, so the applicants stay available for another
    // try. The result tells refuseAll whether to close the window.
    if (!network().sendMsg(CS_REFUSE_GUILD_APPLY{ids})) return false;
    for (PlayerId id : ids) guildInfo().delApplyMyGuildData(id);
    return true;
}
