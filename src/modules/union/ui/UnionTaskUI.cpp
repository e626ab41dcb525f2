/*
 * Lists the war's awards and tasks, with buttons to claim an award or go to where a task is done.
 * Each refresh method turns data from unionInfo() and the config tables into ClaimOffers and hands
 * them to fillClaims, with a lambda for the texts particular to its row. Claiming sends a message;
 * the lists change when the matching event arrives. Going runs through one of the two goTo
 * functions, which check the war, pick a target and close the windows.
 */
#include "modules/union/ui/UnionTaskUI.h"

#include "config/SceneRow.h"
#include "config/UnionRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/game/Chat.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/union/UnionDefine.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"

using namespace Union;

WindowData UnionTaskWindowUI::getWindowData() {
    constexpr int textFactionTasks = 134110;
    return {.page = pageKind<UnionTaskUI>("union/UnionTaskUISkin"),
            .name = lang(textFactionTasks),
            .coinList = {"gold", "prestige"}};
}

// ---- going to a task

static void closeWindows() {
    uiManager().closeUI(Screen::UnionTaskWindowUI);
    uiManager().closeUI(Screen::UnionUI);
}

static void walkAndFightAt(int sceneId, Vec2 to) {
    sceneProxy().playerMoveTo(
        sceneId, to, {.fly = false, .onArrive = [] { onHook().startHookByCondition(); }, .queueWhenBusy = true});
}

static void walkToCity(int sceneId) {
    if (const SceneRow* scene = conf::scene().find(sceneId))
        walkAndFightAt(sceneId, {scene->safeposx, scene->safeposy});
}

// A city or banner without a faction isn't an enemy's, so the search passes it by.
static bool isEnemys(int faction) { return faction != UNION_NONE && faction != master().attributes().unionId; }

// Goes to a city or a banner of the enemy. If there is none, TASK_ENEMY leads to the imperial city, and a faction's
// task, which has no kind, leads nowhere.
static void seekEnemies(std::optional<PersonalTaskKind> kind) {
    constexpr int textNoneLeft = 135121;
    for (const GvgCity& city : unionInfo().unionBattleInfo) {
        const SceneRow* scene = conf::scene().find(city.sceneId);
        // Cities come before banners, and the first match ends the search; a city whose scene is
        // unknown or of another map type is skipped.
        if (isEnemys(city.unionId) && scene && scene->maptype == BattleDefine::MAP_UNION_BATTLE)
            return walkToCity(city.sceneId);
    }
    for (const GvgFlag& flag : unionInfo().flagInfoList) {
        // Banner positions are taken to be on the player's current map.
        if (isEnemys(flag.unionId))
            return walkAndFightAt(master().getCurMapId(), {float(flag.flagPosX), float(flag.flagPosY)});
    }
    if (kind == TASK_FLAG || kind == TASK_CITY) return refuse(textNoneLeft);
    for (const GvgMapRow& map : conf::gvg_cfg().rows()) {
        // An empty kind equals none of the kinds tested above, so it gets as far as this and is
        // stopped here.
        if (kind && map.pos_id == UNION_MAP_IMPERIAL_CITY_POS) walkToCity(map.id);
    }
}

// Outside the war, shows the reason, and closes only the tasks' window.
static bool isInTheWarOrSay(int textNotThere) {
    bool isOpen = isUnionBattleOpen();  // shows why not
    if (isOpen && MapTypeUtil::isInUnionBattleMap()) return true;
    // isUnionBattleOpen has given the reason if the war isn't open, so this adds one just for a
    // player on the wrong map.
    if (isOpen) refuse(textNotThere);
    uiManager().closeUI(Screen::UnionTaskWindowUI);
    return false;
}

static void goTo(PersonalTaskKind kind) {
    constexpr int textNotThere = 135144;
    // Talking in the chat needs no war; the other tasks do.
    if (kind != TASK_TALK && !isInTheWarOrSay(textNotThere)) return;
    // Relies on the enum's order: the kinds up to TASK_ENEMY are those done by seeking enemies, so
    // a new kind has to be placed with that in mind.
    if (kind <= TASK_ENEMY) seekEnemies(kind);
    if (kind == TASK_ANSWER) openCallAnswerUI();
    if (kind == TASK_CALL) openCallUI();
    if (kind == TASK_TALK) eventBus().dispatch(Event::OpenChatUI{ChannelType::UNION});
    closeWindows();
}

