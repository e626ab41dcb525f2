/*
 * Prepares awards for display and places them in lists, boxes or a model view. giftOf and
 * shownForTeam work on their own copies of the awards and apply the doubling that is in force,
 * each with its own exceptions, so the configured counts stay as they are. The remaining functions
 * lay out cells, draw a highlighted award and word the condition for a star.
 */
#include "modules/dup/ui/AwardCells.h"

#include "config/AwardRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Effects.h"
#include "core/utils/Lang.h"
#include "modules/dup/DupDefine.h"
#include "modules/dup/DupInfo.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr int textStarForWin = 111260, textStarForTime = 111261, textStarForLife = 111262;

void spreadItems(ListView& list, int count) {
    // There is one gap more than items: width 300 and three items of 60 leave 120 for four gaps of
    // 30. Six such items give a negative gap, so the list scrolls with the standard interval.
    float gap = (list.getContentSize().width - list.model()->width * float(count)) / float(count + 1);
    list.setDirection(ScrollDirection::horizontal, Refresh::later);
    // Must be decided before the next line replaces a negative gap.
    list.setScrollEnabled(gap < 0);
    if (gap < 0) gap = ListView::ITEM_INTERVAL;
    list.setItemInterval(gap, Refresh::later);
    list.setTopInterval(gap, Refresh::later);
    list.setBottomInterval(0, Refresh::later);
    list.setItemNum(count, Refresh::later);
    // The settings above were deferred; they are applied together here, before showAwardList
    // fetches the items.
    list.refresh();
}

void showAwardList(ListView& list, const Awards& awards) {
    spreadItems(list, int(awards.size()));
    // The cast is unchecked, so the list's model has to be an ItemGrid.
    for (std::size_t i = 0; i < awards.size(); ++i) static_cast<ItemGrid&>(*list.getItems()[i]).show(awards[i]);
}

void showAwardCells(Control& box, const std::string& name, const Awards& awards) {
    centre(showIn(cellsOf(box, name), awards));
}

Awards shownForTeam(Awards awards) {
    if (!DupDefine::isDoubleNow(DupType::MATCH)) return awards;
    for (Award& award : awards) {
        const ItemRow* item = conf::item_data().find(award.itemTId);
        bool isSingle = item && (item->type == HONOUR_NAME || item->subtype == int(BagUICode::EQUIP) ||
                                 (item->type == FAKE_PROPS && item->subtype == ITEM_SUBTYPE_TITLE));
        // During doubling, honour names, equipment and titles get the count 0 instead of a doubled
        // one. An item without a row is doubled like the rest.
        award.cnt = isSingle ? 0 : award.cnt * 2;
    }
    return awards;
}

Awards giftOf(const DupBlockRow& block) {
    Awards awards = conf::awardsOf(block.dup_award);
    for (Award& award : awards) {
        const ItemRow* item = conf::item_data().find(award.itemTId);
        // Unlike in shownForTeam, an exempt item keeps its configured count here.
        bool staysSingle = item && int(item->effect) == DupDefine::ItemNameType;
        if (DupDefine::isDoubleNow(DupType::EXP) && !staysSingle) award.cnt *= 2;
    }
    return awards;
}

void showHighlighted(Control& model, const PressureShowRow& award) {
    // Clears the previous award, so the function can be called again for the same model.
    model.removeAllChildren();
    Vec2 middle = model.centerInner() + Vec2{award.X_position, award.Y_position};
    if (award.bj_effect_id != 0) {
        auto light = createEffect(model, award.bj_effect_id, "modelEffectbg", Loop::yes);
        light->setScale(0.6f);
        // The negative order puts the light behind the picture or effect added next.
        light->setZOrder(-1);
    }
    // The icon takes precedence; the effect is used only without one. With neither, at most the
    // light is shown.
    if (award.icon != 0) {
        std::string path = DupDefine::getTfsPath(award.id, "ui/icon/title/" + std::to_string(award.icon) + ".png");
        auto picture = model.add(Sprite::create("modelEffect", path));
        picture->setAnchorPoint({0.5f, 0.5f});
        picture->setPosition(middle);
    } else if (award.effect_id != 0) {
        auto effect = createEffect(model, award.effect_id, "modelEffect", Loop::yes);
        effect->setScale(0.5f);
        effect->setPosition(middle);
    }
}

std::string starText(const DupStar& star, const DupRow& row) {
    // A pass_time of 90000 is worded as 90, and below, a pass_hp of 0.5 as 50. Any other typeIndex
    // gets the text for winning.
    if (star.typeIndex == 1) return lang(textStarForTime, row.pass_time / 1000);
    if (star.typeIndex == 2) return lang(textStarForLife, row.pass_hp * 100);
    return lang(textStarForWin);
}
