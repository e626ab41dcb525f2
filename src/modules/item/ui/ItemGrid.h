#pragma once
// A cell with an item in it: its picture, the frame of its quality, how many, and marks. Layouts have one with `cell`:
//     Child<ItemGrid> itemIcon{this, "itemIcon"};
//     itemIcon->show(toAward(row));            or: itemIcon->setIcon(row.item_id), itemIcon->setCnt(3);
// A tap tells what the item is, unless setTouchable(false). shader(SHADER_TYPE_GRAY) greys all of it.

#include "core/base/Control.h"
#include "modules/item/Award.h"

#include <optional>

struct BagUnit;

class ItemGrid : public Control {
public:
    explicit ItemGrid(Skin skin = nullptr);
    std::string_view uiType() const override { return "ItemGrid"; }

    // ---- what is in it
    // The item with its frame, step (or a stone's level), strength and expiry. The count and the caller's marks stay. 0: none.
    void setIcon(int itemTId = 0, float scale = 1, int step = 0, int strength = 0, std::int64_t validTime = 0);
    void show(const Award& award);   // with its count
    void show(const BagUnit& unit);  // with the small lock, if it is bound
    void clearGrid();                // nothing at all

    const Award& shown() const { return shown_; }
    int getTid() const { return shown_.itemTId; }
    int itemTId() const { return shown_.itemTId; }
    bool isValid() const { return shown_.itemTId != 0; }
    std::int64_t getItemId() const { return itemId_; }  // of the pile in a bag; 0: none
    void setItemId(std::int64_t itemId) { itemId_ = itemId; }

    // ---- its look
    void setIconScale(float scale);
    void setIconVisible(bool on);
    void setQualityColor(int color = 0);  // the frame, by the numbers of qualityOf(); until the next item
    void setQuality(int grade);           // the same for equipment of growth lines
    void setColorEffect(bool on);         // off: orange and red things don't shine, whatever comes next
    void refreshOutDateState();           // the mark of what has expired by now

    // ---- texts; an empty one is none
    void setCnt(std::int64_t count = 0);                                       // 0 or 1: none is shown
    void setCnt(const std::string& text, Color color = light);                 // "3/5", "20%"
    void setRealCnt(std::int64_t count) { shown_.cnt = count; }                // what a flight tells; the text stays
    void setStep(const std::string& text = {}, const std::string& font = {});  // upper left; a painted font
    void setRightTopLabel(const std::string& text, Color color = light);
    void setRightBottomLabel(const std::string& text, Color color = light) { setCnt(text, color); }

    // ---- marks
    void chosen(bool on);
    void setSelectIcon(bool on);  // a tick
    void setLock(bool on, int opensAtLevel = 0);
    void setSmallLockShow(bool on);
    void setForbid(bool on);  // the player can't use it
    void setPlus(bool on);    // something could be put in
    void setPlusLeftBottom(bool on);
    void setLvup(bool on);  // it could be improved
    void setBuy(bool on);

    // ---- touch
    void setTouchable(bool on) { touchEnabled = on; }
    Call<void()> onTap;  // in the tip's place; an empty cell tells it, too
    void showTip();
    // A copy of the picture flies there, also when the cell goes meanwhile.
    void moveIcon(DisplayObject& target, Call<void()> onEnd = {}, bool fade = false);

    struct Mark;

protected:
    void init() override;
    void onClear() override;

private:
    static constexpr Color light{248, 236, 212};
    DisplayObject* setMark(const Mark& mark, bool on, const std::string& frame = {});
    void setText(const Mark& place, const std::string& text, Color color, const std::string& font = {});
    void refreshColorEffect();
    float unit() const;  // 1 in a cell of the usual size

    Award shown_{.cnt = 0};
    std::int64_t itemId_ = 0;
    std::shared_ptr<const BagUnit> piece_;  // of equipment and runes, whose tip tells more than their template
    int color_ = 0;
    bool colorEffect_ = true;
};

// The cells that a layout has for things of which there may be fewer:
//     showIn(cellsOf(*bottom, "award"), toAwards(row.index));
using ItemCells = std::vector<ItemGrid*>;
ItemCells cellsOf(const Control& parent, const std::string& name);  // award1, award2 ..., as many as there are
ItemCells showIn(const ItemCells& cells, const Awards& awards, float iconScale = 1);  // hides those left over
void centre(const ItemCells& cells, std::optional<float> gap = {});  // in their parent; no gap: evenly over all of it

// A cell for the picture of a function or of an advice, ui/icon/feature/<id>.png: `stack type=FeatureGrid`.
class FeatureGrid : public Control {
public:
    using Control::Control;
    std::string_view uiType() const override { return "FeatureGrid"; }
    void setIcon(int id);
};
