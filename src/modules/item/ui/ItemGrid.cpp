/*
 * Draws an item in a cell as a stack of named children, which setMark and setText create on first
 * use and afterwards hide or update. The show methods go through setIcon, which resets the item's
 * data and redraws icon, quality, rank and expiry; count and small lock follow. A tap runs onTap,
 * or opens the tip for the unit the cell remembers. The functions at the end find, fill and centre
 * whole rows of cells.
 */
#include "modules/item/ui/ItemGrid.h"

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/base/WidgetFactory.h"
#include "core/ui/Flights.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Motions.h"
#include "core/utils/Clock.h"
#include "core/utils/Common.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "protocol/BagProtocol.h"

static const WidgetKind itemGrid = widgetKind<ItemGrid>("ItemGrid");
static const WidgetKind featureGrid = widgetKind<FeatureGrid>("FeatureGrid");

static constexpr int textStepOfCell = 50137011, textLevelOfCell = 50137012;
static constexpr float usualSize = 76, textSize = 18;
static constexpr float minTextSize = 16;         // texts shrink with the cell, but stay readable
static constexpr float minForRank = 48;          // smaller cells show no rank, as it would hide the icon
static constexpr float besideEachOther = 0.84f;  // scale of the texts in the upper corners if there are two
static constexpr int shinesFrom = 4;             // orange
static constexpr Color outline{36, 18, 31}, gold{241, 207, 134}, jade{143, 227, 181};

// A child that is created when needed: lists have hundreds of cells, and most cells need only two or three marks.
struct ItemGrid::Mark {
    // The name is the key by which a cell finds the child again, so it must be unique within the
    // cell. An empty frame means that the caller supplies the picture, or that the mark is a text.
    const char *name, *frame;
    int z;
    // this corner of the mark lies on the same corner of the cell, moved inwards by `inset`
    Vec2 corner = {0.5f, 0.5f}, inset = {};
};

namespace {

constexpr ItemGrid::Mark quality{"quality", "", 1}, icon{"icon", "", 3}, shine{"colorEffect", "cell.shine", 2},
    forbid{"forbid", "cell.forbid", 4}, plus{"plus", "sign.plus", 5}, lock{"lock", "qk.img.lockicon", 5},
    outDate{"outDate", "sign.expired", 6}, chosenMark{"chosen", "cell.chosen", 7},
    smallLock{"smallLock", "sign.lock", 8, {0, 0}, {2, 3}},
    smallPlus{"smallPlus", "sign.plus.small", 8, {0, 0}, {3, 3}}, lvup{"lvup", "sign.up", 8, {1, 0.5f}, {-2, 0}},
    buy{"buy", "sign.buy", 8, {1, 0}, {2, 2}}, ticked{"tick", "check.on", 9, {1, 1}, {-4, -4}};
constexpr ItemGrid::Mark count{"cnt", "", 10, {1, 0}, {6, 2}}, stepText{"step", "", 10, {0, 1}, {5, 2}},
    rightTop{"rtLabel", "", 10, {1, 1}, {5, 2}}, lockLevel{"lockLevel", "", 10, {0.5f, 0}, {0, 2}};

// Needs a child that already has its parent. The inset counts inwards from a right or upper edge
// as well, so a negative one sticks out there. For example, the count's {6, 2} in a cell 38 wide
// (unit 0.5) gives 3 to the left and 1 up.
void put(DisplayObject& child, const ItemGrid::Mark& mark, float unit) {
    Vec2 inward{mark.corner.x == 1 ? -mark.inset.x : mark.inset.x, mark.corner.y == 1 ? -mark.inset.y : mark.inset.y};
    child.setAnchorPoint(mark.corner.x, mark.corner.y);
    child.setPosition(child.getParent()->innerPoint(mark.corner.x, mark.corner.y) + inward * unit);
    child.setScale(unit);
}

}

ItemGrid::ItemGrid(Skin skin) : Control(std::move(skin)) { touchChildren = false; }

