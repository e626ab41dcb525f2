/*
 * Lets the player select pieces as material, previews their experience and strengthens the worn
 * piece with them. refreshEquipMaterial loads pieces_ and empties selection_; toggle and selectAll
 * change the selection and redraw it through showSelection. askForStrength stores the expected
 * course in sent_, onResult lets the icons fly and then starts the run, and actProgress moves the
 * bar frame by frame. The end of the run or a refusal clears sent_ and refreshes the window.
 */
#include "modules/mount/equipment/StrengthPage.h"

#include "config/EquipTables.h"
#include "config/ItemRow.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/SharedEffects.h"
#include "modules/mount/equipment/MountEquipUI.h"

#include <fmt/format.h>
#include <ranges>

static constexpr int textNoPiecesToUse = 50146013, textNeedsAStep = 50146014, textStrongest = 50146015;
static constexpr int textStrengthCap = 50146016, textStrengthNow = 50146017, textStrengthNext = 50146018;
static constexpr int textNoneSelected = 50146019, textPiecesComeFrom = 50146020, textSelectPieces = 50146021;
static constexpr std::size_t MOUNT_EQUIP_MATERIAL_CELL_MIN = 8;

struct StrengthPage::Cell : Bound {
    Child<ItemGrid> itemIcon{this, "itemIcon"};
    Child<DisplayObject> sprSelected{this, "sprSelected"};
};

// The experience from a level to the next; 0: there is no next level.
static std::int64_t expToLeave(int itemTId, int level) {
    // The row of a level holds the cost of reaching it, so the cost of leaving level 4 is in the
    // row of level 5.
    const ItemUpgradeExpRow* next = Item::getEquipUpgradeExpAttr(itemTId, level + 1);
    return next ? next->upgrade_exp : 0;
}

// The cap depends on the step. Without a table row it is 0, and askForStrength then finds no level
// to pay for.
static int strengthCapOf(const BagUnit& piece) {
    const ItemUpgradeRow* row = Item::getEquipUpgradeAttr(piece.itemTId, piece.step);
    return row ? row->max_level : 0;
}

// Reads views() directly, so it may be called only while there are views. refreshEquipStrengthUI
// returns early for this reason.
const LinePieceView& StrengthPage::piece() const { return (*window_.views())[MOUNT_EQUIP_CUR_ID]; }

void StrengthPage::build() {
    constexpr int previewOpacity = 89;
    bind(window_, "MountEquipUI");
    progressPre->setOpacity(previewOpacity);
    lvMaterialList->setDirection(ScrollDirection::horizontal);
    selectedAll->onChange = [this](bool all) { selectAll(all); };
    btnUp->onClick = [this] { askForStrength(); };
}

// ---- showing

void StrengthPage::refreshEquipStrengthUI() {
    using enum EquipStrengthState;
    rowOf<PieceHolder>(*equip).show(window_.views() ? &piece().unit : nullptr, window_.kind().bagType);
    if (!window_.views()) {
        return setVisible({singleInfo.get(), beforeInfo.get(), afterInfo.get(), layPg.get(), material.get(),
                           rtTipsInfo.get(), btnUp.get()},
                          false);
    }
    const BagUnit& worn = piece().unit;
    EquipStrengthState state = piece().refineState;
    // MAX alone means the cap of the present step. If the upgrade table has 9 entries, a piece of
    // step 9 is finished, while one of step 8 gets the hint that it needs step 9.
    bool isFinished = state == MAX && worn.step >= std::ssize(Item::getEquipUpgrade(worn.itemTId));
    bool canStrengthen = state == TOO_LITTLE || state == CAN_UP;

    singleInfo->setVisible(isFinished);
    setVisible({beforeInfo.get(), afterInfo.get(), layPg.get(), material.get()}, !isFinished);
    btnUp->setVisible(canStrengthen);
    rtTipsInfo->setVisible(!canStrengthen);
    rtTipsInfo->setString(isFinished     ? richLang(textStrongest)
                          : state == MAX ? richLang(textNeedsAStep, piece().cfg->name, worn.step + 1)
                                         : richLang(textNoPiecesToUse));
    lblEquipUpTitle->setString(lang(textStrengthCap, strengthCapOf(worn)));
    refreshPanels();
    refreshEquipMaterial();
}

