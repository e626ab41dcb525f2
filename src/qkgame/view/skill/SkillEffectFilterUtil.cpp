/*
 * Decides whether an effect or blade light may be drawn, by counting those on show against limits
 * from the scene table. Each check first tries the exemption; only if that fails does it take a
 * place, which the matching remove call gives back later. reset() reloads the limits and forgets
 * all counts and exemptions.
 */
#include "qkgame/view/skill/SkillEffectFilterUtil.h"

#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "core/Client.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/model/vo/FigureLookup.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

namespace SkillEffectFilterUtil {

namespace {

constexpr int skillButtons = 4;
// Seconds for which a player stays exempt from the limit after each skill.
constexpr double holdTimes[skillButtons] = {5, 2, 3, 3}, knifeHoldTime = 5;

struct Places {
    int taken = 0, limit = 0;

    bool take() {
        if (taken >= limit) return false;
        ++taken;
        return true;
    }
    // Stops at 0 because exempt effects give back places that they never took: with one counted
    // and one exempt effect, the count goes from 1 to 0 and stays there.
    void giveBack() { taken = std::max(0, taken - 1); }
};

struct Exemption {
    ActorId player{};
    double until = 0;

    // True: the caster is exempt, and stays so for that many seconds.
    bool renew(const ActorSo& caster, double seconds) {
        bool nobodyIsExempt = player == ActorId::None || timers().now() >= until;
        auto* human = dynamic_cast<const HumanFigure*>(&caster.getVo());
        // Figures that aren't human fail the cast, so they can't start an exemption.
        bool isOfOtherSex = human && human->getSex() != master().attributes().sex;
        bool isExempt = nobodyIsExempt ? isOfOtherSex : caster.getObjId() == player;
        // The new end replaces the old one, even if it is earlier: button 1 at second 100 gives
        // 105, then button 2 at 101 gives 103.
        if (isExempt) *this = {caster.getObjId(), timers().now() + seconds};
        return isExempt;
    }
};

struct Filter {
    Exemption effectExemption, knifeExemption;
    Places effects[skillButtons], knives;
};

Filter& filter() { return kept<Filter>(); }

// Turns buttons 1 to 4 into indexes 0 to 3. Call it only after isFilterSkill(), which makes sure
// that the row exists and the index fits the arrays.
int indexOf(int skillId) { return conf::skill().at(skillId).pos - 1; }

}

bool isFilterSkill(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    return skill && skill->pos >= 1 && skill->pos <= skillButtons;
}

bool checkShowEffect(const ActorSo& caster, int skillId) {
    if (!isFilterSkill(skillId)) return true;
    int index = indexOf(skillId);
    return filter().effectExemption.renew(caster, holdTimes[index]) || filter().effects[index].take();
}

void removeOneEffectCount(int skillId) {
    if (isFilterSkill(skillId)) filter().effects[indexOf(skillId)].giveBack();
}

bool checkShowKnifelight(const ActorSo& player) {
    return filter().knifeExemption.renew(player, knifeHoldTime) || filter().knives.take();
}

void removeOneKnifeCount() {
    if (Client::isComplete()) filter().knives.giveBack();  // lights also end when the client shuts down
}

void reset() {
    filter() = {};
    const SceneRow* scene = conf::scene().find(master().getCurMapId());
    if (!scene) return;
    // Buttons beyond the end of a short list keep the limit 0, as do all buttons on a map without
    // a row.
    for (std::size_t i = 0; i < skillButtons && i < scene->exteffectnumlist.size(); ++i) {
        filter().effects[i].limit = scene->exteffectnumlist[i];
    }
    // Blade lights borrow the limit of button 1 but are counted apart.
    filter().knives.limit = filter().effects[0].limit;
}

}