void ItemGrid::init() {
    Control::init();
    bindClickEvent(*this, [this](const TouchRecord&) {
        // Runs a copy, so the handler may replace or clear onTap while it is running.
        if (Call<void()> own = onTap) own();
        else showTip();
    });
}

void ItemGrid::onClear() {
    onTap = {};
    Control::onClear();
}

// The scale against a cell 76 wide: 38 gives 0.5. A cell without a width counts as 1, so its marks
// don't get scale 0.
float ItemGrid::unit() const { return getContentSize().width > 0 ? getContentSize().width / usualSize : 1; }

// Returns the picture only if it is switched on. Switching off hides an existing picture and never
// creates one. Place and scale are set at creation only; callers that want another scale, such as
// setIconScale and setLock, set it after this call.
DisplayObject* ItemGrid::setMark(const Mark& mark, bool on, const std::string& frame) {
    Image* picture = getChild<Image>(mark.name);
    if (picture) picture->setVisible(on);
    if (!on) return nullptr;
    if (!picture) {
        picture = static_cast<Image*>(
            addChild(Image::createWithFrame(mark.name, frame.empty() ? mark.frame : frame), mark.z).get());
        put(*picture, mark, unit());
    } else if (!frame.empty()) {
        picture->setSpriteFrameByName(frame);
        picture->setFrameSize();
    }
    return picture;
}

void ItemGrid::setText(const Mark& place, const std::string& text, Color color, const std::string& font) {
    Label* label = getChild<Label>(place.name);
    // An empty text needs no label, which saves a child in cells that never show one.
    if (!label && text.empty()) return;
    if (!label) {
        label = static_cast<Label*>(addChild(Label::createWithText(place.name, "", textSize), place.z).get());
        label->enableStroke(outline, 2);
    }
    label->setFontName(font);
    // A label with its own font gets white, which leaves the colours of painted digits as they
    // are.
    label->setFontColor(font.empty() ? color : Color{255, 255, 255});
    label->setString(text);
    label->setVisible(!text.empty());
    // Also resets the scale, so an earlier shrinking by setIcon or by a longer text doesn't add
    // up.
    put(*label, place, unit());
    if (text.empty()) return;
    Size size = label->getContentSize();  // shrinks long numbers and painted digits
    float wanted = std::max(unit(), minTextSize / textSize);
    // The smallest of three limits: the wanted scale, 66 of the cell's 76 units in width, and a
    // height of 26 at the wanted scale. A text 110 wide in a cell of usual size gets 66 / 110 =
    // 0.6. In a cell 38 wide, a short text stays at 16 / 18 = 0.89 instead of 0.5.
    label->setScale(std::min({wanted, unit() * (usualSize - 10) / size.width, wanted * 26 / size.height}));
}

// ---- content

// A piece's step or a stone's level, because many stones have the same picture.
static std::string rankOf(int itemTId, int step) {
    if (step > 0) return lang(textStepOfCell, step);
    const StoneRow* stone = Item::getStoneAttr(itemTId);
    return stone ? lang(textLevelOfCell, stone->lvl) : "";
}

// Starts a new item but keeps the old count, so callers set the count afterwards. An itemTId of 0
// hides the icon; an unknown one is reported once and shows neither rank nor strength.
void ItemGrid::setIcon(int itemTId, float scale, int step, int strength, std::int64_t validTime) {
    shown_ = {itemTId, shown_.cnt, step, strength, validTime};
    itemId_ = 0;
    // Otherwise a tap would still open the tip of the previous piece.
    piece_ = nullptr;
    const ItemRow* item = conf::item_data().find(itemTId);
    if (itemTId && !item) warnOnce("no item " + std::to_string(itemTId));
    setMark(icon, itemTId != 0, Item::getItemIcon(itemTId));
    setIconScale(scale);
    setQualityColor(Item::getShownColor(itemTId, step, strength));
    setStep(item && getContentSize().width >= minForRank ? rankOf(itemTId, step) : "");
    setRightTopLabel(item && strength > 0 ? "+" + std::to_string(strength) : "", jade);
    // After both texts are set, because setText resets their scale. The step's label can be
    // missing, as small cells don't create it.
    if (step > 0 && strength > 0) {
        for (const Mark* corner : {&stepText, &rightTop}) {
            if (DisplayObject* text = getChild(corner->name)) text->setScale(text->getScale() * besideEachOther);
        }
    }
    refreshOutDateState();
}

