/*
 * Lists the conditions for an attack and sends the application. onShow fills the list through
 * onGuildReputationChange, which can run again whenever the reputation changes. The marks in the
 * list do not disable the button, so apply makes its own checks before it sends anything.
 */
#include "modules/attackCity/ui/AttackCityApplyUI.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/attackCity/SiegeScreens.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

namespace {

struct ConditionLine : Bound {
    Child<Label> txtCon{this, "txtCon"};
    Child<DisplayObject> panRight{this, "panRight"}, panError{this, "panError"};
};

}

void AttackCityApplyUI::build() {
    btnApply->onClick = [this] { apply(); };
    btnCancel->onClick = [this] { closeUI(); };
}

void AttackCityApplyUI::onShow() { onGuildReputationChange(); }

void AttackCityApplyUI::onGuildReputationChange() {
    std::vector<AttackCity::Condition> conditions = AttackCity::getApplyConList();
    Control* lines[] = {con1.get(), con2.get(), con3.get(), con4.get()};
    for (std::size_t i = 0; i < std::size(lines); ++i) {
        // Lines without a condition are hidden: with three conditions, con4 disappears.
        lines[i]->setVisible(i < conditions.size());
        if (i >= conditions.size()) continue;
        ConditionLine& line = rowOf<ConditionLine>(*lines[i]);
        bool isMet = conditions[i].isMet;
        line.txtCon->setString(conditions[i].desc);
        line.panRight->setVisible(isMet);
        line.panError->setVisible(!isMet);
    }
}

// The first check that fails decides which refusal the player sees, and nothing is sent. A level
// or reputation exactly equal to the required value passes.
void AttackCityApplyUI::apply() {
    using namespace AttackCityDefine;
    const GuildInfo& guild = guildInfo();
    if (!guild.getHasGuild()) return refuse(STR_NOT_HAS_GUILD);
    if (master().attributes().guildPosition != GUILD_POSITION_MAST) return refuse(STR_ONLY_GUILD_MAST);
    if (guild.getLvl() < monRow().level) return refuse(STR_GUILD_LV_LESS, monRow().level);
    if (attackCityInfo().getMyCamp() == HOLD) return refuse(STR_HOLD_CANNOT_APPLY);
    if (guild.getReputationVal() < monRow().expend) return refuse(STR_REPUTATION_NOT_ENOUGH);
    // The panel stays open if the message could not be sent, so the player can press again.
    if (network().sendMsg(CS_ATTACK_CITY_APPLY{})) closeUI();
}
