/*
 * Fills a page with one card for each boss of the type given to onShow, and keeps the cards up to
 * date. onShow stores the type, listens for refresh events and starts the timers. refresh picks
 * the rows of that type and hands each to show, which leaves whatever depends on the boss's
 * current state to showState. A tap on the go button ends in goToBoss, which tests the conditions
 * again before it asks the server.
 */
#include "modules/boss/world/ui/WorldBossUI.h"

#include "config/MonsterRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/boss/BossCards.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/boss/world/WorldBossInfo.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/Guide.h"
#include "modules/master/Master.h"
#include "protocol/MapProtocol.h"

static constexpr int textNameAndLevel = 100567, textFromLevel = 13503, textIsThere = 71009, textComesAt = 100574;
static constexpr int textBackIn = 50109001, textLastKiller = 50109002, textBoxesLeft = 50109003,
                     textNotThere = 50109004;
// Colours of the state text: the boss is there, the boss is awaited, the player's level is too
// low.
static constexpr Color there{0x63, 0xd4, 0x71}, toCome{0xf1, 0xcf, 0x86}, tooHigh{0xff, 0x9a, 0x7a};
static constexpr float slideSeconds = 0.6f;  // after this time the cards are in place

struct WorldBossUI::Card : Bound {
    Child<Control> self{this, "."}, model{this, "model"};
    Child<Label> name{this, "name"}, state{this, "state"}, killer{this, "killer"};
    Child<DisplayObject> imgKilled{this, "imgKilled"};
    Child<CheckBox> follow{this, "follow"};
    Child<Button> btnGo{this, "btnGo"};
};

// Players may go to an elite boss while it is dead, and wait there.
static void goToBoss(const BossRow& row) {
    // Reads the state at the moment of the tap, so a world boss that died after its card was drawn
    // is refused with textNotThere.
    auto isWorthGoing = [&row] {
        return row.type == BossType::ELITE ||
               kept<WorldBossInfo>().getBossState(row.id).killed == WORLD_BOSS_STATE_ALIVE;
    };
    bool mayGo =
        Gate().entry(ENTRY_PLAY_BOSS).level(row.lev, textFromLevel).when(isWorthGoing, textNotThere).checkOrSay();
    // The second check runs only if the gate let the player through, so a refusal by the gate
    // isn't followed by another one.
    if (mayGo && Dup::CheckEnableEnterDup()) network().sendMsg(CS_WORLD_BOSS_ENTER{row.id});
}

void WorldBossUI::onShow(BossType type) {
    // Has to be set before refresh, which picks the rows by it.
    type_ = type;
    bossList->setDirectionHorizontal();
    rtTips->setHorizontalAlignment(engine::HAlign::centre);
    listen<Event::WorldBossUIRefresh>(&WorldBossUI::refresh);
    listen<Event::UIGuideMsg>(&WorldBossUI::pointForGuide);
    refresh();
    // The hint also follows changes that come without a refresh event, so it is renewed by a
    // timer.
    every(1, [this] { showHint(); });
    after(slideSeconds, [this] { pointForGuide(); });
}

// The guide explains the parts of the first card.
void WorldBossUI::pointForGuide() {
    using GUIDE_ID::BOSS_HALL;
    if (type_ != BossType::ELITE || bossList->getItemNum() == 0) return;
    // The list counts its items from 1. An empty list has been ruled out above.
    Card& first = rowOf<Card>(*bossList->getItem(1));
    guide::showStep(BOSS_HALL, 2, *first.model);
    guide::showStep(BOSS_HALL, 3, *first.self->find<Control>("award1"));
    guide::showStep(BOSS_HALL, 4, *first.follow);
    guide::showStep(BOSS_HALL, 5, *first.btnGo);
}