void ItemGrid::show(const Award& award) {
    setIcon(award.itemTId, 1, award.step, award.strength, award.validTime);
    setCnt(award.cnt);
    setSmallLockShow(false);
}

void ItemGrid::show(const BagUnit& unit) {
    show(toAward(unit));
    // Only after show(), because setIcon clears itemId_ and piece_.
    itemId_ = unit.itemId;
    // Units with a step or runes are kept whole for the tip; for others, showTip builds a unit
    // from shown_.
    if (unit.step > 0 || !unit.rune.empty()) piece_ = std::make_shared<const BagUnit>(unit);
    setSmallLockShow(unit.isBind == ITEM_BING_KEY);
}

// setIcon(0) deals with icon, quality, shine, expiry and the upper texts, and setLock with the
// lock and its level, so the list has just the remaining marks. onTap and the colour effect
// setting stay.
void ItemGrid::clearGrid() {
    setIcon(0);
    setCnt(0);
    for (const Mark* mark : {&forbid, &plus, &chosenMark, &smallLock, &smallPlus, &lvup, &buy, &ticked}) {
        setMark(*mark, false);
    }
    setLock(false);
}

// ---- appearance

void ItemGrid::setIconScale(float scale) {
    if (DisplayObject* picture = getChild(icon.name)) picture->setScale(unit() * scale);
}

void ItemGrid::setIconVisible(bool on) {
    if (DisplayObject* picture = getChild(icon.name)) picture->setVisible(on && isValid());
}

void ItemGrid::setQualityColor(int color) {
    color_ = color;
    std::string frame = qualityOf(color).frame;
    // A colour without a frame hides the mark.
    setMark(quality, !frame.empty(), frame);
    refreshColorEffect();
}

void ItemGrid::setQuality(int grade) { setQualityColor(equipBgColor(grade)); }

void ItemGrid::setColorEffect(bool on) {
    colorEffect_ = on;
    refreshColorEffect();
}

void ItemGrid::refreshColorEffect() {
    // Must be read before setMark, which may create the shine.
    bool shone = getChild(shine.name);
    DisplayObject* glow = setMark(shine, colorEffect_ && color_ >= shinesFrom && *qualityOf(color_).frame);
    if (!glow) return removeChildByName(shine.name);  // also ends its animation
    if (shone) return;                                // keeps its animation: no flicker
    using namespace engine;
    // One pulse takes 1.8 seconds: 0.9 down to opacity 70 and 0.9 back to 255.
    glow->runAction(repeatForever(sequence(fadeTo(0.9f, 70), fadeTo(0.9f, 255))));
}

void ItemGrid::refreshOutDateState() {
    // A validTime of 0 shows no mark. The time is compared only when this is called, so a cell
    // that stays open needs another call to show that its item has expired.
    setMark(outDate, isValid() && shown_.validTime > 0 && shown_.validTime < gameClock().getServerTime().seconds);
}

// ---- texts and marks

void ItemGrid::setCnt(std::int64_t number) {
    // Stored even when no number is drawn, as for a count of 1: the tip and the flight use it.
    shown_.cnt = number;
    setText(count, number > 1 ? Common::numToStr(number) : "", light);
}

// Changes only the text; shown_.cnt keeps its number.
void ItemGrid::setCnt(const std::string& text, Color color) { setText(count, text, color); }
void ItemGrid::setStep(const std::string& text, const std::string& font) { setText(stepText, text, gold, font); }
void ItemGrid::setRightTopLabel(const std::string& text, Color color) { setText(rightTop, text, color); }

