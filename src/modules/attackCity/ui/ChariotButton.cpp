/*
 * Swaps the ordinary skill buttons of the main screen for the single chariot button and back, and
 * gives that button the icon for the player's sex.
 */
#include "modules/attackCity/ui/ChariotButton.h"

#include "core/ui/Image.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

void ChariotButton::build() { makeHudButton(*skillchariot, AttackCity::useChariotSkill); }

void ChariotButton::refresh() {
    bool isMan = master().attributes().sex == SEX_MAN;
    skillchariot->getChild<Image>("skill")->setSpriteFrameByName(isMan ? "BattleUI.skill11" : "BattleUI.skill16");
}

void ChariotButton::show(bool on) {
    // The chariot button is itself a child of `skill`, so the others are hidden one by one: hiding
    // their parent would hide it too.
    for (const char* name : {"skill1", "skill2", "skill3", "skill4", "skillromo", "skilljump"}) {
        skill->getChild(name)->setVisible(!on);
    }
    skillchariot->setVisible(on);
}
