/*
 * Lists the guilds that can be asked for help, by joining two answers of the server: the guilds'
 * states, kept in states_, and the pages of the guild list. Each of them, like each later answer
 * to an invitation, ends in refreshList(), which draws nothing until a page has come. A row's
 * buttons only send requests; the row changes when the answer arrives.
 */
#include "modules/attackCity/ui/AttackCityLeagueUI.h"

#include "core/net/Network.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/RankLine.h"
#include "modules/attackCity/AttackCityDefine.h"
#include "modules/guild/Guild.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"

using namespace AttackCityDefine;

struct AttackCityLeagueUI::Row : RankLine {
    Child<Label> rtName{this, "rtName"}, rtMasterName{this, "rtMasterName"}, rtLv{this, "rtLv"}, rtNum{this, "rtNum"};
    Child<Label> rtFight{this, "rtFight"}, txtCamp{this, "state/panCamp/txtCamp"};
    Child<DisplayObject> panCamp{this, "state/panCamp"};
    Child<Button> sendInvite{this, "state/sendInvite"}, cancelInvite{this, "state/cancelInvite"};
};

namespace {

// One guild as it stood when the list was built. The rank is stored because sorting by state moves
// the guild away from its place.
struct Entry {
    Side state;
    int rank;
    std::shared_ptr<GuildVo> guild;
};

std::int64_t idOf(const Entry& entry) { return std::int64_t(entry.guild->id); }

}

void AttackCityLeagueUI::build() {
    // The next page arrives as a GuildListChange, which rebuilds the list without jumping to the
    // top.
    lvLeague->on<Event::ScrollEvent>([](const Event::ScrollEvent& event) {
        if (event.etype == ScrollKind::bottom) guildInfo().requestNextPage(1);
    });
}

static std::optional<ActivityState> siegeState() { return playHallInfo().checkActicitState(ACTIVITY_ID::ATTACK_CITY); }

void AttackCityLeagueUI::onShow(InviteType type) {
    type_ = type;
    states_.clear();
    // Holds back refreshList() if the states arrive before the guilds, so that a list left from an
    // earlier visit isn't drawn.
    hasPage_ = false;
    lvLeague->clearAllItems();
    listen<Event::GuildListChange>([this](auto&) {
        hasPage_ = true;
        refreshList();
    });
    // after a reconnect, the server sends the same state again
    listen<Event::ActivityDataRefresh>([this, before = siegeState()](auto&) {
        if (siegeState() != before) closeUI();
    });
    network().sendMsg(CS_ATTACK_CITY_ASSIST_LIST{type});
    network().sendMsg(CS_GUILD_LIST{1, 1});
}

Side AttackCityLeagueUI::stateOf(GuildId id) const { return valueIn(states_, id, IDLE_APPLY); }

void AttackCityLeagueUI::refreshList() {
    if (!hasPage_) return;
    const GuildInfo::GuildList& guilds = guildInfo().getGuildVoList();
    // Counts only the pages fetched so far, but never past the end: with 10 guilds a page, page 2
    // and 13 guilds, the result is 13.
    std::size_t known =
        std::min(guilds.size(), std::size_t(guildInfo().getCurGuildListPage()) * GuildDefine::GUILD_LIST_PAGENUM);
    std::vector<Entry> entries;
    for (std::size_t i = 0; i < known; ++i) {
        // Empty places are skipped but still count for the rank, which comes from the index.
        if (guilds[i]) entries.push_back({stateOf(guilds[i]->id), int(i) + 1, guilds[i]});
    }
    // The order is that of the states' numeric values. A stable sort keeps guilds of equal state
    // in the order of their ranks.
    std::ranges::stable_sort(entries, {}, &Entry::state);
    fill(*lvLeague, entries, [this](Row& row, const Entry& entry, int number) {
        const GuildVo& guild = *entry.guild;
        row.showRank(entry.rank);
        row.line->getChild("stripe")->setVisible(number % 2 != 0);  // alternating rows; the ranks aren't in order
        showShortened(*row.rtName, guild.name);
        showShortened(*row.rtMasterName, guild.mastName);
        row.rtLv->setString(guild.lv);
        row.rtNum->setString(std::to_string(guild.curNum) + "/" + std::to_string(guild.maxNum));
        row.rtFight->setString(guild.fighting);
        row.sendInvite->setVisible(entry.state == IDLE_APPLY);
        row.cancelInvite->setVisible(entry.state == IN_APPLY);
        // STR_GUILD_STATE is read only for states strictly between these two. A row thus shows at
        // most one of the invite button, the cancel button and the camp.
        bool hasSide = entry.state > NO_SIDE && entry.state < IN_APPLY;
        row.panCamp->setVisible(hasSide);
        if (hasSide) row.txtCamp->setString(lang(STR_GUILD_STATE[entry.state]));
        row.sendInvite->onClick = [id = guild.id, this] { network().sendMsg(CS_ATTACK_CITY_ASSIST{id, type_}); };
        row.cancelInvite->onClick = [id = guild.id, this] {
            network().sendMsg(CS_ATTACK_CITY_CANCEL_ASSIST{id, type_});
        };
    }, {.jumpToTop = false});
}

// ---- answers of the server

void AttackCityLeagueUI::onApplyListUpdate(const std::vector<SiegeHelper>& list) {
    // The new list replaces everything, so a guild that is missing from it counts as IDLE_APPLY
    // again.
    states_.clear();
    for (const SiegeHelper& helper : list) states_[helper.id] = helper.state;
    refreshList();
}

void AttackCityLeagueUI::onApplySuccess(GuildId id, InviteType type) {
    // An answer to the other type of invitation must not mark the guild here, as the window deals
    // with one type at a time.
    if (type == type_) states_[id] = IN_APPLY;
    refreshList();
}

void AttackCityLeagueUI::onCancelApplySuccess(GuildId id, InviteType type) {
    if (type == type_) states_[id] = IDLE_APPLY;
    refreshList();
}

void AttackCityLeagueUI::onAssistStateUpdate(const SC_ATTACK_CITY_ASSIST_UPDATE& packet) {
    constexpr int textAgreed = 6182, textRefused = 6183;
    // A guild that agreed has taken a side, which matters for both types of invitation. A refusal
    // frees it only for the type that was refused.
    if (packet.answer == AGREE) states_[packet.id] = packet.type == INVITE_DEFEND ? ASSIST_HOLD : ASSIST_ATTACK;
    else if (packet.type == type_) states_[packet.id] = IDLE_APPLY;
    if (packet.type == type_)
        say(packet.answer == AGREE ? textAgreed : textRefused, packet.name, lang(STR_INVITE_TYPE[packet.type]));
    refreshList();
}
