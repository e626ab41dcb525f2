/*
 * Shows item cells in two ways: a fixed table of looks, each with its caption, and a row of awards
 * whose icons fly to the bag. The row is created in build, so showAwards, which onShow and the
 * count button call, must come after it. What a cell displays is left to ItemGrid; the code here
 * picks the award and any extra mark.
 */
#include "modules/gallery/ui/GalleryCellsPage.h"

#include "core/base/Shader.h"
#include "core/ui/Bounce.h"
#include "core/ui/Label.h"
#include "modules/gallery/ui/SampleItems.h"

void GalleryCellsPage::build() {
    showLooks();
    bag->setIcon(1);
    bag->setAnchorPointInplace(0.5f, 0.5f);
    row_ = createIntervalItem(*award, 85);
    // The size runs in a circle, 3, 4, 1, 2 and 3 again, and so never asks for more than the four
    // awards there are.
    btnCount->onClick = [this] { showAwards(int(row_.itemList.size()) % 4 + 1); };
    btnFly->onClick = [this] {
        // Each cell passes its own callback, so the bag answers each icon and not the row as a
        // whole.
        for (auto& cell : row_.itemList) static_cast<ItemGrid&>(*cell).moveIcon(*bag, [this] { bubbleClick(*bag); });
    };
}

void GalleryCellsPage::showAwards(int count) {
    // The count must not exceed these four entries, because the index below is not checked.
    static const Award awards[] = {{pill, 3}, {peach}, {stone, 20}, {dress}};
    row_.setItemNum(count);
    for (int i = 0; auto& cell : row_.itemList) static_cast<ItemGrid&>(*cell).show(awards[i++]);
}

void GalleryCellsPage::showLooks() {
    // The default mark does nothing, so a row may leave it out. It is a plain function pointer,
    // hence the lambdas in the table cannot capture anything.
    struct Look {
        const char* name;
        Award award;
        void (*mark)(ItemGrid&) = [](ItemGrid&) {};
    };
    const Look looks[] = {
        {"空", {}},
        {"绿", {potion}},
        {"蓝", {book}},
        {"紫", {pill}},
        {"橙", {peach}},
        {"红", {dress}},
        {"数目", {stone, 99}},
        {"大数", {stone, 1286400}},
        {"所需", {stone}, [](ItemGrid& cell) { cell.setCnt("3/5", {255, 110, 94}); }},
        {"阶与强化", {armour, 1, 8, 12}},
        {"彩字", {ring}, [](ItemGrid& cell) { cell.setStep("+9", "step"); }},
        {"角标", {potion, 5}, [](ItemGrid& cell) { cell.setRightTopLabel("首通"); }},
        {"绑定", {pill, 12}, [](ItemGrid& cell) { cell.setSmallLockShow(true); }},
        {"选中", {sword}, [](ItemGrid& cell) { cell.chosen(true); }},
        {"勾选", {sword}, [](ItemGrid& cell) { cell.setSelectIcon(true); }},
        {"可提升", {ring}, [](ItemGrid& cell) { cell.setLvup(true); }},
        {"可镶嵌", {armour}, [](ItemGrid& cell) { cell.setPlusLeftBottom(true); }},
        {"可购买", {ring}, [](ItemGrid& cell) { cell.setBuy(true); }},
        {"不可使用", {sword}, [](ItemGrid& cell) { cell.setForbid(true); }},
        {"过期", {dress, 1, 0, 0, 1}},
        {"未拥有", {peach}, [](ItemGrid& cell) { cell.shader(Shader::SHADER_TYPE_GRAY); }},
        {"可放入", {}, [](ItemGrid& cell) { cell.setPlus(true); }},
        {"未开启", {}, [](ItemGrid& cell) { cell.setLock(true); }},
        {"等级开启", {}, [](ItemGrid& cell) { cell.setLock(true, 60); }},
    };
    struct Sample : Bound {
        Child<ItemGrid> grid{this, "grid"};
        Child<Label> name{this, "name"};
    };
    for (int i = 0; const Look& look : looks) {
        // Counting starts at one: the 24 looks need nodes sample1 to sample24.
        Sample& sample = rowOf<Sample>(*find("sample" + std::to_string(++i)));
        sample.name->setHAlign();
        sample.name->setString(look.name);
        sample.grid->show(look.award);
        // Runs after show, so that where both set the same thing the mark has the last word.
        look.mark(*sample.grid);
    }
}
