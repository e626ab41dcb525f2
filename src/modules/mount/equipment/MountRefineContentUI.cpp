/*
 * Runs the page that uses up spare pieces to refine the piece worn in one place of a line. onShow
 * only resets the state; onFrame then builds one area per frame, and the first stage loads the
 * data and adds the listeners. Later changes go through refreshData, which reloads materials_,
 * before the areas are redrawn. A press on the button sends pieces and keeps their ids in sent_:
 * until an answer, a refusal or a lost connection clears it, they stay out of materials_ and
 * further presses do nothing. The bar moves on its own and has the piece and the places redrawn
 * through its callback.
 */
#include "modules/mount/equipment/MountRefineContentUI.h"

#include "config/FuncOpenDefine.h"
#include "config/GrowthLineRow.h"
#include "config/ItemRow.h"
#include "core/SystemEvents.h"
#include "core/base/Shader.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/Offline.h"
#include "core/managers/AudioEngineManager.h"
#include "core/net/Network.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Effects.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountEquip.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "platform/base/Change.h"

#include <fmt/format.h>

static constexpr int textMaterials = 132434, textTapToUse = 132714, textNoPieces = 132715, textWhatIsUsed = 132606;
static constexpr int textNothingWorn = 130557, textTeamDungeon = 70526, textAdvanceDungeon = 100145;
static constexpr int textHowToRefine = 86708, textCapReached = 100362, textCapForNow = 50146004;
static constexpr int textLevelGained = 100363, textNoMaterial = 100364;
static constexpr int textNoNeed = 100365, textNoneEligible = 132604;
static constexpr int buildStages = 4, cellsInARow = 3;

// The value now, and at the next level.
struct MountRefineContentUI::Gain : Bound {
    // The labels next and rise lie inside the node ahead, so hiding that one node hides both.
    Child<Label> name{this, "name"}, now{this, "now"}, next{this, "ahead/next"}, rise{this, "ahead/rise"};
    Child<Control> ahead{this, "ahead"};
};

// Until team dungeons are open, advance dungeons give the pieces.
static bool mayJoinTeams() { return FuncOpen::checkSysFuncOpen(DUP_MULTI); }
// The choice is made at the tap, so the button leads to team dungeons as soon as they open, even
// if the page was already on display.
static void openDungeonsWithPieces() { gainWays().go(mayJoinTeams() ? DUP_MULTI : DUP_STEP); }

// Can be called again during a fade: the running action is stopped first, then the fade starts
// over from invisible. Cascading makes the node's children fade with it.
static void appear(Control& node, float seconds) {
    node.setCascadeOpacityEnabled(true);
    node.stopAllActions();
    node.setVisible(true);
    node.setOpacity(0);
    node.runAction(engine::fadeIn(seconds));
}

void MountRefineContentUI::build() {
    constexpr float pictureScale = 1.9f, lightScale = 1.8f, powerScale = 0.8f;
    bar.build(*this);
    bar.onLevelGained = [this](int level) { say(textLevelGained, Item::getItemName(templateOf(place_)), level); };
    // The values, the picture and the cells of the places all depend on the level, so both areas
    // are redrawn together.
    bar.onChange = [this] {
        refreshMiddle();
        refreshBottom();
    };
    title->setString(lang(textMaterials));
    hint->setString(lang(textWhatIsUsed));
    noEquipText->setString(lang(textNothingWorn));
    picture->setTouchable(false);
    picture->setScale(pictureScale);
    light->setScale(lightScale);
    glow->setScale(pictureScale * 1.5f);
    power_ = createNoScrollFightNum(*rowOf<Gain>(*powerGroup).now, powerScale);
    nextPower_ = createNoScrollFightNum(*rowOf<Gain>(*powerGroup).next, powerScale);

    onTap(*model, [this] { onModel(); });
    onTap(*capTip, [] {
        // Until team dungeons are open, the text only says that this is the cap for now, and a tap
        // on it does nothing.
        if (mayJoinTeams()) openDungeonsWithPieces();
    });
    btnGo->onClick = openDungeonsWithPieces;
    btnUpgrade->onClick = [this] { onBtnUpgrade(); };
    btnReturn->onClick = [this] { MountLogic::openMountUI(kind_->sType); };
    btnHelp->onClick = [this] { showHelp(lang(texts::rules), lang(textHowToRefine), btnHelp.get()); };
    for (int place = 1; place <= MountDefine::EQUIP_ICON_NUM; ++place) {
        // A tap and a hold mean different things here, so the phases of the touch are handled
        // below and onTap is left without effect.
        placeCell(place).onTap = [] {};
        placeCell(place).on<Event::TouchEvent>(
            [this, place](const Event::TouchEvent& event) { onClickEquipHandler(place, event.touch.etype); });
    }
}

