/*
 * Fills the notes beside the trace panel and the tower's award preview. WaveNotes picks a gift
 * from the shared dungeon info, shows it and sends the claim when the box is tapped; the note on a
 * finished wave shares the space, so its position depends on whether the gift is visible.
 * TowerPreview works by itself and reports whether it has an award to show.
 */
#include "modules/dup/trace/TraceNotes.h"

#include "config/ItemRow.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "modules/dup/Dup.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr int textWaveOver = 100185, textWaveExp = 100181, textGiftOf = 100182;
static constexpr int textTapToTake = 100183, textGiftAfter = 89346;
static constexpr int textFloorsAway = 132065, textOnThisFloor = 132066;
static constexpr float noteFade = 0.3f, secondsOfWaveNote = 3, secondsOfGiftNote = 5;

static void fadeIn(DisplayObject& note) {
    // A fade-out still running from an earlier showing would otherwise work against the new
    // fade-in.
    note.stopAllActions();
    note.setCascadeOpacityEnabled(true);
    note.setVisible(true);
    note.setOpacity(0);
    note.runAction(engine::fadeTo(noteFade, 255));
}

void WaveNotes::hide() {
    oneTimesExp->setVisible(false);
    fiveTimesExp->setVisible(false);
}

// The gift takes the upper place, if it is shown.
void WaveNotes::adjustTimesExpPos() {
    const Skin &own = oneTimesExp->getSkin(), &gift = fiveTimesExp->getSkin();
    // Lines up the upper edges when no gift is there: a gift at y 100 with height 120 and a note
    // of height 50 give y 170. Both values come from the skins, so repeated calls don't drift.
    oneTimesExp->setPositionY(isGiftShown() ? own->y : gift->y + gift->height - own->height);
}

void WaveNotes::updateOneTimeExpShow(int wave, std::int64_t exp) {
    waveTitle->setString(lang(textWaveOver, wave));
    exptxt->setString(lang(textWaveExp, exp));
    fadeIn(*oneTimesExp);
    adjustTimesExpPos();
    oneTimesExp->delayCall([this] { oneTimesExp->setVisible(false); }, secondsOfWaveNote);
}

// Shows the highest gift that can be claimed, else the next one to reach.
bool WaveNotes::updateFiveTimesGift() {
    // With blocks of five: if gift 5 is taken and 10 can be claimed, 10 is shown as claimable. If
    // 10 is still locked, reached is 5 and 10 is shown as the next. When all are taken, or the
    // list is empty, the gift is hidden and the result is false.
    int waiting = 0, reached = 0;
    bool isAnyLeft = false;
    for (const ExpWaveAward& gift : dupInfo().expDupInfo.rewardList) {
        if (gift.state == GuildDupAwardState::enableGet) waiting = std::max(waiting, gift.wave);
        if (gift.state != GuildDupAwardState::disenableGet) reached = std::max(reached, gift.wave);
        isAnyLeft |= gift.state != GuildDupAwardState::alreadyGet;
    }
    if (isAnyLeft) showGift(waiting > 0 ? waiting : reached + DupDefine::wavesPerBlock, waiting > 0);
    else fiveTimesExp->setVisible(false);
    // Has to follow the showing or hiding above, as the position is chosen by the gift's
    // visibility.
    adjustTimesExpPos();
    return isAnyLeft;
}

void WaveNotes::showGift(int wave, bool canBeTaken) {
    using namespace engine;
    if (const DupBlockRow* block = conf::dup_exp().find(wave)) showAwardCells(*box, "grid", giftOf(*block));
    giftTitle->setString(lang(textGiftOf, wave));
    tips->setString(canBeTaken ? lang(textTapToTake) : lang(textGiftAfter, wave));
    // Taps on the award cells go to the box, so that they claim the gift.
    box->touchChildren = false;
    box->touchEnabled = canBeTaken;
    onTap(*box, [wave, canBeTaken] {
        if (canBeTaken) network().sendMsg(CS_DUP_EXP_GET_AWARD{DupDefine::EXP_DUP_ID, wave});
    });
    fadeIn(*fiveTimesExp);
    // A gift that can be claimed stays; one not yet reached fades after 5 seconds and is hidden at
    // 5.3, which also turns isGiftShown() false.
    if (canBeTaken) return;
    fiveTimesExp->runAction(sequence(delay(secondsOfGiftNote), fadeTo(noteFade, 0)));
    fiveTimesExp->delayCall([this] { fiveTimesExp->setVisible(false); }, secondsOfGiftNote + noteFade);
}

void WaveNotes::flyGiftToBag() { flyToBag({box->getChild<ItemGrid>("grid1"), box->getChild<ItemGrid>("grid2")}); }

bool TowerPreview::show() {
    constexpr int floorsBeforeChest = 3;
    const StressDupInfo& tower = dupInfo().stressDupIfo;
    const std::vector<TowerFloor>& floors = tower.getChapter(tower.curChapterId);
    // The award is looked up for the fourth floor, index 3, so a chapter needs at least four
    // floors.
    const PressureShowRow* award =
        floors.size() > floorsBeforeChest ? Dup::getPreShowAwardInfo(floors[floorsBeforeChest]) : nullptr;
    if (!award) return false;
    showHighlighted(*model, *award);
    preshow->touchChildren = false;
    onTap(*preshow, [award] { Item::showItemTipUI(award->id); });
    auto firstOpen = std::ranges::find_if(floors, [](auto& floor) { return floor.state != FloorState::passed; });
    // If the first floor not passed has index 1, the award is 2 floors away; at index 3 the result
    // is 0 and the other text is used. When all floors are passed, the search gives the end and
    // the result is negative, with that same text.
    int away = floorsBeforeChest - int(firstOpen - floors.begin());
    btntxt->setString(away > 0 ? lang(textFloorsAway, away) : lang(textOnThisFloor));
    return true;
}
