/*
 * Runs the page on which a player browses the illusions of one line, activates them, raises their
 * stars and wears them. onShow requests the list and at once selects a default from the data
 * already held; the reply may correct that choice while autoSelect_ is set. Selecting goes through
 * select, which replaces the figure, requests the detail and redraws from selected_. Events then
 * lead back into the same update methods, which read the state afresh from IllusionInfo, so a
 * click handler just sends its request and changes nothing on the page.
 */
#include "modules/illusion/ui/IllusionUI.h"

#include "core/net/Network.h"
#include "core/utils/SharedTexts.h"
#include "modules/illusion/Illusion.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountAttributes.h"
#include "modules/mount/MountInfo.h"

static constexpr int textNeedsStep = 105166, textNoSkill = 105167;
static constexpr int ILLUSION_ITEM_TAB_LIST_SHOW_NUM = 4;
static constexpr float ILLUSION_ITEM_TAB_LIST_DX = 137;  // between two portraits

// ---- stars: five marks in three colours

static constexpr int MAX_STAR = 5;

// Each colour covers five levels: 1 to 5 are blue, 6 to 10 purple, 11 and above yellow. The clamp
// keeps levels beyond 15 on the last colour.
static std::string starPicture(int starLevel) {
    constexpr const char* tiers[] = {"blue", "purple", "yellow"};
    int tier = std::clamp((starLevel - 1) / MAX_STAR, 0, 2);
    return std::string("qk.img.star") + tiers[tier];
}

// Counts within the current colour: level 5 lights five marks, level 6 starts again with one,
// level 13 lights three. Level 0 or less lights none.
static int litStars(int starLevel) { return starLevel < 1 ? 0 : std::min((starLevel - 1) % MAX_STAR + 1, MAX_STAR); }

static void showStars(Control& stars, int starLevel, const char* size = "") {
    for (int number = 1; number <= MAX_STAR; ++number) {
        bool isLit = number <= litStars(starLevel);
        stars.getChild<Image>("star" + std::to_string(number))
            ->setSpriteFrameByName(isLit ? starPicture(starLevel) + size : "qk.img.starblack");
    }
}

// ---- the strip

struct IllusionUI::Portrait : Bound {
    Child<Control> cell{this, "."}, figure{this, "figure"}, stars{this, "stars"};
    Child<DisplayObject> lock{this, "lock"}, frame{this, "chosen"};
    Child<Label> tips{this, "lblTips"};
    const IllusionRow* row = nullptr;
};

struct IllusionUI::Attribute : Bound {
    Child<Label> name{this, "lblPropertyName"}, value{this, "lblPropertyNum"}, gain{this, "lblAddFight"};
    Child<Image> picture{this, "picture"};
    Child<DisplayObject> arrow{this, "qk.img.rise01"};
};

void IllusionUI::build() {
    power_ = createFightEffectWithAdjustCenter(*fight, 0.8f);
    letSwipe();
    mountname->touchEnabled = false;
    attrList->setItemInterval(0);  // so that all five attributes fit
    itemList->setDirectionHorizontal();
    itemList->on<Event::ScrollEvent>([this](const Event::ScrollEvent&) { updateArrows(); });
    // The left button moves the content to the right, hence the positive step, which brings
    // earlier portraits into view.
    turnLeft->onClick = [this] { scrollStrip(1); };
    turnRight->onClick = [this] { scrollStrip(-1); };
    for (const char* slot : {"skill1", "skill2", "skill3"}) onTap(*skill->getChild(slot), [] { refuse(textNoSkill); });
    // Dereferences selected_ unchecked. That relies on updateFigureState, which shows this button
    // only if the selected illusion is active.
    huanxing->onClick = [this] { network().sendMsg(CS_ADVANCED_FIGURE{selected_->type, selected_->figure}); };
    btnPromote->onClick = [this] { promote(); };
    btnPromote->onDisableClick = [this](Button&) { sayWhyNot(); };
}