// ---- showing

void MountRefineContentUI::onShow(const EquipRefineChoice& choice) {
    kind_ = &MountDefine::kindOf(choice.funStr);
    // May be outside the valid places. refreshData corrects it in the first build stage, before
    // anything is drawn.
    place_ = choice.index;
    isGuided_ = choice.isGuide;
    chosenItemId_ = shownItemId_ = 0;
    sent_.clear();
    // Starts the staged build again, so a page that is reopened loads and draws everything anew.
    stagesDone_ = 0;
    bar.reset(nullptr);
    tbList->jumpToTop();
    capTip->setString(lang(mayJoinTeams() ? textCapReached : textCapForNow));
    btnGo->setString(lang(mayJoinTeams() ? textTeamDungeon : textAdvanceDungeon));
    for (DisplayObject* piece :
         std::initializer_list<DisplayObject*>{attributes.get(), noEquip.get(), model.get(), bottom.get()}) {
        // Hidden until their build stage, or the arrival of their data, shows them. Otherwise a
        // reopened page would show the previous piece for a few frames.
        piece->setVisible(false);
    }
    openFrameEvent();
    uiManager().closeUI(Screen::MountUI);
}

void MountRefineContentUI::onHide() {
    // Stops the pending hold and the pending redraw of the list, which would otherwise still act
    // on the hidden page.
    stopAllActions();
    tbList->abortLoad();
}

void MountRefineContentUI::onFrame(double) {
    // The bar stands still until all areas are built, because its callback redraws them.
    if (stagesDone_ < buildStages) runBuildStage();
    else bar.refreshProgress();
}

// Builds one area of the page per frame.
void MountRefineContentUI::runBuildStage() {
    constexpr float fadeSeconds = 0.8f;
    switch (++stagesDone_) {
    case 1:
        // Has to come first: it settles place_ and fills materials_, which the later stages read.
        refreshData();
        bar.reset(worn());
        // Listening starts after the data is loaded, so no event can cause a redraw for a place
        // that isn't settled yet.
        return addListeners();
    case 2: return refreshRight();
    case 3: refreshBottom(); return appear(*bottom, fadeSeconds);
    default: refreshMiddle(); return appear(*model, fadeSeconds);
    }
}

void MountRefineContentUI::addListeners() {
    listen<Event::MountEquipStepRefresh, Event::ConnectionIsBack>(&MountRefineContentUI::refreshAll);
    listen<Event::MountEquipRefineRefresh>(&MountRefineContentUI::onRefineSuccess);
    // A refusal and a lost connection are treated alike: in both cases the pieces that were sent
    // are offered again.
    listen<Event::MountEquipRefineRefused, Event::Disconnect>(&MountRefineContentUI::restoreSentPieces);
    listen<Event::OtherEquipDetail, Event::EquipUpdate>(&MountRefineContentUI::refreshMiddle);
    listen<Event::BagRefresh>(&MountRefineContentUI::onBagRefresh);
    // The event is named nowhere in this call, as the method's parameter type tells it.
    listen(&MountRefineContentUI::flyAction);
}

const BagUnit* MountRefineContentUI::wornAt(int place) const { return Bag::getItemByPos(kind_->bagType, place); }

int MountRefineContentUI::templateOf(int place) const {
    std::vector<int> templates = Item::getItemsByType(kind_->equipType, place);
    return templates.empty() ? 0 : templates.front();
}

