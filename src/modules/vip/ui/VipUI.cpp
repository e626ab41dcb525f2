/*
 * Runs the VIP screen: one page per level, tabs and arrows to turn them, and buttons that ask the
 * server for the one-time and weekly gifts. Tab choices and page flips go through turnTo() to
 * selectPage(), which records selectedPage_, fills the page with showPage() and plays its
 * entrance. A VipStateChange refills the selected page without turning it. A claim stores its
 * level in claimPage_ before the request goes out, and the event of the answer leads to
 * showNextClaim(), which may move on to another page with a gift.
 */
#include "modules/vip/ui/VipUI.h"

#include "config/AwardRow.h"
#include "config/ItemRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "core/ui/Pieces.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/Award.h"
#include "modules/item/Tips.h"
#include "modules/master/Figures.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textOnceGift = 100549, textLevelTooLow = 100550, textTaken = 100551;
static constexpr int textNoWeekTaken = 50161011;
static constexpr int textWeekTaken = 100552, textWeekCount = 100553, textWeekGift = 100554, textTake = 86301;
static constexpr int textTitle = 133200, textRecharge = 130830, textMore = 100970, textMoreButton = 100971;
static constexpr int showcaseWeapon = 10001;
static constexpr float fadeSeconds = 0.3f, cellFadeSeconds = 0.05f, secondsOfATurn = 40;

struct Treasure {
    int effect;    // 0: a costume, shown on a figure
    bool isSword;  // a spirit of the sword pool: it floats, and has its own picture here
    int fight;     // the power that it gives; 0: a picture tells its effect
};
static constexpr int largeSwordOffset = 100;  // added to a spirit's effect id: its large picture
// Indexed by level - 1, so the order of the entries matters. The fourth entry, for example, makes
// level 4 show a costume with a power of 2595, while level 1 has a power of 0 and shows a picture
// instead.
static constexpr Treasure treasures[] = {
    {34307, true, 0},    {34300, true, 1000}, {36006, false, 0},    {0, false, 2595},     {36705, false, 8650},
    {34302, true, 8000}, {34303, true, 8000}, {34304, true, 16000}, {34305, true, 18750}, {34306, true, 32000},
};

// The smaller of the two tables sets the number of pages, so treasures[row.id - 1] stays in range.
// With 12 configured levels and the 10 treasures above there are 10 pages; with 8 configured
// levels there are 8.
static int highestLevel() { return int(std::min(conf::vip_data().rows().size(), std::size(treasures))); }

// The second entry is for women and the first for everyone else. A row with a single entry gives
// that one to both, and a row with none gives 0.
static int bestItemOf(const VipRow& row) {
    bool isWomans = row.best.size() > 1 && master().attributes().sex == SEX_WOMAN;
    return row.best.empty() ? 0 : row.best[isWomans ? 1 : 0];
}

void VipUI::build() {
    bar_.bind(*this, "the VIP bar");
    titleTxt->setString(lang(textTitle));
    btnRecharge->setString(lang(textRecharge));
    content->setUnitNum(highestLevel());
    content->on<Event::FlipUnitEvent>([this](const Event::FlipUnitEvent& flip) { turnTo(flip.currentUnit); });
    for (int level = 1; level <= highestLevel(); ++level) {
        auto tab = tabCon->getChild<RadioButton>("tab" + std::to_string(level));
        tab->setData(level);
        tab->setString("VIP" + std::to_string(level));
        // Pushed in ascending order of level, because selectPage() finds the tab of a level at
        // index level - 1.
        tabs_.push_back(tab);
    }
    tabCon->onChange = [this](RadioButton& tab) { turnTo(tab.getData<int>()); };
    btnLeft->onClick = [this] { content->prePage(); };
    btnRight->onClick = [this] { content->nextPage(); };
    btnRecharge->onClick = [this] {
        master().openRechargeUI();
        // Stays open if recharging was refused, or while the list of goods is on its way.
        if (uiManager().getFrontUI() != this) closeUI();
    };
    listen<Event::VipOnceAwardGot>(&VipUI::onGetOnceAward);
    listen<Event::VipWeekAwardGot>(&VipUI::showNextClaim);
}