void IllusionUI::onShow(MountType type) {
    type_ = type;
    // Has to be set before the list arrives, because onInfoListUpdate reads it to decide whether
    // it may move the selection.
    autoSelect_ = true;
    Illusion::requestIllusionInfo(type_);
    listen<Event::IllusionInfoListRefresh>(&IllusionUI::onInfoListUpdate);
    listen<Event::BagRefresh, Event::MountUIStepSet>(&IllusionUI::refreshPortraits);
    listen<Event::IllusionDetailInfoUpdate>(&IllusionUI::updateDetail);
    listen<Event::MountUIFigureChanged>(&IllusionUI::updateFigureState);
    refreshStrip();
    select(kept<IllusionInfo>().getDefault(type_));
}

void IllusionUI::onHide() {
    removeFigure();
    // updateDetail and updatePromote return early on a null selection, so an update after hiding
    // has no row to work on.
    selected_ = nullptr;
}

const IllusionEntry* IllusionUI::entry() const {
    return selected_ ? kept<IllusionInfo>().getInfoByTypeAndId(type_, selected_->id) : nullptr;
}

void IllusionUI::refreshStrip() {
    std::vector<const IllusionRow*> all = rows();
    // Pads the list with nullptr up to four cells. With two illusions the last two cells have no
    // row and show the lock instead of a figure.
    all.resize(std::max<std::size_t>(all.size(), ILLUSION_ITEM_TAB_LIST_SHOW_NUM));
    fill(*itemList, all, [this](Portrait& portrait, const IllusionRow* const& row, int) {
        portrait.row = row;
        portrait.figure->removeAllChildren();
        portrait.lock->setVisible(!row);
        if (const FigureRow* figure = row ? IllusionInfo::getModelData(*row) : nullptr) {
            constexpr float usual = 0.27f, ofPets = 0.42f;
            ResultEffect look = LineModel::lookOf(MountType(row->type), *figure);
            // showFigure waits for a figure with a positive id2 to appear; the small portraits
            // drop that part of the look.
            look.id2 = 0;
            look.scale = type_ == TYPE_LC ? ofPets : usual;
            portrait.figure->add(create<LineModel>("figure", look));
        }
        showPortrait(portrait, row);
    }, {.onDone = [this] { updateArrows(); }});
}

static void blink(DisplayObject& node) {
    using namespace engine;
    node.runAction(repeatForever(sequence(fadeTo(1, 0), fadeTo(1, 255))));
}

// Draws one of four states: an empty cell, an owned illusion with its stars, one that can be
// activated, with a blinking green tip, or one that can't yet, with a red tip. It is called again
// on the same cell after each change, so it sets every part anew.
void IllusionUI::showPortrait(Portrait& portrait, const IllusionRow* row) {
    constexpr int textCanActivate = 105163, textNotActive = 105164;
    const IllusionInfo& info = kept<IllusionInfo>();
    const IllusionEntry* own = row ? info.getInfoByTypeAndId(row->type, row->id) : nullptr;
    bool isWaiting = row && !own && info.canBeActivated(*row);

    portrait.frame->setVisible(row && row == selected_);
    commonUI().setRedDot(*portrait.cell, isWaiting || (own && info.canBeUpStar(*row)));
    portrait.figure->setOpacity(own ? 255 : 130);
    // A previous call may have left the tip blinking at some partial opacity. The endless action
    // has to stop before the opacity is restored, or it would go on changing it.
    portrait.tips->stopAllActions();
    portrait.tips->setOpacity(255);
    portrait.tips->setString(!row || own ? "" : lang(isWaiting ? textCanActivate : textNotActive));
    portrait.tips->setColor(isWaiting ? Color::GREEN : Color::RED);
    if (isWaiting) blink(*portrait.tips);

    portrait.stars->setVisible(own);
    if (own) showStars(*portrait.stars, own->starLevel, "small");
    onTap(*portrait.cell, [this, row] {
        if (row) selectByPlayer(*row);
    });
}