ItemGrid& MountRefineContentUI::placeCell(int place) const {
    return *bottom->getChild<ItemGrid>("equip" + std::to_string(place));
}

void MountRefineContentUI::refreshData() {
    // An invalid place is replaced by the first one in the line's bag, or by place 1 if nothing is
    // worn.
    if (place_ < 1 || place_ > MountDefine::EQUIP_ICON_NUM) {
        const auto& pieces = Bag::getBagByType(kind_->bagType);
        place_ = pieces.empty() ? 1 : pieces.begin()->first;
    }
    MountEquip::getEquipDataByBagType(kind_->bagType);  // requests the pieces' details, which change with the level
    materials_ = Refinement::materialsOf(*kind_, place_);
    // The bag can still hold pieces that were sent and not yet answered for. Left in, they would
    // be shown and could be sent a second time.
    std::erase_if(materials_, [this](const BagUnit& piece) { return sent_.contains(piece.itemId); });
    bar.setMaxStep(kind_->maxStep());
}

// The data has to be reloaded first, since place_ can change there and all the areas depend on it.
void MountRefineContentUI::refreshAll() {
    refreshData();
    bar.reset(worn());
    refreshRight();
    refreshBottom();
    refreshMiddle();
}

// ---- material

struct MaterialCell : Bound {
    Child<ItemGrid> cell{this, "."};
};

void MountRefineContentUI::refreshRight() {
    // Without a worn piece there is nothing to refine, so the list stays empty even if the bag
    // holds material.
    std::vector<BagUnit> shown = worn() ? materials_ : std::vector<BagUnit>();
    int rowsInSight = int(tbList->getContentSize().height / tbList->rowStep());
    // Rounds up to full rows and fills at least the visible height: 7 pieces need (7 + 2) / 3 = 3
    // rows, but if 5 rows are in sight, 15 cells are made.
    int rows = std::max(rowsInSight, (int(shown.size()) + cellsInARow - 1) / cellsInARow);
    // The added units have no itemTId, and refreshItem draws those as empty cells.
    shown.resize(std::size_t(rows * cellsInARow));
    fill(*tbList, shown, [this](MaterialCell& row, const BagUnit& piece, int) { refreshItem(*row.cell, piece); },
         {.jumpToTop = false, .columns = cellsInARow});
    tip->setString(lang(worn() && materials_.empty() ? textNoPieces : textTapToUse));
    refreshBtnEffect();
}

void MountRefineContentUI::refreshItem(ItemGrid& cell, const BagUnit& piece) {
    // A cell may have shown another piece before, so its picture and its tap are cleared even if
    // it stays empty now.
    cell.clearGrid();
    cell.onTap = {};
    if (piece.itemTId == 0) return;
    cell.show(piece);
    cell.chosen(piece.itemId == chosenItemId_);
    // The arrow needs a worn piece to compare with, so it doesn't appear while the place is empty.
    bool isStronger = worn() && Mount::isStronger(piece, *worn());
    cell.setLvup(isStronger && MountLogic::checkCanWear(piece));
    // Keeps a copy of the piece, because the bag can change between drawing and tapping.
    cell.onTap = [this, piece] {
        chooseItem(piece.itemId);
        uiManager().openUI(Screen::EquipCompareUI, {.unit = piece, .withActions = true});
    };
}

std::vector<ItemGrid*> MountRefineContentUI::materialCells() const {
    std::vector<ItemGrid*> cells;
    for (const Ref<DisplayObject>& row : tbList->getAllItems()) {
        // Rows can have children other than item cells, and these are passed over. The cells are
        // collected anew at each use, since the list can be refilled in between.
        static_cast<Control&>(*row).eachChild([&](DisplayObject& child) {
            if (auto* cell = dynamic_cast<ItemGrid*>(&child); cell && cell->isValid()) cells.push_back(cell);
        });
    }
    return cells;
}

void MountRefineContentUI::chooseItem(std::int64_t itemId) {
    chosenItemId_ = itemId;
    for (ItemGrid* cell : materialCells()) cell->chosen(cell->getItemId() == itemId);
}