void VipUI::onShow(int level) {
    // Makes getDefaultPage() start from the player's own level instead of the page that was left
    // selected when the screen was last open.
    selectedPage_ = 0;
    bar_.refresh();
    refreshTabs();
    // A page must be selected before the listener for VipStateChange is added, since refresh()
    // passes selectedPage_ on as a level, and 0 has no page.
    selectPage(level >= 1 && level <= highestLevel() ? level : getDefaultPage());
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
    listen<Event::VipStateChange>(&VipUI::refresh);
    // VIP 0 has no page, so it goes to page 1. This calls selectPage() and not turnTo(), because
    // the page must be filled again even if it is already the selected one.
    listen<Event::PlayerVipExpUpdate>([this](auto&) { selectPage(std::max(1, vipInfo().getVipLv())); });
}

void VipUI::onHide() { commonUI().removeCoinBarUI(*this); }

// Keeps the page where it is and doesn't replay its entrance, unlike selectPage().
void VipUI::refresh() {
    bar_.refresh();
    refreshTabs();
    showPage(selectedPage_);
}

void VipUI::refreshTabs() {
    for (RadioButton* tab : tabs_)
        commonUI().setRedDot(*tab, vipInfo().checkVipLvAwardState(tab->getData<int>()), -4, -2);
}

// The current page, at first that of the player's VIP level. If it has nothing to claim, the lowest one that has.
int VipUI::getDefaultPage() const {
    // The clamp turns VIP 0 into page 1, and VIP 12 into page 10 if there are 10 pages. After a
    // claim selectedPage_ is set, so a page whose other gift is still waiting is kept.
    int level = vipInfo().getVipLv(), start = selectedPage_ ? selectedPage_ : std::clamp(level, 1, highestLevel());
    if (vipInfo().checkVipLvAwardState(start)) return start;
    // Stops at the player's own level, as the gifts above it can't be claimed yet. At VIP 5 with
    // gifts left at levels 2 and 4, and none on the starting page, the result is 2.
    for (int lower = 1; lower <= std::min(level, highestLevel()); ++lower) {
        if (vipInfo().checkVipLvAwardState(lower)) return lower;
    }
    return start;
}

// Breaks the circle between the page view, the tabs and selectPage(): an event about a page that
// is already selected ends here.
void VipUI::turnTo(int level) {
    if (level != selectedPage_) selectPage(level);
}

void VipUI::selectPage(int level) {
    if (level < 1 || level > highestLevel()) return;
    // Set before the page view and the tab are touched, so that if they report the change,
    // turnTo() sees that nothing is left to do.
    selectedPage_ = level;
    // After a swipe or an arrow the page view is already at this level and needn't be moved again.
    if (content->currentUnit() != level) content->selectUnit(level, 0);
    tabs_[std::size_t(level - 1)]->setSelected(true);
    btnLeft->setVisible(level > 1);
    btnRight->setVisible(level < highestLevel());
    showPage(level);
    // a swipe pulls in an empty page, which is filled afterwards
    for (int other = 1; other <= highestLevel(); ++other) {
        content->unit(other)->getChild("panContainer")->setVisible(other == level);
    }
    // Comes after showPage(), because the entrance skips the gift cells that are hidden, and that
    // depends on this level's gift.
    playEntrance(page(level));
}

// If the player has turned the page before the answer arrived, the page stays.
void VipUI::showNextClaim() {
    refreshTabs();
    showPage(selectedPage_);
    // A claim on page 3 moves on only if page 3 has nothing more to claim; otherwise
    // getDefaultPage() returns 3 and turnTo() does nothing.
    if (claimPage_ == selectedPage_) turnTo(getDefaultPage());
}

// ---- a level's page

VipUI::Page& VipUI::page(int level) {
    auto& container = *content->unit(level)->getChild<Control>("panContainer");
    return rowOf<Page>(container);
}

void VipUI::showPage(int level) {
    const VipRow& row = conf::vip_data().at(level);
    Page& shown = page(level);
    showBest(shown, row);
    showPrivilege(*shown.vipPrivilege1, row, 1);
    showPrivilege(*shown.vipPrivilege2, row, 2);
    showOnceGift(shown, row);
    showWeekGift(shown, row);
    shown.btnMore->setString(lang(textMoreButton));
    // The handler keeps a reference to the config row and a plain pointer to the button, so both
    // must outlive it. It is replaced each time the page is filled.
    shown.btnMore->onClick = [&row, button = shown.btnMore.get()] {
        showHelp(lang(textMore, row.id), lang(row.tips), button);
    };
}

