/*
 * Previews an item that changes the player's look and lists what it gives. onShow() finds the
 * item's row and picks the costume, title or illusion branch by its type. Each branch puts its
 * picture into the emptied model and returns attributes, which showAttributes() turns into a power
 * number and up to eight lines. Items without such a row go to the plain item tip.
 */
#include "modules/itemTips/OverViewTipUI.h"

#include "config/DressTipRow.h"
#include "config/FigureRow.h"
#include "config/IllusionRow.h"
#include "config/ItemDefine.h"
#include "config/TitleRow.h"
#include "core/ui/EffectManager.h"
#include "core/ui/RichText.h"
#include "core/ui/Rt.h"
#include "modules/dress/Dress.h"
#include "modules/illusion/Illusion.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "modules/item/tips/GainWayUI.h"
#include "modules/item/tips/TipRows.h"
#include "modules/master/Master.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "modules/title/TitleInfo.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int attributesInAColumn = 4, maxAttributes = 8;
static constexpr float attributeStep = 23, leftOfMiddle = 55, columnInset = 70, feetAboveEdge = 14;
static constexpr Color bonusInk{99, 212, 113};

void OverViewTipUI::build() { fight_ = createFightEffect(*find<Label>("ui/info/power/fight"), {.scrolls = false}); }

void OverViewTipUI::onShow(int itemTId) {
    const DressTipRow* tip = conf::dress_tip().find(itemTId);
    if (!tip) {
        uiManager().openUI(Screen::ItemTipUI, {itemTId});
        return closeUI();
    }
    // The previews only add children, so the one from the last item has to go first.
    model->removeAllChildren();
    explain->setString(tip->itemdes);
    showName(itemTId);
    Item::showGainWay(*this, *ui, itemTId, {[this] { closeUI(); }});
    if (tip->type == DressTipRow::title) {
        showAttributes(showTitle(*tip));
    } else if (tip->type == DressTipRow::illusion) {
        showAttributes(showIllusion(*tip));
    } else {
        // One item can stand for different costumes for men and women. The name set above is
        // replaced by that of the costume for the player's sex.
        int dressId = tip->costumeFor(master().attributes().sex == SEX_MAN);
        showName(dressId);
        showAttributes(showCostume(dressId, *tip));
    }
}

void OverViewTipUI::showName(int itemTId) {
    Item::showName(*lblTitle, itemTId);
    // The quality is the last digit of the frame's name: 3 gives qk.img.tipstitlebg03.
    titleBg->setSpriteFrameByName("qk.img.tipstitlebg0" + std::to_string(Item::getItemColor(itemTId)));
}

// ---- previews

static void standOnPlatform(Control& model, const Ref<DisplayObject>& look, const DressTipRow& tip, Vec2 offset = {}) {
    model.addChild(look);
    look->setScale(tip.Scale);
    // The offsets add up from the bottom of the model. A show_offset_y of -4 puts the look 10
    // above the edge, as feetAboveEdge adds 14.
    look->setPosition(model.bottomInner() + offset + Vec2{tip.show_offset_x, tip.show_offset_y + feetAboveEdge});
}

EquipAttribs OverViewTipUI::showCostume(int dressId, const DressTipRow& tip) {
    Ref<FigurePortrait> figure = createFigurePortrait();
    // The costume is shown together with the weapon and wings that the player has now.
    figure->updateFigure(dressId, master().attributes().armsFigure, master().attributes().wingFigure);
    figure->setAnchorPoint(0.5f, 0);
    standOnPlatform(*model, figure, tip);
    return Dress::getAttributes(dressId);
}

EquipAttribs OverViewTipUI::showTitle(const DressTipRow& tip) {
    const TitleRow* title = conf::title().find(tip.award);
    // Without a row there is no picture and no attributes; the power is then 0 and all lines are
    // hidden.
    if (!title) return {};
    Ref<Image> picture = Image::createWithFile("title", "ui/icon/title/" + title->res + ".png");
    picture->setAnchorPoint(0.5f, 0);
    // Both scales count: 0.8 for the title and 1.5 for the tip give 1.2.
    picture->setScale(titleInfo().getIconScale(title->id) * tip.Scale);
    model->addChild(picture);
    picture->moveToCenter();
    return title->attribute;
}

