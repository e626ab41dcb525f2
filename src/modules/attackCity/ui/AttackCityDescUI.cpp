/*
 * Explains the siege and shows on a small map which towers still stand. While the panel is open it
 * asks for the tower states at once and then every five seconds. initMiniMap redraws the map from
 * a list of towers and can be called repeatedly.
 */
#include "modules/attackCity/ui/AttackCityDescUI.h"

#include "core/frames/Painting.h"
#include "core/net/Network.h"
#include "modules/attackCity/AttackCityDefine.h"
#include "modules/funcOpen/FuncOpen.h"
#include "platform/engine/Action.h"

static constexpr int textLevel = 6100, textConditions = 6101, textCondition = 6102, textRules = 6103, textRule = 6104;
static constexpr double secondsBetweenRequests = 5;

void AttackCityDescUI::build() {
    Painting::createIn(*panBg)->showPicture("map/910/910.jpg");
    // No states are known yet, so the empty list shows each tower as standing and marks none.
    initMiniMap({});
    panArrowTower->eachChild([](DisplayObject& tower) { tower.setVisible(false); });
}

void AttackCityDescUI::onShow() {
    txtOpenLv->setString(lang(textLevel, FuncOpen::getSysFuncOpenLv(ATTACK_CITY)));
    txtOpenConTitle->setString(lang(textConditions));
    txtPlayDes->setString(lang(textRules));
    rtOpenCon->setString(lang(textCondition));
    rtDes->setString(lang(textRule));
    auto ask = [] { network().sendMsg(CS_ATTACK_CITY_ARROW_STATE{}); };
    ask();
    every(secondsBetweenRequests, ask);
}

void AttackCityDescUI::initMiniMap(const std::vector<SiegeTower>& towers) {
    using namespace engine;
    // Treating the next tower as already found keeps the attack mark off when the list is empty.
    bool isNextFound = towers.empty();
    int number = 0;
    for (TowerPoint point : AttackCityDefine::towerPoints()) {
        Control& tower = *panArrowTower->find<Control>("arrowTower" + std::to_string(++number));
        // Towers are matched by position, and one that is not in the list counts as standing. With
        // states 1, 0, 0 the first is hidden, the second gets the attack mark and the third is
        // shown plain.
        auto* state = findIf(towers, [&](const SiegeTower& one) { return one.posX == point.x && one.posY == point.y; });
        bool stands = !state || state->state == 0;
        bool isNext = stands && !isNextFound;
        if (isNext) isNextFound = true;
        tower.setVisible(stands);
        DisplayObject& attack = *tower.find("imgAttack");
        // A previous call may have left the mark blinking and half faded, so it is stopped and
        // made opaque before the blink starts afresh.
        attack.stopAllActions();
        attack.setOpacity(255);
        attack.setVisible(isNext);
        if (isNext) attack.runAction(repeatForever(sequence(fadeOut(1), fadeIn(1))));
    }
}
