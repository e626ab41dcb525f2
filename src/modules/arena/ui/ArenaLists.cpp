/*
 * Fills three lists: the ranking with the player's own line below it, the short list of the best
 * players, and the log of past duels. In each panel build sets the fixed texts and onShow
 * subscribes to updates. The ranking and the log then ask the server and draw its rows when the
 * update event comes, while the short list draws at once from the main info already held. Both
 * rank lists use the same player menu and the same check before a challenge.
 */
#include "modules/arena/ui/ArenaLists.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/arena/ArenaInfo.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/settings/Settings.h"

static constexpr int textRank = 70901, textPlayer = 70902, textGuild = 70903, textLevel = 70905, textFight = 10517;
static constexpr int textAction = 70312, textLevelOf = 70217, textTopOnly = 12432;
static constexpr int textChallenge = 130005, textWhoMayChallenge = 130003;

static void setTexts(const Panel& screen, std::initializer_list<std::pair<const char*, int>> texts) {
    for (auto [node, text] : texts) screen.find<Label>(node)->setString(lang(text));
}

// Returns empty menu data for the player's own entry, so nobody is offered to befriend or block
// himself.
static PlayerMenuData menuOf(PlayerId id, const std::string& name) {
    using enum PlayerMenu;
    if (id == master().attributes().playerId) return {};
    return {.playerId = id, .playerName = name, .btnList = {CheckInfo, PrivateChat, AddFriend, BlackName, InviteGuild}};
}

// A larger ranking is a worse place. Players placed below TOP_CHALLENGE_RANKING are refused with a
// message naming the rank they picked; the others go on to the normal challenge.
static void challengeFromList(int number, const ArenaLogic::Rival& rival) {
    if (arenaInfo().getMainInfo().ranking > ArenaDefine::TOP_CHALLENGE_RANKING) refuse(textTopOnly, number);
    else ArenaLogic::challenge(rival);
}

// ---- the ranking

namespace {

// Serves as it is for the player's own line and, extended by a button, for the cells of the
// ranking.
struct LadderRow : RankLine {
    Child<Label> nametxt{this, "nametxt"}, guildtxt{this, "guildtxt"};
    Child<Label> leveltxt{this, "leveltxt"}, fighttxt{this, "fighttxt"};

    void show(const std::string& name, const std::string& guild, std::int64_t level, std::int64_t fight) {
        showShortened(*nametxt, Common::stripServerName(name));
        showShortened(*guildtxt, guild.empty() ? lang(texts::none) : guild);
        leveltxt->setString(lang(textLevelOf, level));
        fighttxt->setString(fight);
    }
};

struct ChallengeRow : LadderRow {
    Child<Button> handle{this, "handle"};
};

}

void ArenaRankingUI::build() {
    using namespace ArenaDefine;
    constexpr int textTitle = 130004, textReckoning = 130002;
    setTexts(*this, {{"title", textTitle},
                     {"barbg/titelrankingtxt", textRank},
                     {"barbg/titelnametxt", textPlayer},
                     {"barbg/titelguildtxt", textGuild},
                     {"barbg/titelleveltxt", textLevel},
                     {"barbg/titelfighttxt", textFight},
                     {"barbg/handletxt", textAction},
                     {"tipstxt", textReckoning},
                     {"rankinghonortxt", textWhoMayChallenge},
                     {"bottombg/title", texts::ownRank}});
    rowCount_ = RANKING_ADD_NUM;
    // Runs again for a cell on each refresh, so it sets everything, including the button, its
    // handler and the menu, whether or not there is an entry for the number.
    ranking->setCallBack([](DisplayObject& cell, int number) {
        ChallengeRow& row = rowOf<ChallengeRow>(cell);
        const ArenaRankRow* entry = arenaInfo().getRankingInfo(number);
        row.showRank(number);
        row.handle->setVisible(number <= SPECIAL_FIGHT_NUM);
        row.handle->onClick = [number] {
            // The entry is looked up again at the click. The challenge so meets whoever holds the
            // rank at that moment, and the handler keeps no pointer into a list that may have been
            // replaced.
            const ArenaRankRow* rival = arenaInfo().getRankingInfo(number);
            if (rival) challengeFromList(number, {rival->ranking, rival->id, rival->fight});
        };
        row.offerMenu(entry ? menuOf(entry->id, entry->name) : PlayerMenuData());
        if (entry) return row.show(entry->name, entry->guild, entry->level, entry->fight);
        // Without an entry the texts are blanked, so that nothing of an earlier player stays in
        // the cell; the rank number remains.
        for (Label* label : {row.nametxt.get(), row.guildtxt.get(), row.leveltxt.get(), row.fighttxt.get()})
            label->setString("");
    });
    ranking->on<Event::ScrollEvent>([this](const Event::ScrollEvent& scroll) {
        // Reaching the bottom adds a portion until the limit is met. If the portion were 30 and
        // the limit 100, the count would go 30, 60, 90, 100.
        if (scroll.etype != ScrollKind::bottom || rowCount_ >= RANKING_MAX_NUM) return;
        rowCount_ = std::min(rowCount_ + RANKING_ADD_NUM, RANKING_MAX_NUM);
        ranking->setDataCountInPlace(rowCount_);
    });
}