void StrengthPage::refreshPanels() {
    if (!window_.views()) return;
    const LinePieceView& next = (*window_.views())[MOUNT_EQUIP_NEXT_STRENGTH_ID];
    BagType bagType = window_.kind().bagType;
    for (Control* panel : {singleInfo.get(), beforeInfo.get()}) {
        rowOf<PieceInfo>(*panel).show(lang(textStrengthNow, piece().unit.strength), piece(), bagType);
    }
    rowOf<PieceInfo>(*afterInfo).show(lang(textStrengthNext, next.unit.strength), next, bagType, &piece().unit);
}

// A need of 0 means that there is no next level, and the bar keeps its last state. With exp 50,
// withMaterial 260 and a need of 200, the bars stand at 25 and 100 percent, and the label reads
// 260/200.
void StrengthPage::showExp(double exp, double withMaterial, std::int64_t need) {
    if (need <= 0) return;
    progress->setPercent(std::min(100.0, 100 * exp / double(need)));
    progressPre->setPercent(std::min(100.0, 100 * withMaterial / double(need)));
    lblStrengthExp->setString(fmt::format("{}/{}", std::int64_t(withMaterial), need));
}

// ---- selecting the material

void StrengthPage::refreshEquipMaterial() {
    pieces_ = MountEquip::getMountEquipMaterial().list;
    // Has to be emptied before the list is filled, because each cell looks up its mark in
    // selection_.
    selection_.clear();
    selectedAll->setSelected(false, CheckBox::Tell::nobody);
    rtTitle->setString(pieces_.empty() ? richLang(textPiecesComeFrom, waysOf(*piece().cfg))
                                       : richLang(textSelectPieces));

    std::vector<BagUnit> cells = pieces_;
    // Three pieces are followed by five empty cells. Those have the id 0, so they get no icon, and
    // toggle ignores a tap on them.
    cells.resize(std::max(cells.size(), MOUNT_EQUIP_MATERIAL_CELL_MIN));
    fill(*lvMaterialList, cells, [this](Cell& cell, const BagUnit& unit, int) {
        cell.itemIcon->clearGrid();
        if (unit.itemTId != 0) cell.itemIcon->show(unit);
        cell.itemIcon->onTap = [this, itemId = unit.itemId] { toggle(itemId); };
        cell.sprSelected->setVisible(selection_.contains(unit.itemId));
    });
    showSelection();
}

void StrengthPage::toggle(std::int64_t itemId) {
    if (itemId == 0 || isBusy()) return;
    // Taking one piece out means that not all are selected any more. The box is unticked without
    // telling its listener, since selectAll(false) would drop the other pieces too.
    if (selection_.erase(itemId)) selectedAll->setSelected(false, CheckBox::Tell::nobody);
    else selection_.insert(itemId);
    showSelection();
}

void StrengthPage::selectAll(bool all) {
    if (isBusy()) return;
    selection_.clear();
    for (const BagUnit& unit : pieces_) {
        if (all) selection_.insert(unit.itemId);
    }
    showSelection();
}

// Every change of the selection ends here, so that the preview, the marks and the button agree
// with selection_.
void StrengthPage::showSelection() {
    const BagUnit& worn = piece().unit;
    std::int64_t need = expToLeave(worn.itemTId, worn.strength), gain = 0;
    for (const BagUnit& unit : pieces_) gain += selection_.contains(unit.itemId) ? MountEquip::expOfMaterial(unit) : 0;
    showExp(double(worn.exp), double(worn.exp + gain), need);
    for (const Ref<DisplayObject>& row : lvMaterialList->getItems()) {
        Cell& cell = rowOf<Cell>(*row);
        cell.sprSelected->setVisible(selection_.contains(cell.itemIcon->getItemId()));
    }

    // With nothing selected, the piece's own experience can still pay for the next level.
    bool isReady = !selection_.empty() || (need > 0 && worn.exp > need);
    if (isReady) enable(*btnUp);
    else disable(*btnUp, [] { refuse(textNoneSelected); });
    addBtnEffect(*btnUp, effects::claimLight)->setVisible(isReady);
}

// ---- strengthening

