/*
 * Fills the panels that explain a battlefield: a title and a picture from the table here, and the
 * rules from the activity table. In PVP the larger panel shrinks by itself after ten seconds.
 */
#include "modules/playHall/ui/BattleFieldDescUI.h"

#include "config/ActivityRow.h"
#include "core/utils/Lang.h"
#include "modules/playHall/PlayHall.h"
#include "qkgame/model/util/MapTypeUtil.h"

struct BattlefieldDescription {
    int battlefield, title;
    const char* picture;
};
static constexpr BattlefieldDescription descriptions[] = {
    {ACTIVITY_ID::SWORD_COMPARE, 86672, "map/802/rules.jpg"},
    {ACTIVITY_ID::CAMP, 86673, "map/910/rules.jpg"},
    {ACTIVITY_ID::GUILD_WAR, 86674, "map/910/rules.jpg"},
};

static constexpr double secondsToReadInAFight = 10;

void BattleFieldDescUI::build() {
    btnClose->adjustTouchBox(20);
    btnClose->onClick = [this] { shrink(); };
}

void BattleFieldDescUI::onShow(int battlefield, const WeakRef<DisplayObject>& anchor) {
    // A battlefield without an entry gets empty texts and no picture, and its row in the activity
    // table isn't looked up.
    auto* found = findIn(descriptions, battlefield, &BattlefieldDescription::battlefield);
    labTitle->setString(found ? lang(found->title) : "");
    labRules->setString(found ? lang(conf::activity_all().at(battlefield).activity_dec) : "");
    panDesc->setVisible(found);
    if (found) panDesc->setTexture(found->picture);
    growFrom(anchor);
    if (MapTypeUtil::isInPVP()) after(secondsToReadInAFight, [this] { shrink(); });
}

// Has no such fallback, so the battlefield needs a row in the activity table.
void BattleFieldRulesUI::onShow(int battlefield) {
    labRules->setString(lang(conf::activity_all().at(battlefield).activity_dec));
}