void MountRefineContentUI::refreshBtnEffect() {
    // The button still answers a tap while it is disabled, by saying that there is no material.
    if (materials_.empty()) disable(*btnUpgrade, [] { refuse(textNoMaterial); });
    else enable(*btnUpgrade);
    // The guide's wish is used up by the first call, whether or not the arrow can be shown. Later
    // refreshes remove the arrow.
    bool isFromGuide = std::exchange(isGuided_, false);
    if (isFromGuide && choiceForPress().outcome == Refinement::Outcome::HAVE) {
        GuideInterface::doGuide(btnUpgrade.get(), GUIDE_ID::MOUNT_EQUIP_REFINE_GUIDE);
    } else {
        GuideInterface::removeGuideArrow(btnUpgrade.get());
    }
}

// ---- the three places

void MountRefineContentUI::refreshBottom() {
    for (int place = 1; place <= MountDefine::EQUIP_ICON_NUM; ++place) {
        ItemGrid& cell = placeCell(place);
        if (const BagUnit* piece = wornAt(place)) {
            // Shows the template of the place with the worn piece's step and strength, as
            // refreshModelInfo does for the big picture.
            cell.setIcon(templateOf(place), 1, piece->step, piece->strength);
            cell.setStep(fmt::format("+{}", piece->refinement_lv), "step");
            cell.shader();
        } else {
            cell.setIcon(templateOf(place));
            cell.setQuality(1);
            cell.shader(Shader::SHADER_TYPE_GRAY);
        }
        // Marks a place if any material for it can be worn, whether or not it is stronger than the
        // worn piece. The arrows in the list are stricter.
        cell.setLvup(std::ranges::any_of(Refinement::materialsOf(*kind_, place), MountLogic::checkCanWear));
    }
    sprSelected->setPositionX(placeCell(place_).getBoundingBox().centre().x);
}

// A tap selects the place. Holding it shows the piece's tip.
void MountRefineContentUI::onClickEquipHandler(int place, TouchPhase phase) {
    constexpr float longPressSeconds = 0.5f;
    // Moving the finger neither ends the hold nor changes the place.
    if (phase == TouchPhase::moved || phase == TouchPhase::over) return;
    // Reached at the start and at the end of a touch, so lifting the finger within half a second
    // cancels the tip.
    if (longPress_) stopAction(std::exchange(longPress_, {}));
    if (phase != TouchPhase::began) return;
    // The place changes as soon as the finger comes down, so a hold that goes on shows the tip of
    // the new piece.
    if (place_ != place) {
        place_ = place;
        tbList->jumpToTop();
        refreshAll();
    }
    longPress_ = engine::sequence(engine::delay(longPressSeconds), engine::call([this] { onModel(); }));
    runAction(longPress_);
}

// ---- the piece

void MountRefineContentUI::refreshMiddle() {
    refreshAttrInfo();
    refreshModelInfo();
}

void MountRefineContentUI::refreshModelInfo() {
    constexpr int MOUNT_EQUIP_EFFECT[] = {0, 0, 0, 34233, 34233, 34233};  // by colour: purple and better pieces glow
    int itemTId = templateOf(place_);
    // Where nothing is worn, the template is shown as a piece of step 1 without strength.
    int step = worn() ? worn()->step : 1, strength = worn() ? worn()->strength : 0;
    if (itemTId == 0) return;

    const EquipModelRow* row = conf::equip_model().find(itemTId);
    // The looping effect is created only when the model changes, or each refresh would start it
    // from the beginning.
    if (row && changeTo(shownModel_, row->res_id)) createEffect(*light, row->res_id, "model", Loop::yes);
    int color = equipBgColor(Item::getItemColor(itemTId, step, strength));
    if (shownColor_ != color) {
        shownColor_ = color;
        // The colour is the index, so it has to lie between 0 and 5. A new colour needs an entry
        // in the table.
        refreshModelEffect(*glow, MOUNT_EQUIP_EFFECT[color]);
    }
    // Has to be tested before setIcon changes the id. A refresh of the same piece then doesn't
    // fade in again.
    if (picture->getTid() != itemTId) appear(*picture, MountDefine::FIGURE_SHOW_TIME);
    picture->setIcon(itemTId, 1, step, strength);
    titleImage->setSpriteFrameByName(MountLogic::getEquipName(itemTId, step, strength));
}