static void goTo(const GvgCampTask& task) {
    constexpr int textNotThere = 135052;
    if (!isInTheWarOrSay(textNotThere)) return;
    // For these two types maxprogress holds the city's scene id and not an amount.
    if (task.type == CAMP_TASK_TAKE_CITY || task.type == CAMP_TASK_HOLD_CITY) walkToCity(task.maxprogress);
    else seekEnemies({});
    closeWindows();
}

// ---- the rows

static constexpr ClaimLook taskLook{.cell = "award/awarditem", .button = "btnGet", .stamp = "got", .goTo = "btnGo"};

static Call<void()> claims(GvgAwardKind kind, std::int64_t id) {
    return [kind, id] { network().sendMsg(CS_GVG_DRAW_AWARD{kind, id}); };
}

static Claim claimIf(bool isDue, bool isTaken) {
    // What isn't due counts as notYet even if it is marked as taken; taken and ready are told
    // apart just for what is due.
    return !isDue ? Claim::notYet : isTaken ? Claim::taken : Claim::ready;
}

namespace {

struct WarAwardRow : ClaimRow {
    WarAwardRow() : ClaimRow(taskLook) {}
    Child<Label> lblRank{this, "lblRank"};
    Child<Button> btnGet{this, "btnGet"};
};

struct PersonalRow : ClaimRow {
    PersonalRow() : ClaimRow(taskLook) {}
    Child<Label> lblTask{this, "taskName/lblTask"};
};

struct CampRow : ClaimRow {
    CampRow() : ClaimRow(taskLook) {}
    Child<Label> lblName{this, "taskName/lblName"}, lblDescribe{this, "taskName/lblDescribe"}, lblTime{this, "lblTime"};
    Child<DisplayObject> failed{this, "failed"}, complete{this, "complete"};
    Child<Button> btnGet{this, "btnGet"}, btnGo{this, "btnGo"};
};

}

void UnionTaskUI::build() {
    constexpr int textTaskRules = 135132;
    btnHelp->onClick = [this] { showHelp(lang(texts::rules), lang(textTaskRules), btnHelp.get()); };
}

void UnionTaskUI::onShow() {
    network().sendMsg(CS_GVG_AWARD_PANEL{});
    // The panel's answer redraws both task lists; the ranks wait for their own event.
    listen<Event::UnionTaskPanelRefresh>([this](auto&) {
        refreshPersonal();
        refreshCamp();
    });
    listen<Event::UnionPersonalTaskRefresh>([this](auto&) { refreshPersonal(); });
    listen<Event::UnionCampTaskRefresh>([this](auto&) { refreshCamp(); });
    listen<Event::UnionRankListRefresh>([this](auto&) { refreshRanks(); });
    refreshRanks();
    refreshPersonal();
    refreshCamp();
    // The guide points at a button inside the first row of camplist, so it gives the list half a
    // second to be filled.
    after(0.5, [this] { checkGuide(); });
}

