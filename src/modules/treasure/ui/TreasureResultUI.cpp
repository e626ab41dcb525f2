/*
 * Presents the answer to a dig: the rewards, a text about a map or a keeper, and a button that
 * confirms or goes on to the next map. onShow copies the answer first, as the other steps read
 * that copy, and chooses the button before the countdown starts, as both share opensNextMap_.
 * Closing starts the fight if a keeper is waiting.
 */
#include "modules/treasure/ui/TreasureResultUI.h"

#include "config/ItemRow.h"
#include "config/MonsterRow.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/Award.h"
#include "modules/onHook/OnHook.h"
#include "qkgame/Pursuits.h"

static constexpr int textKeeperGone = 71102, textKeeperHere = 71113, textLucky = 89373;
static constexpr int textContinue = 71104, textContinuesIn = 71105, textClosesIn = 71106;

void TreasureResultUI::build() {
    cancel->onClick = [this] { onCloseHandler(); };
}

void TreasureResultUI::onShow(const SC_DIG_TREASURE_USE& found) {
    found_ = found;
    showRewards();
    showWhatWasFound();
    chooseButton();
    startCountdown();
}

void TreasureResultUI::showRewards() {
    ItemCells cells = cellsOf(*itemcon, "item");
    float step = cells[1]->getPositionX() - cells[0]->getPositionX();
    std::size_t leftOver = cells.size() - showIn(cells, found_.rewardList).size();
    // Centres the filled cells. With 5 cells, 2 rewards and a step of 80, three cells are left
    // over and the row moves by 120. It is measured from home, so the shifts of several showings
    // don't add up.
    itemcon->setPositionX(itemcon->home().x + float(leftOver) * step / 2);
}

// If there are maps among the rewards, the best one is shown.
void TreasureResultUI::showWhatWasFound() {
    int map = 0;
    for (const Award& reward : found_.rewardList) {
        int thing = reward.itemTId;
        // Relies on the map kinds being numbered without a gap and in rising order, so that the
        // highest number is the best map.
        if (thing >= TreasureDefine::TREASURE_ITEMID && thing <= TreasureDefine::TREASURE_ITEMID_3)
            map = std::max(map, thing);
    }
    bool isGuarded = found_.resultType1 == TREASURE_GUARDED || found_.resultType1 == TREASURE_GUARDED_WELL;
    content->setVisible(isGuarded && map == 0);
    contentCommon->setVisible(!isGuarded && map == 0);
    contentMap->setVisible(map != 0);
    if (const ItemRow* item = conf::item_data().find(map)) lucky->setString(lang(textLucky, item->name));

    const MonsterRow* keeper = conf::monster().find(found_.monster);
    bool isGone = keeper && found_.resultType2 == TREASURE_KEEPER_GONE;
    bossname->setString(isGone ? lang(textKeeperGone, keeper->name, keeper->lv) : lang(textKeeperHere));
}

void TreasureResultUI::chooseButton() {
    bool hasMaps = Treasure::getTreasureTimes() > 0, isGone = found_.resultType2 == TREASURE_KEEPER_GONE;
    bool hasFoundMap = found_.resultType1 == TREASURE_MAP_FOUND;
    bool offersNext = hasMaps && ((isGone && found_.resultType1 != TREASURE_GUARDED_WELL) || hasFoundMap);
    btntxt2->setString(lang(offersNext ? textContinue : texts::confirm));
    // The choice is copied, so the button keeps doing what its text says. onContinueHandler counts
    // the maps again before it opens the next one.
    continueButton->onClick = [this, offersNext] { offersNext ? onContinueHandler() : onCloseHandler(); };
    // The next map mustn't cover a window that the player has opened.
    opensNextMap_ = hasMaps && (isGone || hasFoundMap) && !uiManager().isInAWindow();
}

void TreasureResultUI::startCountdown() {
    setCountdown(*this, TreasureDefine::TREASURE_RESULT_COUNT, [this](int left) {
        continuetxt->setString(lang(opensNextMap_ ? textContinuesIn : textClosesIn, left));
        if (left > 0) return;
        opensNextMap_ ? onContinueHandler() : onCloseHandler();
    });
}

void TreasureResultUI::flyRewards() { flyToBag(cellsOf(*itemcon, "item")); }

void TreasureResultUI::onContinueHandler() {
    // Keeps this object alive to the end of the handler, even if closeUI lets go of it.
    Ref<TreasureResultUI> kept = this;
    // Comes before closing, since the rewards fly off from this window's cells.
    flyRewards();
    closeUI();
    if (Treasure::getTreasureTimes() > 0) uiManager().openUI(Screen::TreasureUI);
}

void TreasureResultUI::onCloseHandler() {
    Ref<TreasureResultUI> kept = this;
    flyRewards();
    closeUI();
    bool mustFight = found_.resultType2 != TREASURE_KEEPER_GONE &&
                     (found_.resultType1 == TREASURE_GUARDED || found_.resultType1 == TREASURE_GUARDED_WELL);
    if (!mustFight) return;
    // The keeper's id is copied because the pursuit may run after this window is gone.
    auto fightKeeper = [keeper = found_.monster] { onHook().startOnHook({}, {{ObjectType::Monster, keeper}}); };
    pursuits().begin({.goOn = fightKeeper, .isShort = true});
}
