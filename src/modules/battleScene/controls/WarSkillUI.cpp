/*
 * Offers the skills that a battlefield lends to the player. onShow() builds one button for each
 * skill of the map type, using the skin of warSkill1, and each button carries a WarSkill with its
 * id. updateSkillState() redraws cover and glow when lent skills or the energy `itto` change, and
 * after a use. useSkill() checks everything itself, so a covered button still answers a tap with
 * the reason.
 */
#include "modules/battleScene/controls/WarSkillUI.h"

#include "config/SkillRow.h"
#include "core/base/Stage.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Notch.h"
#include "core/ui/SharedEffects.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/controls/SkillFace.h"
#include "modules/battleScene/frame/CornerSwitch.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/ScreenDefine.h"
#include "qkgame/model/vo/ActorVo.h"

using namespace BattleDefine;

static constexpr int textNotLent = 12359, textLacksEnergy = 12378, textNeedsTarget = 15004, textWrongTarget = 15005;
// the cover shrinks as if 50 energy came in 10 seconds
static constexpr float energySeconds = 10, energyMeanwhile = 50;

struct WarSkillUI::WarSkill : Bound {
    Child<Image> skill{this, "skill"};
    Child<Progress> cd{this, "cd"};
    int skillId = 0;
};

void WarSkillUI::onShow(int mapType) {
    // Emptying the list first lets the places below count from 0 again, and a second onShow()
    // doesn't pile up buttons.
    for (const Ref<Button>& button : std::exchange(buttons_, {})) button->removeFromParent();
    for (int skillId : WarSkillCnf(MapType(mapType))) addButton(skillId, int(buttons_.size()));
    updateSkillState();
    showWithSkills();
    listen<Event::HudCornerSwitch>([this](auto&) { showWithSkills(); });
    listen<Event::PlayerUpdateSkillBuff, Event::PlayerDeleteSkilBuff>(&WarSkillUI::updateSkillState);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::itto)) updateSkillState();
    });
}

// The buttons go up to the right, along the skill buttons.
void WarSkillUI::addButton(int skillId, int place) {
    // Just the skin is copied; `place` gives the name and the position.
    Ref<Button> button = buttons_.emplace_back(create<Button>(warSkill1->getSkin()));
    button->setName("skillItem" + std::to_string(place + 1));
    button->setVisible(true);
    addChild(button);
    float side = button->getContentSize().width;
    // Each place is one side further right and up. With a side of 80, place 0 is 270 from the
    // right edge at height 280, place 1 is 190 from it at height 360, both before the notch shift.
    button->setPosition(Vec2{stage().width() - 270, 240 + side / 2} + Vec2{side, side} * float(place) +
                        notchShift(Notch::Right));

    WarSkill& face = rowOf<WarSkill>(*button);
    face.skillId = skillId;
    face.skill->setSpriteFrameByName(getSkillRoundIconRes(skillId));
    face.cd->setReverseDirection(true);
    // Starts hidden. updateSkillState() looks it up by this name without a check, so it must exist
    // before the first update.
    createEffect(*button, effects::iconLight, "effectAni", Loop::yes)->setVisible(false);
    makeHudButton(*button, [this, skillId] { useSkill(skillId); });
    // The handler belongs to the button. A Ref in it would make the button keep itself alive,
    // hence the plain pointer.
    onHold(*button, BATTLE_UI_SKILL_TIPS_TIME, [button = button.get(), skillId](bool holds) {
        if (holds) showInfoTips(*button, getSkillConfig(skillId).des, {1, 0});
        else hideInfoTips();
    });
}

// The function buttons take the place of these skills, too.
void WarSkillUI::showWithSkills() {
    for (const Ref<Button>& button : buttons_) button->setVisible(BattleUIInterface::isSwitchSkill());
}

void WarSkillUI::updateSkillState() {
    for (const Ref<Button>& button : buttons_) {
        WarSkill& face = rowOf<WarSkill>(*button);
        const SkillRow& row = getSkillConfig(face.skillId);
        bool isLent = master().skills().checkWarSkillExist(face.skillId);
        bool costsEnergy = row.cost_type == WARSKILL_COST_TYPE_ITTO;
        // A lent skill with some other kind of cost keeps its cover and glow as they are. One that
        // isn't lent goes on and is covered completely.
        if (isLent && !costsEnergy && row.cost_type != WARSKILL_COST_TYPE_NIL) continue;

        // With a cost of 100 and 60 energy, 40 are missing and the cover is 40 percent. A free
        // skill lacks nothing and glows as soon as it's lent.
        double lacks = costsEnergy ? std::max(0.0, double(row.cost_value) - double(master().attributes().itto)) : 0;
        button->getChild("effectAni")->setVisible(isLent && lacks == 0);
        face.cd->setPercent(isLent ? percentOf(lacks, row.cost_value) : 100);
        // An estimate until the next update sets the real share. If 80 of 100 are missing, the
        // cover shrinks from 80 to 30 percent; if 40 are missing, to 0.
        if (isLent && lacks > 0)
            face.cd->progressTo(energySeconds, percentOf(std::max(0.0, lacks - energyMeanwhile), row.cost_value));
    }
}

// Any other target type in the table passes both lines, and isCanAttack() alone decides.
static bool suits(const SkillRow& row, const ObjectVo& target) {
    if (row.target == WARSKILL_TARGET_TYPE_MONSTER && target.getAoiType() != ObjectType::Monster) return false;
    if (row.target == WARSKILL_TARGET_TYPE_HERO && target.getAoiType() != ObjectType::Player) return false;
    return sceneProxy().isCanAttack(target.getObjId());
}

void WarSkillUI::useSkill(int skillId) {
    const SkillRow& row = getSkillConfig(skillId);
    // The order of the checks decides which reason the player hears first: not lent, too little
    // energy, no target, wrong target.
    if (!master().skills().checkWarSkillExist(skillId)) return refuse(textNotLent);
    if (row.cost_type == WARSKILL_COST_TYPE_ITTO && master().attributes().itto < row.cost_value)
        return refuse(textLacksEnergy);
    // Skills that don't insist on a target are used without looking at the current one.
    if (row.need_target == WARSKILL_NEED_TARGET_TYPE_MUST) {
        const ActorVo* target = sceneProxy().getPlayerTarget();
        if (!target) return refuse(textNeedsTarget);
        if (!suits(row, *target)) return refuse(textWrongTarget);
    }
    sceneProxy().useSkill(skillId);
    updateSkillState();
}
