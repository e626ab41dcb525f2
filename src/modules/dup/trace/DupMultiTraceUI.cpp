/*
 * Fills the trace panel of a team dungeon from two sources: the goals and time left come from the
 * trace kept in dupInfo, the damage ranking from its own event. Showing the panel resets it, draws
 * what is already known and starts a redraw every second. The end of the run draws the goals a
 * last time and stops that redraw.
 */
#include "modules/dup/trace/DupMultiTraceUI.h"

#include "core/utils/Common.h"
#include "core/utils/Lang.h"
#include "modules/dup/DupLogic.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

#include <fmt/format.h>

static constexpr int textLevelHead = 70316, textNameHead = 70315, textDamageHead = 70334, textTenThousands = 13119;
static constexpr Color ownRank{255, 255, 11};

DupMultiTraceUI::DupMultiTraceUI(Skin skin)
    : RunPanel(std::move(skin), {"passCondition", "passCondition/hidePanel", "showPanel"}, "damagerank") {}

void DupMultiTraceUI::build() {
    RunPanel::build();
    auto write = [this](const char* head, int text) { corner->getChild<Label>(head)->setString(lang(text)); };
    write("countLv", textLevelHead);
    write("countName", textNameHead);
    write("countDamageNum", textDamageHead);
}

void DupMultiTraceUI::onShow() {
    begin();
    isEnd_ = false;
    const DupRow* row = conf::duplicate().find(Dup::getDupId());
    // A dungeon without a row or without missions simply shows no time limit.
    if (row && !row->mission_list.empty()) showTimeLimit(row->mission_list.front());
    showAwards(Dup::ShowAward());
    // An empty ranking hides the rows left from an earlier run until the first event brings new
    // ones.
    showRanking({});
    showConditions();

    listen(&DupMultiTraceUI::showRanking);
    listen<Event::MultiDupTrace>([this](auto&) {
        // Only the first trace is drawn at once, while the kill list is still empty. Later ones
        // wait for the next tick, at most a second.
        if (sheet().killList->getItemNum() == 0) showConditions();
    });
    listen<Event::DupEnd>([this](auto&) {
        // Must be set before the drawing, which passes it on to the goal list.
        isEnd_ = true;
        showConditions();
    });
    every(1, [this] {
        if (!isEnd_) showConditions();
    });
}

void DupMultiTraceUI::showConditions() {
    const SC_DUP_MUTIL_CROSS_TRACE& trace = dupInfo().multiDupCondition;
    // A time of zero means that there is no trace to draw yet.
    if (!trace.useTime) return;
    goalList().removeMarks(*sheet().killList);
    goalList().show(*sheet().killList, trace.dupTraceList, isEnd_);
    showTimeLeft(trace.useTime);
}

void DupMultiTraceUI::showRanking(const Event::MultiDamageTrace& ranking) {
    struct Row : Bound {
        Child<Label> lvTxt{this, "lvTxt"}, nameTxt{this, "nameTxt"}, powerTxt{this, "powerTxt"};
        Child<DisplayObject> percent{this, "percent"};
    };
    for (std::size_t i = 0; i < dupTeamSize; ++i) {
        DisplayObject& node = *corner->getChild("rankItem" + std::to_string(i + 1));
        // Rows beyond the ranking are hidden: with two members ranked, rankItem3 and those after
        // it disappear.
        node.setVisible(i < ranking.rankList.size());
        if (!node.isVisible()) continue;
        const DupDamage& one = ranking.rankList[i];
        bool isOwn = one.playerId == master().attributes().playerId;
        Row& row = rowOf<Row>(node);
        // The player's own level is taken from his attributes, not from the ranking message.
        row.lvTxt->setString(isOwn ? master().attributes().level : one.playerLv);
        row.nameTxt->setString(Common::stripServerName(one.playerName));
        // Damage is shown in units of ten thousand with one decimal, so 123456 gives 12.3. Exactly
        // zero is written as a plain 0.
        std::string damage = lang(textTenThousands, fmt::format("{:.1f}", double(one.damageNum) / 10000));
        row.powerTxt->setString(one.damageNum == 0 ? "0" : damage);
        for (Label* label : {row.lvTxt.get(), row.nameTxt.get(), row.powerTxt.get()}) {
            label->setFontColor(isOwn ? ownRank : Color::WHITE);
        }
        // The share comes in ten-thousandths: 2500 scales the bar to 0.25. The clamp keeps a value
        // above 10000 from stretching it beyond its full width.
        row.percent->setScaleX(std::clamp(float(one.damagPercent) / 10000, 0.0f, 1.0f));
    }
}

void DupMultiTraceUI::onExitTapped() { Dup::askToLeave(Dup::dupExit); }
