/*
 * Keeps the fragments that the player puts into the slots of a recipe, and the sliding picker they
 * come from. `begin` sets up empty slots for a product, and taps on slots and choices fill or
 * empty them, where 0 stands for an empty slot. Each such change calls `onChange_`, through which
 * the owner works out the new maximum and has `show` redraw everything with the count.
 */
#include "modules/equip/furnace/FragmentSlots.h"

#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/equip/EquipDefine.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"

struct FragmentSlots::Choice : Bound {
    Child<ItemGrid> item{this, "item"};
    Child<Label> lblName{this, "lblName"};
};

FragmentSlots::Choice& FragmentSlots::choiceAt(int number) const {
    return rowOf<Choice>(*redMaterial->getChild("item" + std::to_string(number)));
}

void FragmentSlots::build() {
    constexpr int textChoose = 130220;
    lblTitle->setString(lang(textChoose));
    btnConfirm->onClick = [this] { hidePicker(); };
    // Starts the picker one width to the right, the same place to which `slidePicker` moves it
    // when it closes.
    redMaterial->setPositionXAdd(redMaterial->getContentSize().width);
}

std::vector<SourceCell*> FragmentSlots::cells() const {
    std::vector<const char*> names;  // from left to right
    if (slots_.size() == 2) names = {"item2", "item3"};
    // The order must match `slots_`, as `show` pairs them by position: with four slots, slot 0 is
    // `item4` and slot 1 is `item2`.
    if (slots_.size() == 4) names = {"item4", "item2", "item3", "item5"};
    std::vector<SourceCell*> found;
    for (const char* name : names) found.push_back(&rowOf<SourceCell>(*items->getChild(name)));
    return found;
}

void FragmentSlots::hideCells() {
    for (SourceCell* cell : cells()) cell->all->setVisible(false);
}

void FragmentSlots::begin(int targetTId) {
    // Must come before the slots change, because `cells` goes by their number. After a change from
    // four slots to two, `item4` and `item5` would no longer be found and would stay visible.
    hideCells();
    target_ = targetTId;
    slots_.assign(std::size_t(EquipDefine::fragmentsNeededFor(targetTId)), 0);
}

void FragmentSlots::clear() {
    hideCells();
    target_ = 0;
    slots_.clear();
    hidePicker();
}

// ---- counts

std::int64_t FragmentSlots::leftOf(int fragmentTId) const {
    // Each slot takes `count_` pieces. With 10 in the bag, the fragment in two slots and a count
    // of 3, 10 - 2 * 3 = 4 are left.
    return std::max<std::int64_t>(0,
                                  Bag::getCntByItemTId(fragmentTId) - std::ranges::count(slots_, fragmentTId) * count_);
}

std::int64_t FragmentSlots::max() const {
    std::optional<std::int64_t> min;
    for (int fragment : slots_) {
        // A fragment in several slots has to be shared among them. With 5 of A, 3 of B and 4 of C,
        // the slots A, A, B, C allow 2, 2, 3 and 4, so 2 products. One empty slot makes the result
        // 0.
        std::int64_t enoughFor = fragment ? Bag::getCntByItemTId(fragment) / std::ranges::count(slots_, fragment) : 0;
        min = std::min(min.value_or(enoughFor), enoughFor);
    }
    return min.value_or(0);
}

std::vector<FragmentUse> FragmentSlots::uses(std::int64_t count) const {
    std::vector<FragmentUse> all;
    for (int fragment : slots_) all.push_back({fragment, count});
    return all;
}

// ---- showing

void FragmentSlots::show(std::int64_t count) {
    // Stored first, because `leftOf` reckons with it for the choices below. Without a target there
    // is nothing to draw.
    count_ = count;
    if (target_ == 0) return;
    std::size_t slot = 0;
    for (SourceCell* cell : cells()) {
        int fragment = slots_[slot];
        cell->all->setVisible(true);
        cell->item->setIcon(fragment);
        cell->item->setPlus(fragment == 0);
        cell->item->onTap = [this, slot] { onSlotTap(slot); };
        Item::showName(*cell->lblName, fragment);
        cell->lblCnt->setString(fragment && count > 1 ? std::to_string(count) : "");
        ++slot;
    }
    int number = 0;
    for (int fragment : EquipDefine::otherFragments(target_)) {
        Choice& choice = choiceAt(++number);
        choice.item->setIcon(fragment);
        choice.item->setCnt(std::to_string(leftOf(fragment)));
        choice.item->setEffect(leftOf(fragment) > 0 ? Shader::SHADER_EFFECT_TYPE_NONE
                                                    : Shader::SHADER_EFFECT_TYPE_GRAY);
        choice.item->onTap = [this, fragment] { onChoiceTap(fragment); };
        Item::showName(*choice.lblName, fragment);
    }
}

void FragmentSlots::showPicker() {
    if (isPickerIn_) return;
    isPickerIn_ = true;
    slidePicker();
}

void FragmentSlots::hidePicker() {
    if (!isPickerIn_) return;
    isPickerIn_ = false;
    slidePicker();
}

void FragmentSlots::slidePicker() {
    using namespace engine;
    constexpr float seconds = 0.5f;
    const Skin& home = redMaterial->getSkin();
    // The goal is worked out from the skin and not from the present position, so a slide that is
    // interrupted halfway still ends in the right place.
    auto slide = eased(Ease::exponentialOut, moveTo(seconds, {home->x + (isPickerIn_ ? 0 : home->width), home->y}));
    auto fade = eased(Ease::exponentialOut, fadeTo(seconds, isPickerIn_ ? 255 : 0));
    redMaterial->stopAllActions();
    redMaterial->setCascadeOpacityEnabled(true);
    redMaterial->setVisible(true);
    redMaterial->runAction(sequence(together(slide, fade), isPickerIn_ ? engine::show() : engine::hide()));
}

// ---- choosing

void FragmentSlots::onSlotTap(std::size_t slot) {
    if (slots_.at(slot) == 0) return showPicker();
    slots_[slot] = 0;
    onChange_();
}

void FragmentSlots::onChoiceTap(int fragmentTId) {
    // The choices are still visible while the picker slides out, and taps on them no longer count.
    if (!isPickerIn_) return;
    if (leftOf(fragmentTId) == 0) return refuse(texts::noMaterial);
    auto* empty = findIn(slots_, 0);
    // The leftmost empty slot is filled. If all are full, the tap does nothing.
    if (!empty) return;
    *empty = fragmentTId;
    onChange_();
}
