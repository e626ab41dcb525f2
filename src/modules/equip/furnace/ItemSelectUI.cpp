/*
 * Lets the player mark kinds of fragments, starting from the selection the screen was opened with.
 * Taps and bag changes alter selection_.selectList, and showKinds() then redraws the slots and the
 * tip from it. The marks go out as an event when the screen hides, whether they have changed or
 * not.
 */
#include "modules/equip/furnace/ItemSelectUI.h"

#include "core/ui/Helpers.h"
#include "modules/equip/EquipDefine.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"

static constexpr int textNoneInBag = 6028, textAllMarked = 84612, textMarkedSome = 84613, textMaxMarked = 84614;

void ItemSelectUI::build() {
    bg->touchChildren = false;
    onTap(*bg, [this] { closeUI(); });
}

void ItemSelectUI::onShow(const FragmentSelection& selection) {
    selection_ = selection;
    listen<Event::BagRefresh>([this](const auto&) {
        // A kind that has run out loses its mark, so it neither counts towards the limit nor goes
        // out with the event.
        std::erase_if(selection_.selectList, [](int fragment) { return Bag::getCntByItemTId(fragment) <= 0; });
        showKinds();
    });
    showKinds();
}

void ItemSelectUI::onHide() { eventBus().dispatch(Event::ItemPlusEvent{selection_.selectList}); }

// Counts just the kinds offered for curId. Other ids in selectList use up none of the limit.
int ItemSelectUI::countMarked() const {
    auto isMarked = [this](int fragment) { return selection_.selectList.contains(fragment); };
    return int(std::ranges::count_if(EquipDefine::otherFragments(selection_.curId), isMarked));
}

void ItemSelectUI::showKinds() {
    struct Kind : Bound {
        Child<ItemGrid> icon{this, "icon"};
        Child<Label> txtsourceattr{this, "txtsourceattr"};
    };
    int number = 0;
    for (int fragment : EquipDefine::otherFragments(selection_.curId)) {
        DisplayObject* slot = laySelectPan->getChild("source" + std::to_string(++number));
        // Kinds beyond the slots of the layout aren't shown.
        if (!slot) break;
        Kind& kind = rowOf<Kind>(*slot);
        std::int64_t owned = Bag::getCntByItemTId(fragment);
        kind.icon->setIcon(fragment);
        kind.icon->setCnt(std::to_string(owned));
        kind.icon->setSelectIcon(selection_.selectList.contains(fragment));
        kind.icon->setEffect(owned > 0 ? Shader::SHADER_EFFECT_TYPE_NONE : Shader::SHADER_EFFECT_TYPE_GRAY);
        kind.icon->onTap = [this, fragment] { onKindTap(fragment); };
        kind.txtsourceattr->setString(Item::getItemName(fragment));
    }
    int marked = countMarked(), max = selection_.selectMaxCnt;
    rtTips->setString(lang(marked < max ? textMarkedSome : textMaxMarked, marked, max));
}

void ItemSelectUI::onKindTap(int fragmentTId) {
    std::set<int>& marked = selection_.selectList;
    if (Bag::getCntByItemTId(fragmentTId) <= 0) return refuse(textNoneInBag);
    // Unmarking comes before the limit check, so it works at the limit too: with a limit of 1, the
    // marked kind is tapped off before another can be marked.
    if (marked.contains(fragmentTId)) marked.erase(fragmentTId);
    else if (countMarked() >= selection_.selectMaxCnt) return refuse(textAllMarked);
    else marked.insert(fragmentTId);
    showKinds();
}
