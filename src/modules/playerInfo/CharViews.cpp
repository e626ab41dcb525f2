/*
 * Fills the views of a character's data: lists of attributes, the name with its faction's sign,
 * and the pieces worn. For each list, a function builds rows of caption and value, which
 * showAttList() writes into the numbered lines of a prepared control. A WornPanel needs build()
 * before showName() and showEquip(), since build() binds its parts to the control.
 */
#include "modules/playerInfo/CharViews.h"

#include "core/utils/Lang.h"
#include "core/utils/Math.h"
#include "modules/master/MasterDefine.h"

#include <fmt/format.h>

// Fades a node in as one of a series, each 0.02 seconds after the one before: index counts from 1,
// so the third starts after 0.04 seconds.
void runLoadEffect(DisplayObject& node, int index) {
    using namespace engine;
    struct Loading {
        Ref<Action> action;
    };
    // A reference to what is stored with the node, so the assignment below keeps the new action
    // there and a later call can stop it before starting again.
    Ref<Action>& loading = node.ext<Loading>().action;
    node.stopAction(loading);
    node.setVisible(true);
    node.setOpacity(0);
    loading = node.runAction(sequence(delay(0.02f * float(index - 1)), fadeIn(0.3f)));
}

// ---- attributes

namespace {
struct AttRow {
    std::string strType;  // the attribute's name
    std::string value;
};
using AttList = std::vector<AttRow>;

struct ValueLine : Bound {
    Child<DisplayObject> attbg{this, "attbg"};
    Child<Label> atttype{this, "atttype"}, val{this, "val"};
};
}

static AttRow plainRow(int caption, std::int64_t value) { return {lang(caption), std::to_string(value)}; }

static AttList getBaseAttList(const OtherPlayerData& who) {
    return {plainRow(86306, who.attack), plainRow(86307, who.defense), plainRow(86308, who.maxHp),
            plainRow(100108, who.hit),   plainRow(100109, who.critic), plainRow(100110, who.evade),
            plainRow(100111, who.tenaci)};
}

static AttList getSpecialAttList(const OtherPlayerData& who) {
    constexpr int textCriticalDamage = 70111, textMoreDamage = 70112, textLessDamage = 70113;
    // Rounds down to one decimal: 1239 hundredths are 12.39 and become 12.3%.
    auto percent = [](std::int64_t hundredths) {
        return fmt::format("{:.1f}%", Math::getFloorDecimal(double(hundredths) / 100, 1));
    };
    return {{lang(textCriticalDamage), fmt::format("{}%", who.criticalDamage / 100 + DEFAULT_CRITICAL_DAMAGE)},
            {lang(textMoreDamage), percent(who.deepenDamage)},
            {lang(textLessDamage), percent(who.reduceDamage)}};
}

static AttList getOtherAttList(const OtherPlayerData& who) {
    return {plainRow(100112, who.evil), plainRow(100113, who.charm), plainRow(100114, who.honey)};
}

static void showAttList(Control& list, const char* heading, int text, const AttList& rows) {
    list.getChild<Label>(heading)->setString(lang(text));
    int number = 0;
    for (const AttRow& row : rows) {
        // The control must have a child for each row, from att1 upwards.
        ValueLine& line = rowOf<ValueLine>(*list.getChild("att" + std::to_string(++number)));
        line.attbg->setVisible(number % 2 == 0);
        line.val->setString(row.value);
        line.atttype->setString(row.strType);
    }
}

void showBaseAtt(Control& list, const OtherPlayerData& who) {
    showAttList(list, "baseatttitle", 130081, getBaseAttList(who));
}

void showSpecialAtt(Control& list, const OtherPlayerData& who) {
    showAttList(list, "specialatttitle", 130082, getSpecialAttList(who));
}

void showOtherAtt(Control& list, const OtherPlayerData& who) {
    showAttList(list, "othertitle", 130084, getOtherAttList(who));
}

// ---- what the character wears

void WornPanel::build(Control& bottom, Call<void(const BagUnit&)> onPiece) {
    bind(bottom, bottom.getName());
    // showName() places the name and the sign by their middles.
    lblName->setAnchorPoint(0.5f, 0.5f);
    lblName->setDimensions(0, 0);
    imgCampSign->setAnchorPoint(0.5f, 0.5f);
    pieces_.build(bottom, [onPiece](const BagUnit& piece, ItemGrid&) { onPiece(piece); });
}

void WornPanel::showName(const OtherPlayerData& who) {
    constexpr int textLevel = 70130;
    playerlv->setString(lang(textLevel, who.level));
    viplv->setString(who.vipLevel);
    lblName->setString(who.playerName);
    bool hasFaction = who.unionId != 0;
    // Centres sign and name as one block. With a sign 40 wide and a name 100 wide, the name moves
    // 20 right and covers -30 to 70, and the sign moves 50 left and covers -70 to -30. Without a
    // faction the width counts as 0 and the name stays in the middle.
    float signWidth = hasFaction ? imgCampSign->getContentSize().width : 0;
    lblName->moveToCenter(signWidth / 2);
    imgCampSign->moveToCenter(-lblName->getContentSize().width / 2);
    imgCampSign->setSpriteFrameByName(who.unionId == 1 ? "qk.img.justice3" : "qk.img.evil3");
    imgCampSign->setVisible(hasFaction);
}

void WornPanel::showEquip(const std::vector<BagUnit>& worn, bool fadesIn) {
    pieces_.show(worn);
    if (!fadesIn) return;
    int index = 0;
    for (ItemGrid* cell : pieces_.cells()) runLoadEffect(*cell, ++index);
}
