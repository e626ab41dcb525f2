/*
 * Shows the team dungeons in a list and beside it one inner panel: the teams on offer for the
 * selected dungeon while the player has no team, or his own team once he has one. refresh()
 * settles selected_ first and only then draws the list and the panel, since both depend on it.
 * Server data is read from dupInfo() when an event reports a change; a tap goes through choose(),
 * which changes selected_ and refreshes. Stamina is drawn apart from this, on its own event and
 * once a second.
 */
#include "modules/dup/team/DupMultiPlayerUI.h"

#include "config/AwardRow.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/team/DupMultiPlayerListUI.h"
#include "modules/dup/team/DupMultiPlayerTeamInfoUI.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textLocked = 100268, textMatching = 130600, textLevelTooLow = 70341;
static constexpr int textMayDrop = 100607;
static constexpr int textLeaveTeamFirst = 70382, textNextPointIn = 89338, textStaminaIsFull = 89339;

static bool isInTeam() { return dupInfo().isShowMatchingState(); }
static bool isReached(const DupRow& row) { return master().attributes().level >= row.enter_lev; }

void DupMultiPlayerUI::build() {
    staminaGroup->touchChildren = false;
    onTap(*staminaGroup, [] { Dup::buyStamina(DupDefine::AddStaminaType::buy); });
}

void DupMultiPlayerUI::onShow(int level) {
    // Without a level above 0, the player's own level decides the first selection.
    level_ = level > 0 ? level : int(master().attributes().level);
    if (level > 0) selected_ = 0;  // the player is sent to that dungeon, whichever he chose before
    commonUI().refreshCoinBarUI(*this, {"gold", "fame"});
    listen<Event::MultiPlayerDupInfoRefresh, Event::OperateActivityDoubleUpdate>(&DupMultiPlayerUI::refresh);
    listen<Event::RefreshMyDupTeamInfo>(&DupMultiPlayerUI::showPanel);
    listen<Event::RefreshDupStamina>(&DupMultiPlayerUI::showStamina);
    // The time to the next point runs on between server updates, so it is redrawn every second.
    every(1, [this] { showStamina(); });
    showStamina();
    refresh();
}

void DupMultiPlayerUI::onHide() {
    panels_.hide();
    commonUI().removeCoinBarUI(*this);
}

void DupMultiPlayerUI::onClear() {
    panels_.clear();
    Panel::onClear();
}

void DupMultiPlayerUI::refresh() {
    // A dungeon marked as matching overrides the selection, so the lobby follows the player's
    // team. Otherwise an earlier choice is kept, and only 0 leads to a choice by level.
    if (auto* matching = findIn(dupInfo().MulteDupInfo, 1, &MultiDup::isMatching)) selected_ = matching->dupID;
    else if (selected_ == 0) selectByLevel();
    showDungeons();
    showPanel();
}

// Takes the last dungeon before the first one that is too high: with entry levels 30, 40 and 50
// and level_ 45 it selects the second. This relies on enter_lev rising along the list, which is
// sorted by id. If the first is already too high, selected_ stays 0 and showPanel() shows nothing.
void DupMultiPlayerUI::selectByLevel() {
    for (const MultiDup& dup : dupInfo().MulteDupInfo) {
        const DupRow* row = conf::duplicate().find(dup.dupID);
        if (row && row->enter_lev > level_) return;
        if (row) selected_ = row->id;
    }
}

void DupMultiPlayerUI::showDungeons() {
    leftlist->clearAllItems();
    int selectedAt = 0;
    for (const MultiDup& dup : dupInfo().MulteDupInfo) {
        const DupRow* row = conf::duplicate().find(dup.dupID);
        if (!row) continue;
        showDungeonRow(dup, *row);
        if (row->id != selected_) continue;
        // Read while the dungeon's row is the latest one and its award row isn't there yet, so
        // that the list jumps to the dungeon. 0 remains for a selection that isn't listed.
        selectedAt = leftlist->getItemNum();
        if (isReached(*row)) showAwardRow(dup, *row);
    }
    if (selectedAt > 0) leftlist->jumpToItem(selectedAt);
}

