/*
 * Presents marriage to the player: the steps, the conditions, and the ring, title, costume and
 * power it brings. build() writes the fixed texts and creates the figure and the power display,
 * which onShow() then fills. The button leaves the page through goToNpc(), which sends the player
 * to the wedding NPC.
 */
#include "modules/marry/ui/MarryShowUI.h"

#include "core/utils/ColorText.h"
#include "modules/char/Char.h"
#include "modules/item/Item.h"
#include "modules/marry/Marry.h"
#include "modules/marry/ui/MarryMainUI.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/title/Title.h"

static constexpr int textFlowTitle = 132054, textWelfareTitle = 132055, textConditionTitle = 132056, textGo = 132057;
static constexpr int textFlow = 120308, textWhoMayMarry = 120309;

void MarryShowUI::build() {
    using namespace MarryDefine;
    flowTitle->setString(lang(textFlowTitle));
    welfareTitle->setString(lang(textWelfareTitle));
    conditionTitle->setString(lang(textConditionTitle));
    for (RichText* text : {flow.get(), conditions.get()}) text->setVerticalSpace(10);
    flow->setString(lang(textFlow));
    conditions->setString(richLang(textWhoMayMarry, MARRY_LEVEL_CONDITION(), MARRY_FOVAR_CONDITION()));
    go->setString(lang(textGo));
    go->onClick = [this] { goToNpc(); };

    fight_ = createFightEffectWithAdjustCenter(*fightLabel, 0.8f);
    figure_ = figurePlace->add(createFigurePortrait());
    figure_->moveToCenter();
}

void MarryShowUI::onShow() {
    using namespace MarryDefine;
    ring->setIcon(MARRY_WEDDING_RING_ID);
    Item::showName(*ringName, MARRY_WEDDING_RING_ID);
    // Wedding types count from 1 and the array from 0, so this picks the title of the highest
    // type: with 3 types it would be index 2.
    Title::showPicture(*title, MARRY_TITLE_ID[weddingTypes - 1]);
    figure_->updateFigure(dressOf(isMan()));
    Item::showName(*dressName, dressOf(isMan()));
    fight_.setString(promisedPower());
}

void MarryShowUI::goToNpc() {
    // Checked before anything closes, so a player who is refused stays on the page.
    if (!Marry::hasMarriageLevelOrSay()) return;
    window.closeUI();
    uiManager().closeSilently(Screen::CharUI);
    constexpr bool flies = true;
    sceneProxy().talkNpc(MarryDefine::MARRY_NPC_MAP, MarryDefine::MARRY_NPC, flies);
}