// Adds up all refinement attributes of the piece, since the page shows them as one number.
static std::int64_t refinedTotal(const EquipDetail& detail) {
    std::int64_t total = 0;
    for (const EquipAttribute& attribute : detail.refinement_attr) total += attribute.value;
    return total;
}

void MountRefineContentUI::refreshAttrInfo() {
    noEquip->setVisible(worn() == nullptr);
    // The old values stay until the new ones arrive. For another piece, they are hidden until then.
    if (changeTo(shownItemId_, worn() ? worn()->itemId : 0)) attributes->setVisible(false);
    if (!worn()) return;
    // Asks for the details of the worn piece at another level by changing a copy. The result is a
    // null pointer until the details are known, and OtherEquipDetail then leads back here.
    auto detailAt = [this](Refinement::Level level) {
        BagUnit piece = *worn();
        piece.step = level.step;
        piece.refinement_lv = level.refineLv;
        return Item::knownOtherEquip(piece, kind_->bagType);
    };
    bool isAtCap = Refinement::isAtCap(bar.level());
    // Goes by the level on the bar rather than that of the worn piece, so that the values keep
    // pace with the bar.
    const EquipDetail* now = detailAt(bar.level());
    // At the cap there is no next level to take details from, so the current ones stand in and the
    // rise is 0.
    const EquipDetail* next = isAtCap ? now : detailAt(*Refinement::nextLevel(bar.level(), kind_->maxStep()));
    if (!now || !next) return;
    attributes->setVisible(true);

    Gain &attribute = rowOf<Gain>(*attributeGroup), &power = rowOf<Gain>(*powerGroup);
    attribute.name->setString(MountEquip::getTargetEquipData(*worn(), kind_->bagType).attrName);
    attribute.now->setString(refinedTotal(*now));
    attribute.next->setString(refinedTotal(*next));
    attribute.rise->setString(refinedTotal(*next) - refinedTotal(*now));
    power_.setString(now->power);
    nextPower_.setString(next->power);
    power.rise->setString(next->power - now->power);

    // without next values, the current ones are centred
    for (Control* group : {attributeGroup.get(), powerGroup.get()}) {
        rowOf<Gain>(*group).ahead->setVisible(!isAtCap);
        // Measured from the home position and not from the present one, so repeated refreshes
        // don't add up. At the cap, a group 200 wide stands 56 to the right of home.
        group->setPositionX(group->home().x + (isAtCap ? 0.28f * group->getContentSize().width : 0));
    }
}

void MountRefineContentUI::onModel() {
    // A worn piece shows its own tip. An empty place shows that of its template, and nothing
    // happens if it has none.
    if (worn()) Item::showEquipTip({.unit = *worn(), .bagType = kind_->bagType, .isWear = true});
    else if (int itemTId = templateOf(place_)) Item::showEquipTip({.unit = {.itemTId = itemTId}});
}

// ---- using material

Refinement::Choice MountRefineContentUI::choiceForPress() const {
    // Matters for the guide in refreshBtnEffect, because onBtnUpgrade refuses an empty place
    // earlier, with a text of its own.
    if (!worn()) return {Refinement::Outcome::NO_HAVE};
    return Refinement::siftMaterialItem(materials_, worn()->step, bar.missing());
}

void MountRefineContentUI::onBtnUpgrade() {
    // Allows one request at a time: nothing is chosen while the bar still runs or pieces await an
    // answer.
    if (bar.isRunning() || !sent_.empty()) return;
    if (!worn()) return refuse(textNothingWorn);
    using enum Refinement::Outcome;
    Refinement::Choice choice = choiceForPress();
    switch (choice.outcome) {
    case HAVE: return refineWith(choice.pieces);
    case NO_NEED: return refuse(textNoNeed);
    case NO_HAVE: return refuse(textNoMaterial);
    case NO_REQUIRE: return refuse(textNoneEligible);
    }
}

