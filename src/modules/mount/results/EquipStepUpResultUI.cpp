/*
 * Shows a piece of equipment with its picture, power and attributes. An upgraded piece arrives
 * complete and is shown at once. For a new one, showNewPiece looks for its details in the cache;
 * if they aren't there yet, the screen stays empty until an event says that details have come, and
 * looks again. Both paths end in showPiece, which calls celebrate and lists what linesOf has made
 * of the attributes.
 */
#include "modules/mount/results/EquipStepUpResultUI.h"

#include "config/EquipTables.h"
#include "config/GrowthLineRow.h"
#include "config/ItemRow.h"
#include "core/ui/RichText.h"
#include "core/ui/Rt.h"
#include "modules/item/EquipDetails.h"
#include "modules/mount/MountLogic.h"
#include "modules/public/PublicDefine.h"

#include <fmt/format.h>

// A heading, or two columns of rich text.
struct PieceLine {
    // Empty for a line of attributes. A row sets all three texts each time, so the unused ones
    // turn blank.
    std::string heading;
    std::string left = {}, right = {};
};

static constexpr Color pieceGreen{0, 0xee, 0};

// Attributes from 36 on show a picture of the stone that gives them.
static std::string pieceAttributeName(int key) {
    constexpr int firstOfStones = 36;
    std::optional<AttCnf> known = attCnf(key);
    // A key without a known attribute is shown as its number.
    if (!known) return std::to_string(key);
    // The picture is markup, so the result belongs in rich text, not in a plain label. Key 36 with
    // a type of 2 gives the frame qk.img.Stone2.
    return key >= firstOfStones ? rt::picture(fmt::format("qk.img.Stone{}", known->type)) : lang(known->langId);
}

static std::string inGreen(const EquipAttribute& attribute) {
    return pieceAttributeName(attribute.key) + rt::color(pieceGreen, "   " + std::to_string(attribute.value));
}

// Builds three sections. The headings for base attributes and quality appear only if there are
// such attributes; the one for refinement is always there.
static std::vector<PieceLine> linesOf(const EquipDetail& piece) {
    constexpr int textBase = 235, textGrowsWithStep = 89323, textQuality = 86654, textRefinement = 89320,
                  textLevel = 130441;
    std::vector<PieceLine> lines;
    if (!piece.baseAttr.empty()) lines.push_back({lang(textBase)});
    for (auto [key, value] : piece.baseAttr) {
        lines.push_back({"", fmt::format("{}    {}", pieceAttributeName(key), value), lang(textGrowsWithStep)});
    }

    const EquipAttributes& strength = piece.strengthAttr;
    if (!strength.empty()) lines.push_back({lang(textQuality)});
    // Puts two attributes on a line: five of them make three lines, the last with an empty right
    // side.
    for (std::size_t i = 0; i < strength.size(); i += 2) {
        lines.push_back({"", inGreen(strength[i]), i + 1 < strength.size() ? inGreen(strength[i + 1]) : ""});
    }

    lines.push_back({lang(textRefinement)});
    // The same level text stands beside each refinement attribute, as the level belongs to the
    // whole piece.
    std::string level =
        fmt::format("({}{}/{})", lang(textLevel), piece.refinement_lv, Item::getEquipRefinementMaxLvByStep(piece.step));
    for (const EquipAttribute& attribute : piece.refinement_attr) {
        lines.push_back({"", inGreen(attribute), rt::color(pieceGreen, level)});
    }
    return lines;
}

struct EquipStepUpResultUI::Row : Bound {
    Child<Label> heading{this, "heading"};
    Child<RichText> left{this, "left"}, right{this, "right"};
};

void EquipStepUpResultUI::onShow(const EquipResult& result) {
    // Hidden until there are details. The visibility of attributes also tells the listener below
    // whether the piece has been shown.
    picture->setVisible(false);
    attributes->setVisible(false);
    if (result.steppedUp) return showPiece(*result.steppedUp, "qk.type.advancedsuccess");
    // Registered before the first request, so that the answer can't be missed. Once the piece is
    // shown, further events are ignored, and passing false keeps an event from leading to another
    // request.
    listen<Event::OtherEquipDetail>([this, unit = result.unit](const Event::OtherEquipDetail&) {
        if (!attributes->isVisible()) showNewPiece(unit, false);
    });
    showNewPiece(result.unit, true);
}

// Closes the screen for an item that belongs to no growth line. If the details are still missing
// it draws nothing and leaves the rest to the listener.
void EquipStepUpResultUI::showNewPiece(const BagUnit& unit, bool mayAsk) {
    std::optional<MountType> line = MountLogic::getTypeStrByEquipID(unit.itemTId);
    if (!line) return closeUI();
    const EquipDetail* detail = Item::getOtherEquipCache(unit, MountDefine::kindOf(*line).bagType, mayAsk);
    if (detail) showPiece(*detail, "qk.type.xinzhuangbei");
}

void EquipStepUpResultUI::showPiece(const EquipDetail& piece, const char* title) {
    // The height is divided by the scale before use: 170 / 1.8 is about 94.4, which the scale
    // brings back to 170.
    constexpr float pictureScale = 1.6f, lightScale = 1.8f, lightHeight = 170;
    if (!MountLogic::getTypeStrByEquipID(piece.itemTId)) return closeUI();
    const EquipModelRow* model = conf::equip_model().find(piece.itemTId);
    celebrate(
        {.titleNameRes = title,
         .modelNameRes = MountLogic::getEquipName(piece.itemTId, piece.step, piece.strength),
         .effect = {.id = model ? model->res_id : 0, .offset = {0, lightHeight / lightScale}, .scale = lightScale},
         .curPower = piece.power});
    picture->setVisible(true);
    picture->setTouchable(false);
    picture->setScale(pictureScale);
    picture->setIcon(piece.itemTId, 1, piece.step, piece.strength);
    // From here on the listener in onShow counts the piece as shown.
    attributes->setVisible(true);
    fill(*list, linesOf(piece), [](Row& row, const PieceLine& line, int) {
        row.heading->setString(line.heading);
        row.left->setString(line.left);
        row.right->setString(line.right);
    }, {.atOnce = 1});
}
