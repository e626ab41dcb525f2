/*
 * Fills the window that previews the next level. onShow() compares the row of the current level
 * with the one above: sword, power and attributes come from the higher row, but the awards from
 * the current one. The window closes by the button, which also sends the icons flying to the bag,
 * or when the countdown ends.
 */
#include "modules/swordpool/ui/SPLevelupUI.h"

#include "core/ui/EffectManager.h"
#include "modules/item/Award.h"
#include "modules/swordpool/ui/PoolWords.h"

#include <fmt/format.h>

struct SPLevelupUI::Row : Bound {
    Child<Label> protxt{this, "protxt"}, proaddtxt{this, "proaddtxt"};
    Child<DisplayObject> proaddicon{this, "proaddicon"};
};

void SPLevelupUI::build() {
    power_ = createFightEffect(*power, {.scale = 0.8f});
    getreward->onClick = [this] {
        flyToBag({rewardicon1.get(), rewardicon2.get()});
        closeUI();
    };
}

// At the highest level, shows that level instead of the next.
void SPLevelupUI::onShow() {
    constexpr int Win_Auto_CloseTime = 10, textCloses = 70552;
    const SwordPoolInfo& pool = poolInfo();
    const PoolLevelRow& now = *SwordPoolInfo::getSPConfig(pool.getLevel());
    const PoolLevelRow* above = SwordPoolInfo::getSPConfig(now.id + 1);
    const PoolLevelRow& next = above ? *above : now;

    model->removeAllChildren();
    // The last model in the row is its newest, and their number is also the number of its name
    // picture.
    model->add(EffectManager::createEffectById("spshow", next.model.back()))->playAnimation(Loop::yes);
    showname->setSpriteFrameByName(swordNamePicture(int(next.model.size())));
    power_.setString(pool.getNextPower());
    poweraddtxt->setString(fmt::format("+{}", pool.getNextPower() - pool.getPower()));

    Awards awards = now.award_list;
    std::size_t place = 0;
    for (ItemGrid* cell : {rewardicon1.get(), rewardicon2.get()}) {
        cell->setVisible(place < awards.size());
        // A cell without an award is cleared as well as hidden. Awards beyond the second aren't
        // shown.
        cell->show(cell->isVisible() ? awards[place++] : Award{});
    }
    float middle = getreward->getBoundingBox().centre().x;
    // Mirrors the first icon to the second: with the button's centre at 300 and the second icon at
    // 360, aside is -60 and the first goes to 240. A single icon is centred over the button.
    float aside = rewardicon2->isVisible() ? middle - rewardicon2->getBoundingBox().centre().x : 0;
    rewardicon1->setPositionXAdd(middle + aside - rewardicon1->getBoundingBox().centre().x);
    fill(*list, next.add_property, [&now](Row& row, const EquipAttrib& attribute, int) {
        // An attribute that the current level lacks counts as 0 before, so its whole value is the
        // gain.
        auto* before = findIn(now.add_property, attribute.type, &EquipAttrib::type);
        std::int64_t gain = attribute.value - (before ? before->value : 0);
        row.protxt->setString(poolAttributeName(attribute.type) + " " + poolAttributeValue(attribute));
        row.proaddtxt->setString(gain);
        row.proaddtxt->setVisible(gain > 0);
        row.proaddicon->setVisible(gain > 0);
    });
    countdown(*this, *btntips, Win_Auto_CloseTime, {.text = [](double seconds) {
        return std::to_string(int(seconds));
    }, .onEnd = [this] { closeUI(); }, .textWithTime = textCloses});
}