void IllusionUI::onInfoListUpdate() {
    // Reads and clears the flag in one step, so only the first list after opening can move the
    // selection. Later lists just redraw the portraits and the material.
    if (std::exchange(autoSelect_, false)) {
        const IllusionRow& best = kept<IllusionInfo>().getDefault(type_);
        // Selecting the same row again would rebuild the figure and send a second detail request.
        if (&best != selected_) select(best);
        std::vector<const IllusionRow*> all = rows();
        // List items count from 1 while the search gives an index from 0, so the row at index 2 is
        // item 3.
        itemList->jumpToItem(int(std::ranges::find(all, &best) - all.begin()) + 1);
        updateArrows();
    }
    refreshPortraits();
}

void IllusionUI::refreshPortraits() {
    for (const Ref<DisplayObject>& cell : itemList->getItems()) {
        Portrait& portrait = rowOf<Portrait>(*cell);
        showPortrait(portrait, portrait.row);
    }
    // The same events change what the player owns or has reached, so the cost and the button must
    // follow the portraits.
    updatePromote();
}

void IllusionUI::updateArrows() {
    turnLeft->setVisible(!itemList->isLeft());
    turnRight->setVisible(!itemList->isRight());
}

void IllusionUI::scrollStrip(int by) {
    itemList->setInnerPositionX(itemList->inner().getPositionX() + float(by) * ILLUSION_ITEM_TAB_LIST_DX,
                                Motion::animated);
    updateArrows();
}

// ---- the selected illusion

void IllusionUI::select(const IllusionRow& row) {
    // Comes first, because the frames, the detail request and the updates below all read
    // selected_.
    selected_ = &row;
    mountname->setSpriteFrameByName("MountName02-" + std::to_string(row.name_id));
    mountname->setFrameSize();
    showFigure(row);
    for (const Ref<DisplayObject>& cell : itemList->getItems()) {
        Portrait& portrait = rowOf<Portrait>(*cell);
        portrait.frame->setVisible(portrait.row == selected_);
    }
    // updateDetail draws whatever detail is already held for this illusion. The answer to the
    // request raises an event that runs it again with the new values.
    askForDetail();
    updateDetail();
}

// A late packet must not change the player's own selection.
void IllusionUI::selectByPlayer(const IllusionRow& row) {
    autoSelect_ = false;
    select(row);
}

void IllusionUI::selectNext(int by) {
    std::vector<const IllusionRow*> all = rows();
    // The difference is signed, so stepping back from index 0 gives -1 and is caught below. With
    // five illusions, index 4 plus 1 gives 5, which also slides the figure back.
    auto place = std::ranges::find(all, selected_) - all.begin() + by;
    if (place < 0 || place >= std::ssize(all)) return slideBack();
    selectByPlayer(*all[std::size_t(place)]);
    itemList->jumpToItemByAction(int(place) + 1);
}

// ---- the selected illusion's figure

void IllusionUI::letSwipe() {
    constexpr int draggedOpacity = 200;
    // The other callbacks of the swipe may use figure_ unchecked because a drag can't begin
    // without a figure, or while one is still appearing.
    swipe_.mayBegin = [this] { return figure_ && !isAppearing_; };
    swipe_.follow = [this](float pulled) {
        figure_->stopAllActions();
        figure_->setOpacity(draggedOpacity);
        figure_->setPosition(pulled, 0);
    };
    swipe_.isFirst = [this] { return rows().front() == selected_; };
    swipe_.browse = [this](int by) { selectNext(by); };
    swipe_.slideBack = [this] { slideBack(); };
    swipe_.watch(*stage);
}

void IllusionUI::showFigure(const IllusionRow& row) {
    removeFigure();
    const FigureRow* figure = IllusionInfo::getModelData(row);
    if (!figure) return;
    ResultEffect look = LineModel::lookOf(MountType(row.type), *figure);
    // Must precede the creation of the model, whose callback clears the flag; the other order
    // could leave the figure undraggable.
    isAppearing_ = look.id2 > 0;
    figure_ = figurePlace->add(create<LineModel>("figure", look, [this] { isAppearing_ = false; }));
}