void VipUI::showBest(Page& page, const VipRow& row) {
    const Treasure& treasure = treasures[row.id - 1];
    onTap(*page.vipBestPrivilege, [item = bestItemOf(row)] { Item::showItemTipUI(item); });
    // The rest is built once per page. A child named "treasure" marks it as done, so refilling the
    // page doesn't stack a second model on the stage or start the rays again. The tap handler
    // above is set each time.
    if (page.stage->getChild("treasure")) return;
    std::string number = std::to_string(row.id);
    showCaption(*page.titleImg, "VipTitleImg.v" + number + "_title");
    page.fight->setVisible(treasure.fight > 0);
    page.effectImg->setVisible(treasure.fight == 0);
    if (treasure.fight > 0) page.fightNum->setString(std::to_string(treasure.fight));
    else showCaption(*page.effectImg, "VipTitleImg.v" + number + "_effect");
    rotate(*page.rays, secondsOfATurn);
    if (treasure.effect == 0) {
        Ref<FigurePortrait> figure = createFigurePortrait();
        // This name is what the check above looks for; without it, each refresh would add another
        // figure.
        figure->setName("treasure");
        page.stage->addChild(figure);
        figure->updateFigure(bestItemOf(row), showcaseWeapon);
        figure->setScale(0.74f);  // fits between the title and the power
        return figure->setPosition(page.stage->centerInner() + Vec2{0, -24});
    }
    // Level 1 is a sword spirit, so 100 is added to its figure number to get the large picture.
    // Level 3 isn't one and uses its figure number unchanged.
    int picture = innerArtFigure(treasure.effect) + (treasure.isSword ? largeSwordOffset : 0);
    Ref<EffectAnimation> model = page.stage->add(EffectManager::createEffectById("treasure", picture));
    model->setPosition(page.stage->centerInner() + Vec2{0, treasure.isSword ? -136.0f : -95.0f});
    model->setScale(treasure.isSword ? 1 : 0.6f);
    model->playAnimation(Loop::yes);
    if (treasure.isSword) showUpAndDownAct(*model);
}

// A privilege with one entry names an item. With two, it has a help text's title and content.
void VipUI::showPrivilege(Control& place, const VipRow& row, int number) {
    const std::vector<std::string>& privileges = number == 1 ? row.privilege1_des : row.privilege2_des;
    Privilege& privilege = rowOf<Privilege>(place);
    // The second privilege of VIP 3, for example, uses the picture whose name ends in
    // "vip3_2.jpg".
    privilege.picture->setTexture("ui/qk/qkjpg/qk.jpg.vip" + std::to_string(row.id) + "_" + std::to_string(number) +
                                  ".jpg");
    place.setVisible(!privileges.empty());
    if (privileges.empty()) return;
    if (privileges.size() > 1) {
        privilege.name->setString(privileges[0]);
        // Copies the texts into the handler, so that it doesn't depend on the row later.
        onTap(place, [privileges, node = &place] { showHelp(privileges[0], privileges[1], node); });
    } else {
        // Text that isn't a number gives 0. If no item has the resulting id, the name stays blank.
        int item = std::atoi(privileges[0].c_str());
        const ItemRow* thing = conf::item_data().find(item);
        privilege.name->setString(thing ? thing->name : "");
        onTap(place, [item] { Item::showItemTipUI(item); });
    }
}

// The server adds a costume to one level's gift.
static Awards onceGiftOf(const VipRow& row) {
    // Only the first entry of once_award is used; a level without one starts from an empty gift.
    Awards gift = row.once_award.empty() ? Awards() : conf::awardsOf(row.once_award.front());
    if (row.id != vipLevelOfCostume) return gift;
    // Moves the first award to the end before the costume takes the front: A, B, C becomes B, C, A
    // and then costume, B, C, A. An empty gift must be skipped, as begin() + 1 would lie past its
    // end.
    if (!gift.empty()) std::ranges::rotate(gift, gift.begin() + 1);
    gift.insert(gift.begin(), {.itemTId = bestItemOf(row)});
    return gift;
}

