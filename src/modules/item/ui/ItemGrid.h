#pragma once
// A cell with an item: picture, quality frame, count and marks. In layouts it is called `cell`. In code:
//     Child<ItemGrid> itemIcon{this, "itemIcon"};
//     itemIcon->show(toAward(row));            or: itemIcon->setIcon(row.item_id), itemIcon->setCnt(3);
// A tap shows the item's description, unless setTouchable(false). shader(SHADER_TYPE_GRAY) greys the whole cell.

#include "core/base/Control.h"
#include "modules/item/Award.h"

#include <optional>

struct BagUnit;

class ItemGrid : public Control {
public:
    explicit ItemGrid(Skin skin = nullptr);
    std::string_view uiType() const override { return "ItemGrid"; }

    // ---- content
    // Shows the item with its frame, step (or a stone's level), strength and expiry. Keeps the count and the caller's
    // marks. Item 0 empties the cell.
    void setIcon(int itemTId = 0, float scale = 1, int step = 0, int strength = 0, std::int64_t validTime = 0);
    void show(const Award& award);
    void show(const BagUnit& unit);  // with a small lock if it is bound
    void clearGrid();                // also removes marks and texts

    const Award& shown() const { return shown_; }
    int getTid() const { return shown_.itemTId; }
    bool isValid() const { return shown_.itemTId != 0; }
    std::int64_t getItemId() const { return itemId_; }  // the stack's id in the bag; 0: none
    void setItemId(std::int64_t itemId) { itemId_ = itemId; }

    // ---- appearance
    void setIconScale(float scale);
    void setIconVisible(bool on);
    void setQualityColor(int color = 0);  // the frame for a quality (see qualityOf), until the next item
    void setQuality(int grade);           // the same for a grade of growth lines' equipment
    void setColorEffect(bool on);         // off: orange and red items don't shine in this cell
    void refreshOutDateState();           // updates the mark for expired items

    // ---- texts; an empty one is hidden
    void setCnt(std::int64_t count = 0);                        // 0 and 1 are hidden
    void setCnt(const std::string& text, Color color = light);  // "3/5", "20%"
    // how many items moveIcon() shows on their way to the bag; the cell's text stays
    void setRealCnt(std::int64_t count) { shown_.cnt = count; }
    // in the upper left corner; `font`: painted digits instead of the usual font
    void setStep(const std::string& text = {}, const std::string& font = {});
    void setRightTopLabel(const std::string& text, Color color = light);
    void setRightBottomLabel(const std::string& text, Color color = light) { setCnt(text, color); }

    // ---- marks
    void chosen(bool on);
    void setSelectIcon(bool on);  // a tick
    void setLock(bool on, int opensAtLevel = 0);
    void setSmallLockShow(bool on);
    void setForbid(bool on);  // the player can't use it
    void setPlus(bool on);    // an item could be put in
    void setPlusLeftBottom(bool on);
    void setLvup(bool on);  // it could be improved
    void setBuy(bool on);

    // ---- touch
    void setTouchable(bool on) { touchEnabled = on; }
    Call<void()> onTap;  // replaces the item's description; also called for empty cells
    void showTip();
    // A copy of the picture flies to the target, even if the cell is removed.
    Ref<DisplayObject> moveIcon(DisplayObject& target, Call<void()> onEnd = {});  // null: the cell is empty
    void moveIconFading(DisplayObject& target);

    struct Mark;

protected:
    void init() override;
    void onClear() override;

private:
    static constexpr Color light{248, 236, 212};
    DisplayObject* setMark(const Mark& mark, bool on, const std::string& frame = {});
    void setText(const Mark& place, const std::string& text, Color color, const std::string& font = {});
    void refreshColorEffect();
    float unit() const;  // the cell's scale; 1 at the usual size

    Award shown_{.cnt = 0};
    std::int64_t itemId_ = 0;
    std::shared_ptr<const BagUnit> piece_;  // for equipment and runes: their tips need more than the template
    int color_ = 0;
    bool colorEffect_ = true;
};

// A layout has a fixed number of cells, and there may be fewer items:
//     showIn(cellsOf(*bottom, "award"), toAwards(row.index));
using ItemCells = std::vector<ItemGrid*>;
ItemCells cellsOf(const Control& parent, const std::string& name);  // award1, award2 and so on, until one is missing
ItemCells showIn(const ItemCells& cells, const Awards& awards, float iconScale = 1);  // hides the remaining cells
// Centres the cells in their parent. Without a gap they are spread evenly.
void centre(const ItemCells& cells, std::optional<float> gap = {});

// A cell with the picture of a function or an advice, ui/icon/feature/<id>.png. In layouts: `stack type=FeatureGrid`.
class FeatureGrid : public Control {
public:
    using Control::Control;
    std::string_view uiType() const override { return "FeatureGrid"; }
    void setIcon(int id);
};