void ItemGrid::chosen(bool on) { setMark(chosenMark, on); }
void ItemGrid::setSelectIcon(bool on) { setMark(ticked, on); }
void ItemGrid::setSmallLockShow(bool on) { setMark(smallLock, on); }
void ItemGrid::setForbid(bool on) { setMark(forbid, on); }
void ItemGrid::setPlus(bool on) { setMark(plus, on); }
void ItemGrid::setPlusLeftBottom(bool on) { setMark(smallPlus, on); }
void ItemGrid::setBuy(bool on) { setMark(buy, on); }

void ItemGrid::setLock(bool on, int opensAtLevel) {
    if (DisplayObject* mark = setMark(lock, on)) {
        // Makes the lock 40 units high whatever its picture's size: one 80 high gets scale 0.5 in
        // a usual cell. With a level, it moves up by 9 units to leave room for the text below.
        mark->setScale(unit() * 40 / mark->getContentSize().height);
        mark->moveToCenter(0, opensAtLevel > 0 ? 9 * unit() : 0);
    }
    setText(lockLevel, on && opensAtLevel > 0 ? lang(textLevelOfCell, opensAtLevel) : "", light);
}

void ItemGrid::setLvup(bool on) {
    if (DisplayObject* arrow = setMark(lvup, on)) showUpAndDownAct(*arrow, 4);
}

// ---- touch

void ItemGrid::showTip() { Item::showTipOf(piece_ ? *piece_ : toUnit(shown_)); }

// An empty cell has nothing to fly, but onEnd still runs, at once, so a caller waiting for it goes
// on. The result is null in that case.
Ref<DisplayObject> ItemGrid::moveIcon(DisplayObject& target, Call<void()> onEnd) {
    if (!isValid()) {
        if (onEnd) onEnd();
        return nullptr;
    }
    Vec2 from = convertToWorldSpace(innerPoint(0.5f, 0.5f));
    return flyItemToTarget(target, getTid(), shown_.cnt, from, std::move(onEnd));
}

void ItemGrid::moveIconFading(DisplayObject& target) {
    if (auto flying = moveIcon(target)) flying->runAction(engine::sequence(engine::delay(0.3f), engine::fadeOut(0.4f)));
}

// Counts from 1 and stops at the first gap: with good1, good2 and good4, only two cells are found.
ItemCells cellsOf(const Control& parent, const std::string& name) {
    ItemCells cells;
    while (auto cell = parent.find<ItemGrid>(name + std::to_string(cells.size() + 1))) {
        cells.push_back(cell);
    }
    return cells;
}

ItemCells showIn(const ItemCells& cells, const Awards& awards, float iconScale) {
    ItemCells filled;
    for (ItemGrid* cell : cells) {
        // The number of filled cells is also the index of the next award. With 4 cells and 2
        // awards, the last two are hidden and cleared; awards beyond the last cell aren't shown.
        bool isLeftOver = filled.size() == awards.size();
        cell->setVisible(!isLeftOver);
        if (isLeftOver) {
            cell->clearGrid();
            continue;
        }
        cell->show(awards[filled.size()]);
        // After show(), which sets the icon's scale back to 1.
        cell->setIconScale(iconScale);
        filled.push_back(cell);
    }
    return filled;
}

void centre(const ItemCells& cells, std::optional<float> gap) {
    if (cells.empty()) return;
    float count = float(cells.size()), width = cells[0]->getContentSize().width;
    float room = cells[0]->getParent()->getContentSize().width - count * width;
    // Without a gap, the free room is split evenly, margins included: 3 cells of 76 in a parent of
    // 400 leave 172, so gaps and margins are 43. With a gap of 10, the margins are (172 - 20) / 2
    // = 76. The first cell's width and parent count for all.
    float between = gap.value_or(room / (count + 1)), left = (room - (count - 1) * between) / 2;
    for (ItemGrid* cell : cells) {
        cell->setPositionX(left + cell->getAnchorPoint().x * width);
        left += width + between;
    }
}

void FeatureGrid::setIcon(int id) {
    removeChildByName(icon.name);
    auto picture = Image::createWithFile(icon.name, "ui/icon/feature/" + std::to_string(id) + ".png");
    picture->setContentSize(getContentSize());
    // Scale 1, because the picture already has the size of the cell.
    put(*addChild(picture), icon, 1);
}