void MountRefineContentUI::refineWith(const std::vector<BagUnit>& pieces) {
    // Has to come before any change, because without a request no answer would come to clear
    // sent_.
    if (sayIfOffline()) return;
    tbList->jumpToItemTop(1);
    CS_GROWTH_EQUIP_REFINE request{kind_->bagType, worn()->itemId, {}};
    std::int64_t exp = 0;
    for (const BagUnit& piece : pieces) {
        exp += Refinement::materialExp(piece);
        request.materials.push_back(piece.itemId);
        sent_.insert(piece.itemId);
        // A piece that has a cell in the list melts there. For one without a cell, an icon flies
        // from the middle of the button instead.
        if (auto* inSight = findIn(materialCells(), piece.itemId, &ItemGrid::getItemId)) melt(*inSight);
        else flyItemToTarget(*picture, piece.itemTId, 1, btnUpgrade->convertToWorldSpace(btnUpgrade->centerInner()));
    }
    // refreshData would do this too, but only at the next event. Until then, the button and the
    // list must not count the pieces.
    std::erase_if(materials_, [this](const BagUnit& piece) { return sent_.contains(piece.itemId); });
    // Gives the bar the experience of all the sent pieces before the server has answered.
    bar.setAddedExp(exp);
    // The callback raises the same event as a refusal, so restoreSentPieces also brings the pieces
    // back in that case.
    network().sendMsg(request, {}, [] { eventBus().dispatch(Event::MountEquipRefineRefused{}); });
    audioEngineManager().playEffect(Sound::EQUIP_MELTING);
    redrawListSoon();
}

void MountRefineContentUI::melt(ItemGrid& cell) {
    // The flight has to start before the cell is cleared, as it uses the icon that the cell still
    // shows.
    cell.moveIconFading(*picture);
    refreshItem(cell, {});
    createAutoreleaseEffect(cell, effects::usedUp);
}

// The player has tapped "use" or "wear" in a piece's tip.
void MountRefineContentUI::flyAction(const Event::MountRefineFlyItem& flight) {
    constexpr int toWear = 2;
    for (ItemGrid* cell : materialCells()) {
        if (cell->getItemId() != chosenItemId_) continue;
        // Any type other than 2 counts as use: the piece melts into the picture. A piece to wear
        // flies to the selected place below.
        if (flight.itype != toWear) {
            melt(*cell);
        } else {
            cell->moveIconFading(placeCell(place_));
            refreshItem(*cell, {});
        }
    }
    // Takes back the added experience, unless the bar is still running with it.
    if (!bar.isRunning()) bar.setAddedExp(0);
    redrawListSoon();
}

// Waits a second so that flying icons land before the cells are filled anew. A redraw that is
// still waiting is replaced, so several calls in quick succession lead to one redraw, a second
// after the last.
void MountRefineContentUI::redrawListSoon() {
    constexpr float flightSeconds = 1;
    chooseItem(0);
    if (listRedraw_) stopAction(listRedraw_);
    listRedraw_ = engine::sequence(engine::delay(flightSeconds), engine::call([this] { refreshRight(); }));
    runAction(listRedraw_);
}

// The material may leave the bag while its icon is still flying.
void MountRefineContentUI::onBagRefresh() {
    // redrawListSoon clears the choice, so it is remembered here and set again afterwards.
    std::int64_t chosen = chosenItemId_;
    refreshData();
    refreshBottom();
    redrawListSoon();
    chooseItem(chosen);
}

void MountRefineContentUI::restoreSentPieces() {
    // Has to come before refreshData, which would otherwise filter the same pieces out again.
    sent_.clear();
    refreshData();
    redrawListSoon();
}

void MountRefineContentUI::onRefineSuccess() {
    // Opens the button for the next press, though onBtnUpgrade still waits for the bar to finish.
    sent_.clear();
    refreshData();
    // The last material may just have been used up, and the button has to show that at once.
    refreshBtnEffect();
    // The bar runs to the new level instead of jumping there as in refreshAll. If the piece was
    // taken off in the meantime, it stays as it is.
    if (worn()) bar.runTo(*worn());
}
