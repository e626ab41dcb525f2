/*
 * Shows the stones in the holes of the selected piece and turns taps on them into requests.
 * showPiece() draws the holes from the inlay data, and onHoleTap() reads that data again, so a tap
 * acts on the current state. The tap also leaves a note in request_, from which onRefreshStone()
 * learns which hole gets the effect. Holes are numbered from 1 in child names and requests, but
 * the inlay data is indexed from 0.
 */
#include "modules/equip/ui/EquipStoneUI.h"

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "modules/equipSuite/EquipSuite.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/shop/Shop.h"

using EquipDefine::StoneState;

static constexpr int textHoleTakes = 69535, textHoleOpensAt = 69563, textHoleNotOpen = 100205;

struct EquipStoneUI::Hole : Bound {
    Child<Control> card{this, "."};
    Child<ItemGrid> item{this, "item"};
    Child<Label> lblTips{this, "lblTips"};

    void show(int number, const StoneHole& hole);
};

EquipStoneUI::Hole& EquipStoneUI::holeAt(int number) {
    return rowOf<Hole>(*stone->getChild("stone" + std::to_string(number)));
}

void EquipStoneUI::build() {
    power_ = createFightEffectWithAdjustCenter(*lblPower, 0.8f);
    onTap(*rowOf<PieceStand>(*stand).model, [this] { showPieceTip(); });
    btnSuit->onClick = [] { EquipSuiteInterface::openEquipSuiteUI(EquipSuiteType::stone); };
    for (int number = 1; number <= BagDefine::STONE_HOLES; ++number) {
        // The tap belongs to the card, so the grid lying on it must not take it.
        holeAt(number).item->setTouchable(false);
        onTap(*holeAt(number).card, [this, number] { onHoleTap(number); });
    }
}

void EquipStoneUI::onShow() {
    beginWith(EquipInfo::getFirstCanInlayIndex());
    fadePartIn(*mid);
    fadePartIn(*bottom);
    listen<Event::RefreshStone>(&EquipStoneUI::onRefreshStone);
}

// ---- the holes

// The strength at which a hole opens.
static int getEquipStoneHole(int hole) {
    // The rows must rise in strength, as the first one with enough holes wins. If strength 10
    // gives one hole and 20 gives two, hole 2 yields 20. A result of 0 means that no row opens the
    // hole.
    for (const EquipStrengthRow& row : conf::equip_strength_data().rows()) {
        if (row.hole >= hole) return row.id;
    }
    return 0;
}

static const char* getStoneLvFont(int level) {
    // Level 4 gives lv34, 6 gives lv56 and 7 gives lv789. A level above the maximum falls back to
    // the lowest font, not the highest.
    if (level < 3 || level > EquipDefine::MAX_STONE_LV) return "lv12";
    return level < 5 ? "lv34" : level < 7 ? "lv56" : "lv789";
}

void EquipStoneUI::Hole::show(int number, const StoneHole& hole) {
    constexpr int textLevel = 46041;
    item->setIcon(hole.stoneTId);
    item->setLock(hole.state == StoneState::LOCK);
    item->setPlus(hole.state == StoneState::CAN_INLAY);
    item->setLvup(hole.state == StoneState::CAN_CHANGE || hole.state == StoneState::LEVEL_UP);
    item->setBuy(hole.canBuy);
    // A double tap must not use up further stones.
    setTapTarget(*card, hole.stoneTId * 10 + int(hole.state));
    const StoneRow* inlaid = Item::getStoneAttr(hole.stoneTId);
    if (inlaid) item->setStep(lang(textLevel, inlaid->lvl), getStoneLvFont(inlaid->lvl));
    // The label has room for the first attribute alone. A stone without attributes gets one of the
    // texts for an empty hole.
    if (inlaid && !inlaid->attrib.empty()) {
        auto [type, value] = inlaid->attrib[0];
        lblTips->setString(EquipDefine::attrName(type) + " +" + std::to_string(value));
    } else if (hole.state == StoneState::LOCK) {
        lblTips->setString(lang(textHoleOpensAt, getEquipStoneHole(number)));
    } else {
        lblTips->setString(lang(textHoleTakes, EquipDefine::stoneName(number)));
    }
}

void EquipStoneUI::showPiece() {
    rowOf<PieceStand>(*stand).show(piece() ? piece()->itemTId : 0);
    stone->setVisible(piece());
    // Without a piece the power is hidden too, and the inlay data isn't asked for.
    if (!piece()) return forgetPreviousPiece();
    int number = 0;
    for (const StoneHole& hole : EquipInfo::getEquipInlayDataByEquipIndex(position())) {
        ++number;
        holeAt(number).show(number, hole);
    }
    const EquipDetail* detail = detailOf(*piece());
    if (!detail) return;
    power_.setVisible(true);
    // The value is set only if it differs, so a mere redraw leaves the display alone.
    if (detail->power != power_.getCurValue()) power_.setString(detail->power);
}

// ---- inlaying

void EquipStoneUI::onHoleTap(int number) {
    StoneHole hole = EquipInfo::getEquipInlayDataByEquipIndex(position())[std::size_t(number - 1)];
    // The order of the tests matters: buying comes before everything else, and a locked hole is
    // refused before its work is considered.
    if (hole.canBuy) return Shop::quickBuy(EquipDefine::stoneOf(number, EquipDefine::MAX_STONE_LV_CAN_BUY));
    if (hole.state == StoneState::LOCK) return refuse(textHoleNotOpen);
    // Whether a stone is replaced must be settled now, since the hole will have its new stone when
    // the answer comes.
    if (hole.hasWork()) request_ = {position(), number, hole.stoneTId != 0};
    // CS_STONE_UP names the hole, but CS_PUT_STONE names just the stone and the piece's place, so
    // the hole is known from request_ alone.
    if (hole.state == StoneState::LEVEL_UP) network().sendMsg(CS_STONE_UP{number, position()});
    else if (hole.hasWork()) network().sendMsg(CS_PUT_STONE{hole.itemId, position()});
    else if (hole.stoneTId != 0) Item::showItemTipUI(hole.stoneTId);
}

void EquipStoneUI::onRefreshStone() {
    constexpr int effectOnModel = 34092;
    // Taking the note out gives each request one effect at most, and a refresh that no tap has
    // asked for stays silent.
    std::optional<Request> done = std::exchange(request_, std::nullopt);
    if (!done) return;
    audioEngineManager().playEffect(Sound::EQUIP_INLAY);
    // The holes on the screen may belong to another piece by now.
    if (done->pos != position()) return;
    createAutoreleaseEffect(*holeAt(done->hole).item, effects::filled);
    if (done->replacesStone) createAutoreleaseEffect(*rowOf<PieceStand>(*stand).model, effectOnModel);
}