void DupMultiPlayerUI::showDungeonRow(const MultiDup& dup, const DupRow& row) {
    struct Row : Bound {
        Child<Label> duptxt{this, "duptxt"}, lvlval{this, "lvlval"}, lock{this, "levellimitdd"},
            tagtxt{this, "tag/tagtxt"};
        Child<DisplayObject> normalGroup{this, "normalGroup"}, selectGroup{this, "selectGroup"}, tag{this, "tag"};
        Child<Button> awardTip{this, "awardTip"};
    };
    auto& node = static_cast<Control&>(*leftlist->insertItemModel(Refresh::now, "dungeon"));
    Row& nodes = rowOf<Row>(node);
    setTapTarget(node, row.id);
    nodes.duptxt->setString(row.name);
    nodes.lvlval->setString(lang(Dup::textFromLevel, row.enter_lev));
    nodes.lock->setString(isReached(row) ? "" : lang(textLocked));
    if (!isReached(row)) nodes.normalGroup->shader(Shader::SHADER_TYPE_GRAY);
    nodes.selectGroup->setVisible(row.id == selected_);
    nodes.tag->setVisible(dup.isMatching == 1);
    nodes.tagtxt->setString(lang(textMatching));
    nodes.awardTip->touchParent = false;
    nodes.awardTip->onClick = [id = row.id, button = nodes.awardTip.get()] {
        uiManager().openUI(Screen::MultiDupAwardTipUI, id, button);
    };
    commonUI().showDoubleAwardIcon(node, DupDefine::isDoubleNow(DupType::MATCH), 0, -5);
    // The handler keeps a reference, so the row must be the one in the configuration table, which
    // outlives this call, and not a local copy.
    onTap(node, [this, &row] { choose(row); });
}

void DupMultiPlayerUI::showAwardRow(const MultiDup& dup, const DupRow& row) {
    struct Row : Bound {
        Child<Label> title1{this, "award1title"}, title2{this, "award2title"};
        Child<Control> award1{this, "award1"}, award2{this, "award2"};
    };
    Ref<DisplayObject> line = leftlist->insertItemModel(Refresh::now, "awards");
    setTapTarget(*line, -row.id);  // not row.id, which belongs to the dungeon's own row
    Row& nodes = rowOf<Row>(*line);
    // While firstPass is 0 the row offers the first award, afterwards the ordinary pass award with
    // a white title.
    bool isNew = dup.firstPass == 0;
    nodes.title1->setString(lang(isNew ? textFirstAward : textPassAward));
    if (!isNew) nodes.title1->setFontColor(Color::WHITE);
    nodes.title2->setString(lang(textMayDrop));
    showAwardCells(*nodes.award1, "icon", shownForTeam(conf::awardsOf(isNew ? row.first_award : row.pass_award)));
    showAwardCells(*nodes.award2, "icon", shownForTeam(conf::awardsOf(row.drop_award)));
}

void DupMultiPlayerUI::choose(const DupRow& row) {
    if (!isReached(row)) return refuse(textLevelTooLow);
    if (row.id == selected_) return;
    // The player may answer the question below after the lobby is gone, so the action holds a weak
    // reference and does nothing then.
    auto select = [lobby = WeakRef<DupMultiPlayerUI>(this), id = row.id] {
        if (!lobby) return;
        lobby->selected_ = id;
        lobby->refresh();
    };
    if (!isInTeam()) return select();
    Dup::ask(lang(textLeaveTeamFirst), isInTeam, [select] {
        // Leaving comes first because it clears the matching marks. With a mark still set,
        // refresh() would select the old team's dungeon again.
        Dup::leaveTeamAtOnce();
        select();
    });
}

void DupMultiPlayerUI::showPanel() {
    if (selected_ == 0) return;
    auto* list = static_cast<DupMultiPlayerListUI*>(panels_.find("teams"));
    auto* own = dynamic_cast<DupMultiPlayerTeamInfoUI*>(panels_.shown());
    if (!isInTeam()) {
        // The list already shows this dungeon, so it isn't opened anew at each refresh.
        if (list && list == panels_.shown() && list->dupId() == selected_) return;
        panels_.show("teams", pageKind<DupMultiPlayerListUI>("dup/multiPlayerDupTeamListUISkin"), selected_);
    } else if (own) {
        // A team panel that is already shown only learns the id; its other state stays.
        own->setDupId(selected_);
    } else {
        bool isOld = kept<Dup::AutoJoinPause>().isInOldTeam;
        // The new panel gets isAutoReady unless the team is an old one or the list has it switched
        // off. Without a list it counts as on.
        OwnTeam team{selected_, !isOld && (!list || list->isAutoReady())};
        panels_.show("own", pageKind<DupMultiPlayerTeamInfoUI>("dup/multiPlayerTeamInfoUISkin"), team);
    }
}

void DupMultiPlayerUI::showStamina() {
    const std::optional<DupStamina>& stamina = Dup::getMultiDupStaminaInfo();
    if (!stamina) return;
    staminaTxt->setString(std::to_string(stamina->currStamina) + "/" + std::to_string(stamina->maxStamina));
    // The lower bound of 1 prevents a division by zero, and the clamp keeps the bar within its
    // full width: 150 of 120 would be 1.25 and is drawn as 1.
    fontbg->setScaleX(std::clamp(float(stamina->currStamina) / float(std::max(1, stamina->maxStamina)), 0.0f, 1.0f));
    ServerTime now = gameClock().getServerTime(), next = stamina->refreshStaminaTime;
    if (Dup::checkStaminaOverflow() || !next) staminaTime->setString(lang(textStaminaIsFull));
    else staminaTime->setString(lang(textNextPointIn, Time::getMSByTime(next > now ? double(next - now) : 0)));
}