void IllusionUI::removeFigure() {
    figurePlace->removeAllChildren();
    figure_ = nullptr;
    isAppearing_ = false;
    // Ends a drag in progress together with its figure, since follow would otherwise dereference
    // an empty figure_.
    swipe_.end();
}

void IllusionUI::slideBack() {
    if (!figure_) return;
    figure_->stopAllActions();
    figure_->setOpacity(255);
    figure_->runAction(engine::moveTo(MountDefine::FIGURE_SLIDE_TIME, {}));
}

void IllusionUI::askForDetail() {
    if (selected_) network().sendMsg(CS_ILLUSION_DETAIL{selected_->type, selected_->id});
}

void IllusionUI::updateFigureState() {
    // The worn test is evaluated only for an active illusion, which also guarantees that selected_
    // isn't null there.
    bool isActive = entry(), isWorn = isActive && mountInfo()[type_].figure == selected_->figure;
    huanxing->setVisible(isActive && !isWorn);
    yihuanxing->setVisible(isWorn);
}

void IllusionUI::updateDetail() {
    if (!selected_) return;
    updateFigureState();
    updateStars();
    updatePromote();
    const IllusionDetail* detail = kept<IllusionInfo>().latestDetail(selected_->id);
    power_.setVisible(detail);
    attrList->setVisible(detail);
    // Hidden up front, so that without a detail no gain remains from the illusion selected before.
    // updateAttributes shows both again if there is a gain.
    addFight->setVisible(false);
    fightArrow->setVisible(false);
    if (detail) updateAttributes(*detail);
    for (const Ref<DisplayObject>& cell : itemList->getItems()) {
        Portrait& portrait = rowOf<Portrait>(*cell);
        if (portrait.row == selected_) showPortrait(portrait, selected_);
    }
}

void IllusionUI::updateStars() {
    const IllusionEntry* own = entry();
    starInfo->setVisible(own);
    if (own) showStars(*starInfo, own->starLevel);
}

void IllusionUI::updateAttributes(const IllusionDetail& detail) {
    // Gains are shown for an active illusion below its top star; otherwise the additional values
    // are left out even if the detail carries some.
    bool rises = entry() && detail.starLevel < detail.maxStarLevel;
    power_.setString(detail.fight);
    addFight->setString(detail.addFight);
    addFight->setVisible(rises && detail.addFight > 0);
    fightArrow->setVisible(addFight->isVisible());

    fill(*attrList, detail.attribute, [=](Attribute& row, const LineAttribute& attribute, int number) {
        std::string name = MountAttributes::getPropertyStrByType(attribute.type);
        // For a special attribute the name serves as the name of a picture, so the text is emptied
        // and the picture shown. An empty name falls back to the label.
        bool isPainted = MountAttributes::isSpecial(attribute.type) && !name.empty();
        row.name->setString(isPainted ? "" : name);
        row.picture->setVisible(isPainted);
        if (isPainted) row.picture->setSpriteFrameByName(name);
        row.value->setString(attribute.value);

        const LineAttribute* gain = nullptr;
        // number counts from 1. For the third attribute with two gains, 3 <= 2 fails and gain
        // stays nullptr. A gain of another type at the same place is ignored as well.
        if (number <= std::ssize(detail.addAttribute)) gain = &detail.addAttribute[std::size_t(number - 1)];
        bool hasGain = rises && gain && gain->type == attribute.type && gain->value > 0;
        row.gain->setVisible(hasGain);
        row.arrow->setVisible(hasGain);
        if (hasGain) row.gain->setString(gain->value);
    });
}

// ---- the material