void ArenaRankingUI::onShow() {
    listen<Event::ArenaPanelUpdate>(&ArenaRankingUI::onPanelUpdate);
    listen<Event::ArenaRankUpdate>(&ArenaRankingUI::updateRanking);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        bool concernsHim = update.changed(&PlayerData::playerName) || update.changed(&PlayerData::level) ||
                           update.changed(&PlayerData::fight);
        if (concernsHim) updateMyRanking();
    });
    // The rows are created before the answer arrives; those without data stay blank until
    // updateRanking refreshes them.
    ranking->setDataCount(rowCount_);
    onPanelUpdate();
}

// Asks for the whole range at once, so scrolling down only reveals more rows and needs no further
// request.
void ArenaRankingUI::onPanelUpdate() {
    network().sendMsg(CS_ARENA_RANK_DATA{.from = 1, .to = ArenaDefine::RANKING_MAX_NUM});
    updateMyRanking();
}

void ArenaRankingUI::updateRanking() { ranking->refreshAllItems(); }

void ArenaRankingUI::updateMyRanking() {
    const PlayerData& own = master().attributes();
    int rank = arenaInfo().getMainInfo().ranking;
    LadderRow& row = rowOf<LadderRow>(*myranking);
    // Both a rank beyond the list and one not received reach showRank as 0. Only the second is
    // blanked, which has to happen after showRank has written its text.
    row.showRank(rank <= ArenaDefine::RANKING_MAX_NUM ? rank : 0);
    if (rank == 0) row.txtRank->setString("");  // not received yet
    row.show(own.playerName, own.guildName, own.level, own.fight);
}

// ---- the best five

namespace {

struct TopRow : RankLine {
    Child<Label> nametxt{this, "nametxt"}, fighttxt{this, "fighttxt"}, challage{this, "challenge/challage"};
    Child<Button> challenge{this, "challenge"};
    // Set once the touch listener is attached, because updateTop fills the same row again and
    // again.
    bool listens = false;
};

}

void ArenaTopUI::build() {
    setTexts(*this, {{"barbg/titelrankingtxt", textRank},
                     {"barbg/titelnametxt", textPlayer},
                     {"barbg/titelfighttxt", textFight},
                     {"barbg/titelchallengetxt", textAction},
                     {"tipstxt", textWhoMayChallenge}});
    top->setBounceEnabled(false);
}

void ArenaTopUI::onShow() {
    listen<Event::ArenaPanelUpdate>(&ArenaTopUI::updateTop);
    updateTop();
}

void ArenaTopUI::updateTop() {
    constexpr std::size_t TOP_NUM = 5;
    // A copy, since it is padded or cut to exactly five entries and the held info must stay as it
    // is. With three players known, rows 4 and 5 get default entries.
    std::vector<ArenaTop> best = arenaInfo().getMainInfo().topList;
    best.resize(TOP_NUM);
    fill(*top, best, [](TopRow& row, const ArenaTop& entry, int number) {
        row.showRank(number);
        showShortened(*row.nametxt, Common::stripServerName(entry.name));
        row.fighttxt->setString(entry.fight);
        row.challage->setString(lang(textChallenge));
        // The entry is captured by value, because the handler outlives the local list. An entry
        // whose ranking is 0 starts no challenge.
        row.challenge->onClick = [entry, number] {
            if (entry.ranking > 0) challengeFromList(number, {entry.ranking, entry.id, entry.fight});
        };
        row.offerMenu(menuOf(entry.id, entry.name));
        if (row.listens) return;
        row.listens = true;
        // The listener refers to the row itself, which must therefore live as long as its line.
        // The row is marked while the finger is down or moving, and any other phase clears the
        // mark.
        row.line->on<Event::TouchEvent>([&row](const Event::TouchEvent& event) {
            row.select(event.touch.etype == TouchPhase::began || event.touch.etype == TouchPhase::moved);
        });
    }, {.jumpToTop = false});
}