void WorldBossUI::refresh() {
    std::vector<const BossRow*> rows;
    for (const BossRow& row : conf::worldboss().rows()) {
        // These pointers, and the references kept by the buttons' handlers, lead to the config
        // table's own rows, which must stay in place while the page is open.
        if (row.type == type_) rows.push_back(&row);
    }
    // The player may have scrolled when a refresh arrives, so the list stays where it is.
    fill(*bossList, rows, [this](Card& card, const BossRow* const& row, int) { show(card, *row); },
         {.jumpToTop = false});

    showHint();
}

void WorldBossUI::showHint() {
    // With 3 boxes a day and 4 bosses counted, 3 - 4 would show -1, hence the lower limit of 0.
    int boxesLeft = std::max(0, WorldBoss::getBoxesPerDay() - WorldBoss::getBossNum());
    if (type_ == BossType::ELITE) rtTips->setString(richLang(textBoxesLeft, boxesLeft, WorldBoss::getBoxesPerDay()));
    else rtTips->setString(refreshTimesLine(kept<WorldBossInfo>().refreshTimeList));
}

// A boss fills its stand: a broad one up to the edges, a slender one up to its name.
static float scaleOnStand(const MonsterRow& monster) {
    constexpr float tallest = 210, broadest = 146;
    // The smaller factor wins, so neither limit is exceeded. With name_y 300 and volume 50 it is
    // min(210 / 300, 146 / 100) = 0.7; a body_scale of 120 then makes it 0.84.
    const float scale = std::min(tallest / float(monster.name_y), broadest / float(2 * monster.volume));
    return scale * float(monster.body_scale) / 100;
}

void WorldBossUI::show(Card& card, const BossRow& row) {
    const MonsterRow& monster = conf::monster().at(row.id);
    card.name->setString(lang(textNameAndLevel, monster.name, row.lev));
    showBossModel(*card.model, monster.cid, scaleOnStand(monster));
    showBossAwards(*card.self, row.award);
    showState(card, row);

    card.follow->setVisible(row.type == BossType::ELITE);
    // Tell::nobody keeps onChange from running, which would pass the choice just read to
    // setFollowed again.
    card.follow->setSelected(contains(WorldBossInfo::getBossFollow(), row.id), CheckBox::Tell::nobody);
    card.follow->onChange = [id = row.id](bool follows) { WorldBossInfo::setFollowed(id, follows); };
    card.btnGo->onClick = [&row] { goToBoss(row); };
}

void WorldBossUI::showState(Card& card, const BossRow& row) {
    const WorldBossInfo& info = kept<WorldBossInfo>();
    WorldBossState state = info.getBossState(row.id);
    bool isAlive = state.killed == WORLD_BOSS_STATE_ALIVE, isReached = master().attributes().level >= row.lev;
    // DEAD and ALIVE are tested separately. A state that is neither shows no killed mark, yet
    // counts as not alive for the button and the text.
    card.imgKilled->setVisible(state.killed == WORLD_BOSS_STATE_DEAD);
    card.killer->setString(state.killer.empty() ? "" : lang(textLastKiller, state.killer));
    card.model->shader(isReached && state.killed != WORLD_BOSS_STATE_DEAD ? "" : Shader::SHADER_TYPE_GRAY);
    // A disabled button still calls goToBoss, so that a tap tells the player why he can't go.
    if (isReached && (isAlive || row.type == BossType::ELITE)) enable(*card.btnGo);
    else disable(*card.btnGo, [&row] { goToBoss(row); });

    // A countdown from an earlier call would write over the texts set below, and only the last
    // branch starts a new one.
    stopCountdown(*card.state);
    // A level that is too low takes precedence over the boss's state, in the colour as in the
    // text.
    card.state->setFontColor(!isReached ? tooHigh : isAlive ? there : toCome);
    if (!isReached) return card.state->setString(lang(textFromLevel, row.lev));
    if (isAlive) return card.state->setString(lang(textIsThere));
    // World bosses share one list of times, whereas the others count down to their own refTime.
    if (row.type == BossType::WORLD) {
        return card.state->setString(getNextBossShowTime(info.refreshTimeList) + lang(textComesAt));
    }
    countdown(*this, *card.state, ServerTime{state.refTime}, {.textWithTime = textBackIn});
}