// Sends only what the piece can take before its cap.
void StrengthPage::askForStrength() {
    if (isBusy()) return;
    const BagUnit& worn = piece().unit;
    // Room is what the piece can still take up to its cap. With 50 experience of its own and two
    // levels left that cost 100 and 200, it is 250.
    std::int64_t room = -worn.exp, gain = 0;
    for (int level = worn.strength; level < strengthCapOf(worn); ++level) room += expToLeave(worn.itemTId, level);

    CS_MOUNT_EQUIP_STRENGTH request{window_.kind().bagType, worn.itemId, {}};
    // Goes through the list from its end. With room for 250 and four selected pieces worth 100
    // each, three are sent, and the fourth loses its selection because 300 is already enough. The
    // gain to show is then cut to 250.
    for (const BagUnit& unit : pieces_ | std::views::reverse) {
        if (gain >= room) selection_.erase(unit.itemId);
        if (!selection_.contains(unit.itemId)) continue;
        gain += MountEquip::expOfMaterial(unit);
        request.materials.push_back(unit.itemId);
    }
    // The marks must match what is sent, since onResult uses them to decide which icons fly.
    showSelection();
    gain = std::max<std::int64_t>(0, std::min(gain, room));
    // Holds the starting values as copies, so the run doesn't depend on changes to the worn piece.
    // A failed send drops them again, and no run can start.
    sent_ = Strengthening{worn.itemTId, worn.strength, double(worn.exp), gain, double(gain)};
    if (!network().sendMsg(request)) sent_.reset();
}

void StrengthPage::onResult(Granted result) {
    constexpr float flightSeconds = 0.7f;
    if (result != Granted::yes || !sent_) {
        resetProgressTimer();
        return window_.refreshUI();
    }
    for (const Ref<DisplayObject>& row : lvMaterialList->getItems()) {
        Cell& cell = rowOf<Cell>(*row);
        if (!cell.sprSelected->isVisible()) continue;
        cell.itemIcon->moveIcon(mainIcon());
        cell.itemIcon->clearGrid();
        cell.sprSelected->setVisible(false);
        createAutoreleaseEffect(*cell.itemIcon, effects::usedUp);
    }
    // If only the piece's own experience was used, nothing flies and there is no need to wait.
    float wait = selection_.empty() ? 0 : flightSeconds;
    root->runAction(engine::sequence(engine::delay(wait), engine::call([this] { startRun(); })));
}

// Runs after a delay and relies on sent_ still being set. resetProgressTimer guarantees this by
// stopping the actions of root when it clears sent_.
void StrengthPage::startRun() {
    createAutoreleaseEffect(mainIcon(), effects::usedUp);
    if (sent_->gain > 0) showMsgOnNode(fmt::format("+{}", sent_->gain), *layPg);
    sent_->isRunning = true;
}

void StrengthPage::actProgress(double seconds) {
    constexpr double runSeconds = 0.4;
    if (!sent_ || !sent_->isRunning) return;
    Strengthening& run = *sent_;
    // The run takes 0.4 seconds whatever the gain: with 800 to show, a frame of 0.02 seconds adds
    // 40. The minimum keeps the last frame from adding more than is left.
    double share = std::min(run.gainToShow, double(run.gain) * seconds / runSeconds);
    run.gainToShow -= share;
    run.exp += share;

    std::int64_t need = expToLeave(run.itemTId, run.level);
    // One frame can pass several levels, each with its own need: 250 experience at a need of 100
    // leaves 150 for the next level. The small tolerance makes up for rounding in the added
    // shares, which could otherwise leave the sum just short of a level.
    for (; need > 0 && run.exp + 1e-6 >= double(need); need = expToLeave(run.itemTId, ++run.level)) {
        run.exp -= double(need);
        createAutoreleaseEffect(*equip, effects::improved);
        artWordScaleInEffect(*equip, "lvUp");
    }
    showExp(run.exp, run.exp, need);
    // Ends when the gain is used up or there is no next level. With a gain of 0 a single call is
    // enough: it counts the levels that the piece's own experience pays for, then finishes.
    if (need > 0 && run.gainToShow > 0) return;
    resetProgressTimer();
    window_.refreshUI();
}

// Also cancels a startRun that is still waiting for the icons to land.
void StrengthPage::resetProgressTimer() {
    root->stopAllActions();
    sent_.reset();
    selection_.clear();
}