void UnionTaskUI::refreshRanks() {
    constexpr int textPlace = 133280, textScore = 133281;
    const UnionInfo& info = unionInfo();
    std::vector<ClaimOffer> offers;
    std::map<int, std::string> captions;
    for (const GvgRankingRow& row : conf::gvg_ranking_cfg().rows()) {
        bool isHis = row.ranking_min <= info.ranknum && info.ranknum <= row.ranking_max;
        std::string place = std::to_string(row.ranking_min);
        // Places 4 to 10 give 4-10, a single place just its number.
        if (row.ranking_max != row.ranking_min) place += "-" + std::to_string(row.ranking_max);
        // The message carries 0 instead of a place; the row of the player's own place is the one
        // that can be ready.
        offers.push_back({.id = row.id,
                          .claim = claimIf(isHis, info.rewardstate == 1),
                          .awards = row.award,
                          .take = claims(GvgAwardKind::rank, 0)});
        captions[row.id] = lang(textPlace, place);
    }
    for (const GvgScoreRow& row : conf::gvg_score_cfg().rows()) {
        // Both kinds of row share one list and one map of captions, so their ids must differ:
        // score row 3 becomes 1003. This holds while the ids of the ranking rows stay at 1000 or
        // below.
        constexpr int behindThePlaces = 1000;
        bool isTaken = contains(info.statearr, row.score, &GvgScoreAward::integral);
        // With an integral of 250, the score 200 is due and 300 isn't yet.
        offers.push_back({.id = behindThePlaces + row.id,
                          .claim = claimIf(row.score <= info.integral, isTaken),
                          .awards = row.award,
                          .take = claims(GvgAwardKind::score, row.score)});
        captions[offers.back().id] = lang(textScore, row.score);
    }
    fillClaims<WarAwardRow>(*ranklist, std::move(offers), [captions](WarAwardRow& row, const ClaimOffer& offer) {
        row.lblRank->setString(captions.at(offer.id));
        row.btnGet->setVisible(offer.claim == Claim::ready);
    });
}

void UnionTaskUI::refreshPersonal() {
    std::vector<ClaimOffer> offers;
    for (const GvgPersonalTask& task : unionInfo().personlTaskArr) {
        const GvgPersonalTaskRow& row = conf::gvg_personal_task_cfg().at(task.id);
        offers.push_back({.id = task.id,
                          .claim = claimIf(task.progress >= task.num, task.state == 1),
                          .awards = row.award,
                          .take = claims(GvgAwardKind::personalTask, task.id),
                          .go = [kind = PersonalTaskKind(row.type)] { goTo(kind); }});
    }
    fillClaims<PersonalRow>(*personallist, std::move(offers), [](PersonalRow& row, const ClaimOffer& offer) {
        // The task is looked up again by its id, as the offer isn't given its text.
        for (const GvgPersonalTask& task : unionInfo().personlTaskArr) {
            if (task.id == offer.id) row.lblTask->setString(describe(task));
        }
    });
}

void UnionTaskUI::refreshCamp() {
    constexpr int textNextTasks = 133267;
    std::vector<ClaimOffer> offers;
    for (const GvgCampTask& task : unionInfo().campTaskArr) {
        // index names the task in the offer and in the claim; id merely selects its row in the
        // table.
        offers.push_back({.id = task.index,
                          .claim = claimIf(task.state == GvgCampTaskState::done, task.getstate == 1),
                          .awards = conf::gvg_camp_task_cfg().at(task.id).award,
                          .take = claims(GvgAwardKind::campTask, task.index),
                          .go = [task] { goTo(task); }});
    }
    none->setVisible(offers.empty());
    fillClaims<CampRow>(*camplist, std::move(offers), [](CampRow& row, const ClaimOffer& offer) {
        auto* task = findIn(unionInfo().campTaskArr, offer.id, &GvgCampTask::index);
        if (!task) return;
        bool hasFailed = task->state == GvgCampTaskState::failed;
        row.lblName->setString(lang(conf::gvg_camp_task_cfg().at(task->id).name_lang));
        row.lblDescribe->setString(describe(*task));
        row.lblTime->setString(lang(textNextTasks, clockAt(task->refreshtime)));
        row.failed->setVisible(hasFailed);
        row.complete->setVisible(task->state == GvgCampTaskState::done);
        // the award of a finished task can be claimed at any time
        row.lblTime->setVisible(task->state != GvgCampTaskState::done);
        // A failed task isn't done, so it can't be claimed either; without btnGo it offers nothing
        // more to do.
        if (hasFailed) row.btnGo->setVisible(false);
    });
}

void UnionTaskUI::checkGuide() {
    // The list may be empty or begin with something other than a Control; the step is then left
    // out.
    auto* first = camplist->getItems().empty() ? nullptr : dynamic_cast<Control*>(camplist->getItems().front().get());
    if (auto go = first ? first->find<Control>("btnGo") : nullptr)
        guide::showStep(GUIDE_ID::UNION_BATTLE_GUIDE, 3, *go);
}