void IllusionUI::updatePromote() {
    constexpr int textActivateTitle = 105161, textStarTitle = 105162, textActivate = 50136001, textStar = 130402;
    if (!selected_) return;
    const IllusionInfo& info = kept<IllusionInfo>();
    const IllusionEntry* own = entry();
    // A maximum of 0 doesn't count as reached, so such an entry keeps the upgrade part visible.
    bool isAtTop = own && own->maxStarLevel > 0 && own->starLevel >= own->maxStarLevel;
    max->setVisible(isAtTop);
    upgrade->setVisible(!isAtTop);
    heading->setString(lang(own ? textStarTitle : textActivateTitle));
    btnPromote->setString(lang(own ? textStar : textActivate));
    if (own) {
        // The cost belongs to the star to be gained: at level 3 the row of level 4 is read.
        // Without such a row the empty list hides the material.
        const IllusionStarRow* next = IllusionInfo::getStarConfigByIdAndStar(selected_->id, own->starLevel + 1);
        showMaterial(next ? next->material_list : std::vector<EquipMaterial>(), info.canBeUpStar(*selected_));
    } else if (selected_->condition == IllusionRow::ACTIVE_CONDITION_TYPE_STEP) {
        showStepNeeded();
    } else {
        showMaterial(selected_->material_list, info.canBeActivated(*selected_));
    }
}

// Ties the red dot to the usable state. A disabled button still reacts to a click, through
// onDisableClick, and gives the reason.
static void setUsable(Button& button, bool on) {
    button.setState(on ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
    commonUI().setRedDot(button, on);
}

// Displays the first material of the list only, while isEnough comes from the caller's check. With
// 3 owned and 5 needed the text holds 3/5 in red.
void IllusionUI::showMaterial(const std::vector<EquipMaterial>& materials, bool isEnough) {
    constexpr int textNeed = 105165;
    // showStepNeeded uses need2 in place of the material, so each of the two methods hides what
    // the other one shows.
    need2->setVisible(false);
    material->setVisible(!materials.empty());
    need->setVisible(!materials.empty());
    setUsable(*btnPromote, isEnough);
    if (materials.empty()) return;
    std::int64_t owned = Bag::getCntByItemTId(materials[0].tid);
    material->setIcon(materials[0].tid);
    need->setString(lang(textNeed, std::to_string(owned) + "/" + std::to_string(materials[0].num)));
    need->setColor(owned < materials[0].num ? Color::RED : Color::GREEN);
}

// Needs a selection: it converts the step limit of selected_ into the big step that the texts
// mention.
int IllusionUI::bigStepNeeded() const { return MountDefine::getBigStepByStep(selected_->step_limit); }

void IllusionUI::showStepNeeded() {
    bool isReached = kept<IllusionInfo>().canBeActivated(*selected_);
    material->setVisible(false);
    need->setVisible(false);
    need2->setVisible(true);
    need2->setString(lang(textNeedsStep, lang(MountDefine::kindOf(type_).name), bigStepNeeded()));
    need2->setColor(isReached ? Color::GREEN : Color::RED);
    setUsable(*btnPromote, isReached);
}

void IllusionUI::sayWhyNot() {
    // The step is the reason only for an illusion that isn't active yet and is unlocked by a step.
    // In the other cases the material is named.
    bool needsStep = !entry() && selected_->condition == IllusionRow::ACTIVE_CONDITION_TYPE_STEP;
    if (!needsStep) return refuse(texts::noMaterial);
    std::string step = std::to_string(bigStepNeeded());
    refuse(textNeedsStep, lang(MountDefine::kindOf(type_).name), getRedTxt(step));
}

// Raises the star of an active illusion or activates another one. The condition is asked again at
// the click, whatever state the button was last drawn in.
void IllusionUI::promote() {
    IllusionInfo& info = kept<IllusionInfo>();
    if (entry()) {
        if (!info.canBeUpStar(*selected_)) return sayWhyNot();
        info.requestIllusionUpStar(*selected_);
    } else {
        if (!info.canBeActivated(*selected_)) return sayWhyNot();
        network().sendMsg(CS_ACTIVE_ILLUSION{selected_->type, selected_->id});
    }
}