// ---- the log

namespace {

struct LogRow : Bound {
    Child<Image> avatar{this, "avatarbg/avatar"};
    Child<Label> nametxt{this, "nametxt"}, logtxt{this, "logtxt"};
    Child<DisplayObject> win{this, "win"}, lose{this, "lose"}, up{this, "up"}, down{this, "down"};
    Child<DisplayObject> winsame{this, "winsame"}, losesame{this, "losesame"};
    Child<LabelBMFont> changetxt{this, "changetxt"};

    void show(const ArenaLogRow& entry);
};

}

// Takes a server time in seconds. The age is held between 0 and 7 days, so a stamp ahead of the
// clock counts as 0 minutes and a duel from ten days ago reads as 7 days.
static std::string ageOf(std::int64_t time) {
    constexpr int MAX_DAY = 7, textMinutes = 70214, textHours = 70215, textDays = 70216;
    constexpr std::int64_t hour = 3600, day = 24 * hour;
    std::int64_t elapsed = gameClock().getServerTime().seconds - time;
    elapsed = std::clamp<std::int64_t>(elapsed, 0, MAX_DAY * day);
    // Minutes are rounded up, hours and days down: 61 seconds give 2 minutes, 7199 seconds give 1
    // hour.
    if (elapsed < hour) return lang(textMinutes, (elapsed + 59) / 60);
    if (elapsed < day) return lang(textHours, elapsed / hour);
    return lang(textDays, elapsed / day);
}

void LogRow::show(const ArenaLogRow& entry) {
    constexpr int textAttacked = 70208, textDefended = 70209;
    bool hasMoved = entry.change != 0;
    avatar->setTexture(Settings::getAvatarTextureUrl(entry.avatar));
    showShortened(*nametxt, Common::stripServerName(entry.name));
    logtxt->setString(lang(entry.isAttack ? textAttacked : textDefended, ageOf(entry.time)));
    win->setVisible(entry.isWin);
    lose->setVisible(!entry.isWin);
    // Exactly one of up, down, winsame and losesame is visible. A win with a change of 3 shows up
    // and the number 3; a defeat without a change shows losesame and no number.
    up->setVisible(hasMoved && entry.isWin);
    down->setVisible(hasMoved && !entry.isWin);
    winsame->setVisible(!hasMoved && entry.isWin);
    losesame->setVisible(!hasMoved && !entry.isWin);
    changetxt->setVisible(hasMoved);
    changetxt->setFontName(entry.isWin ? "fightup" : "fightdown");
    changetxt->setString(entry.change);
}

void ArenaLogUI::build() {
    constexpr int textTitle = 130000, textEmpty = 50105005;
    setTexts(*this, {{"title", textTitle}, {"emptytxt", textEmpty}});
    // Stays hidden until a log has arrived, so the list isn't called empty while the answer is
    // still on its way.
    emptytxt->setVisible(false);
}

void ArenaLogUI::onShow() {
    listen<Event::ArenaLogUpdate>(&ArenaLogUI::updateLog);
    // Accepts any arguments, so that it serves both as the event handler and for the direct call
    // below.
    auto ask = [](auto&&...) { network().sendMsg(CS_CHALLENGE_LOG{}); };
    listen<Event::ArenaPanelUpdate>(ask);  // a new duel may be in the log
    ask();
}

void ArenaLogUI::updateLog() {
    emptytxt->setVisible(arenaInfo().getLogList().empty());
    fill(*log, arenaInfo().getLogList(), [](LogRow& row, const ArenaLogRow& entry, int) { row.show(entry); },
         {.columns = 2, .cell = "subitem"});
}