// If the figure has an entrance animation, it plays first.
EquipAttribs OverViewTipUI::showIllusion(const DressTipRow& tip) {
    const IllusionRow* illusion = conf::illusion_active_cfg().find(tip.award);
    // The illusion's `show` chooses the table of figures, and `figure` the row in it.
    const FigureRow* look = illusion ? conf::figure(illusion->show).find(illusion->figure) : nullptr;
    if (!look) return {};
    Illusion::requestIllusionInfo(MountType(illusion->type));

    Vec2 addOffset{look->show_add_offset_x.value_or(0), look->show_add_offset_y.value_or(0)};
    Ref<EffectAnimation> standing =
        illusion->type == TYPE_XY && look->show_add_id
            ? EffectManager::createEffectMirrorById("mountshowStand", look->show_id, *look->show_add_id, addOffset)
            : EffectManager::createEffectById("mountshowStand", look->show_id);
    standOnPlatform(*model, standing, tip, {look->uishow_offset_x.value_or(0), look->uishow_offset_y.value_or(0)});
    standing->playAnimation(Loop::yes);
    if (look->show_id2.value_or(0) > 0) {
        Ref<EffectAnimation> entrance = EffectManager::createEffectById("mountshow", *look->show_id2);
        standOnPlatform(*model, entrance, tip,
                        {look->uishow2_offset_x.value_or(0), look->uishow2_offset_y.value_or(0)});
        // The standing figure is already in place but hidden, so it can take over as soon as the
        // entrance has ended.
        standing->setVisible(false);
        // Plain pointers, because a Ref to the entrance in its own callback would keep it alive.
        // Both figures are children of the model and leave it together when it is emptied.
        entrance->playAnimation(Loop::no, [standing = standing.get(), entrance = entrance.get()] {
            standing->setVisible(true);
            // This comes last, since it can destroy the entrance and this callback with it.
            entrance->removeFromParent();
        });
    }
    return illusion->attr_list;
}

// ---- attributes

static double powerOfAttributes(const EquipAttribs& attributes) {
    // The power is a weighted sum: 100 ATK and 1000 MHP give 500 + 500 = 1000.
    static const std::map<int, double> weights = {{ATK, 5},  {DEF, 5},  {MHP, 0.5}, {AVD, 15},
                                                  {HIT, 15}, {CRT, 15}, {STA, 15},  {AATK, 3}};
    double power = 0;
    for (auto [type, value] : attributes) power += valueIn(weights, type) * double(value);
    return power;
}

// One centred column, or two.
void OverViewTipUI::showAttributes(const EquipAttribs& attributes) {
    // The power counts all attributes, even those beyond the eight lines.
    fight_.label->setString(numberText(powerOfAttributes(attributes)));
    Size area = bottom->getContentSize();
    int count = int(attributes.size());
    for (int i = 0; i < maxAttributes; ++i) {
        auto& line = *bottom->getChild<RichText>("attr" + std::to_string(i + 1));
        line.setVisible(i < count);
        if (i >= count) continue;
        auto [type, value] = attributes[std::size_t(i)];
        line.setString(Public::getAttName(type) + "  " + rt::color(bonusInk, Public::getAttVal(type, value)));
        // In an area 400 wide, up to four attributes stand at x = 145. With more, the left column
        // is at 70 and the right one at 70 + 200 - 27.5 = 242.5.
        float x = count <= attributesInAColumn ? area.width / 2 - leftOfMiddle : columnInset;
        if (i >= attributesInAColumn) x += area.width / 2 - leftOfMiddle / 2;
        // Rows count from the top and start again in the second column: i = 0 and i = 4 are both
        // 23 below the edge, i = 5 is 46 below.
        line.setPosition(x, area.height - attributeStep * float(i % attributesInAColumn + 1));
    }
}