void VipUI::showOnceGift(Page& page, const VipRow& row) {
    for (ItemGrid* cell : showIn(cellsOf(*page.normalGift, "item"), onceGiftOf(row))) {
        // The label is also written for awards without a time limit, which clears what an earlier
        // filling may have left there.
        cell->setRightTopLabel(cell->shown().validTime > 0 ? lang(texts::limited) : "");
    }
    rowOf<Gift>(*page.normalGift).title->setString(lang(textOnceGift, row.id));
    showGiftButton(*page.normalGift, row.id, vipInfo().checkOnceAwardGet(row.id), lang(texts::claim),
                   [this, level = row.id] {
        // Both are noted before sending, since the player may turn the page before the answer
        // comes. onGetOnceAward() uses up requestedLevel_, and showNextClaim() compares claimPage_
        // with the page then selected.
        requestedLevel_ = claimPage_ = level;
        network().sendMsg(CS_VIP_ONCE_AWARD{level});
    });
}

void VipUI::showWeekGift(Page& page, const VipRow& row) {
    rowOf<Gift>(*page.weekGift).title->setString(lang(textWeekGift, row.id));
    page.weekNote->setVisible(vipInfo().getVipLv() > 0);
    int taken = vipInfo().getWeekAwardLv();
    page.weekNote->setString(taken == 0 ? lang(textNoWeekTaken, vipInfo().getVipLv())
                                        : lang(textWeekTaken, taken, vipInfo().getVipLv()));
    page.weekCount->setString(lang(textWeekCount, row.id, row.week_gift_count));
    page.weekItem->setIcon(row.week_item);
    // The weekly gift is tracked as one level, not per page: once the gift of level 3 is taken,
    // pages 1 to 3 count as taken, while page 4 can still be claimed by a player of VIP 4 or
    // higher.
    showGiftButton(*page.weekGift, row.id, row.id <= vipInfo().getWeekAwardLv(), lang(textTake),
                   [this, level = row.id] {
        claimPage_ = level;
        network().sendMsg(CS_VIP_WEEK_AWARD{level});
    });
}

void VipUI::showGiftButton(Control& gift, int level, bool isTaken, const std::string& caption, Call<void()> take) {
    Gift& nodes = rowOf<Gift>(gift);
    bool isReady = !isTaken && level <= vipInfo().getVipLv();
    nodes.imgGet->setVisible(isTaken);
    nodes.btnGet->setVisible(!isTaken);
    nodes.btnGet->setString(caption);
    nodes.btnGet->onClick = std::move(take);
    // The reason for a refusal is worked out at the tap, from the VIP level at that moment. At VIP
    // 3, the button of level 5 answers that the level is too low.
    if (isReady) enable(*nodes.btnGet);
    else disable(*nodes.btnGet, [level] { refuse(vipInfo().getVipLv() < level ? textLevelTooLow : textTaken, level); });
    showBtnEffect(*nodes.btnGet, effects::claimLight, isReady);
}

void VipUI::playEntrance(Page& page) {
    for (Control* part : {page.vipBestPrivilege.get(), page.vipPrivilege1.get(), page.vipPrivilege2.get()}) {
        actItemShowWithDelay_FadeTo(*part, 0, 0, fadeSeconds);
    }
    int place = 0;
    for (ItemGrid* cell : cellsOf(*page.normalGift, "item")) {
        // Counts hidden cells too, so that a cell's turn in the entrance depends on its slot and
        // not on how many are visible before it.
        ++place;
        if (cell->isVisible()) actItemShowWithDelay_FadeTo(*cell, place, cellFadeSeconds, cellFadeSeconds);
    }
    actItemShowWithDelay_FadeTo(*page.weekItem, 0, 0, fadeSeconds);
}

void VipUI::onGetOnceAward() {
    // Taking the level also resets it, so an answer without a request before it shows no awards.
    const VipRow* row = conf::vip_data().find(std::exchange(requestedLevel_, 0));
    if (row && row->id == selectedPage_ && !row->once_award.empty()) {
        showAwards({.awards = onceGiftOf(*row)});
    }
    // Must come after the check above: it may turn the page, and selectedPage_ would then no
    // longer match the claimed level.
    showNextClaim();
}
