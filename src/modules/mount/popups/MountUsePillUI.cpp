/*
 * Lets the player use one pill per tap and keeps the counts on screen current. onShow stores the
 * line, the pill kind and the item and draws everything once. After that events do the work: a
 * line refresh redraws the pills taken, a bag refresh the stock, and the two pill events also
 * announce the gain. A tap itself only sends a request or a refusal.
 */
#include "modules/mount/popups/MountUsePillUI.h"

#include "config/GrowthLineRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountAttributes.h"
#include "protocol/ItemProtocol.h"

// Text ids for one pill kind. The text for describe takes the line's name, and the one for cost
// takes the coloured count.
struct PillTexts {
    int title, describe, taken, cost;
};
static constexpr PillTexts ofAptitude{111218, 111216, 111220, 111222}, ofGrowth{111219, 111217, 111221, 111223};

void MountUsePillUI::build() {
    btnUse->onClick = [this] { use(); };
}

void MountUsePillUI::onShow(MountType type, Mount::Pill pill, int itemTId) {
    type_ = type;
    pill_ = pill;
    itemTId_ = itemTId;
    // Stays at the count found on opening; updateInfo compares with it to tell whether a pill has
    // been taken since.
    takenBefore_ = MountLogic::getPillCount(type, pill).used;
    listen<Event::MountUIRefresh>(&MountUsePillUI::showTaken);
    listen<Event::BagRefresh>(&MountUsePillUI::showOwned);
    listen<Event::MountUIUpdateAptiTimes, Event::MountUIUpdateNeidianTimes>(&MountUsePillUI::updateInfo);

    const PillTexts& texts = isAptitudePill() ? ofAptitude : ofGrowth;
    title->setString(lang(texts.title));
    describe->setString(lang(texts.describe, lang(MountDefine::kindOf(type).name)));
    caption->setString(lang(texts.taken));
    cell->setIcon(itemTId);
    Item::showName(*name, itemTId);
    gain->setVisible(false);
    showTaken();
    showOwned();
}

// A growth pill adds half a percent, so 7 pills make 3.5%. An aptitude pill adds the table's value
// for the line: at 20 each, 7 pills make 140.
std::string MountUsePillUI::effectOf(int pills) const {
    constexpr double percentOfGrowthPill = 0.5;
    if (!isAptitudePill()) return numberText(percentOfGrowthPill * pills) + "%";
    return std::to_string(conf::apti_attr().at(type_).value * pills);
}

void MountUsePillUI::showTaken() {
    constexpr int textAptitudeGives = 111224, textGrowthGives = 111225;
    auto [used, max] = MountLogic::getPillCount(type_, pill_);
    std::string attribute = MountAttributes::getPropertyStrByType(conf::apti_attr().at(type_).key);
    number->setString(std::to_string(used) + "/" + std::to_string(max));
    // A maximum of 0 shows an empty bar instead of dividing by zero, and a count above the maximum
    // stops at 100. 3 of 8 gives 37.5.
    progressBar->setPercent(max > 0 ? std::min(100.0, 100.0 * used / max) : 0);
    property->setString(isAptitudePill() ? lang(textAptitudeGives, attribute, effectOf(used))
                                         : lang(textGrowthGives, effectOf(used)));
}

void MountUsePillUI::showOwned() {
    std::int64_t owned = Bag::getCntByItemTId(itemTId_);
    Markup count = rt::color(owned > 0 ? Color{0x30, 0xf6, 0x02} : Color{255, 0, 0}, std::to_string(owned) + "/1");
    consume->setString(richLang((isAptitudePill() ? ofAptitude : ofGrowth).cost, count));
    if (owned > 0) enable(*btnUse);
    else disable(*btnUse, [this] { use(); });  // a tap says that there is none
}

// Shows the sum of all pills' effects and, for a moment, the last pill's gain beside it.
void MountUsePillUI::updateInfo() {
    constexpr float gainShows = 3, gap = 10;
    showTaken();
    // Drops the hiding still due from the previous pill, which would otherwise cut the new gain's
    // three seconds short.
    gain->stopAllActions();
    gain->setVisible(MountLogic::getPillCount(type_, pill_).used > takenBefore_);
    if (!gain->isVisible()) return;
    // The gain sits to the right of the sum, so showTaken must have set the sum's new text before
    // its width is read.
    Rect sum = property->getBoundingBox();
    gain->setPositionX(sum.x + sum.width + gap);
    addNumber->setString(effectOf(1));
    gain->delayCall([this] { gain->setVisible(false); }, gainShows);
    audioEngineManager().playEffect(Sound::ITEM_LEVEL_UP);
}

void MountUsePillUI::use() {
    constexpr int textHasNone = 111226;
    // Counts again at the tap; the enabled and the disabled button both lead here.
    if (Bag::getCntByItemTId(itemTId_) > 0) network().sendMsg(CS_USE_BY_TID{itemTId_, 1, 0});
    else refuse(textHasNone, Item::getItemName(itemTId_));
}
