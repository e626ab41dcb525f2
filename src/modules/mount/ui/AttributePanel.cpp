/*
 * Shows a growth line's power at once, and its attributes after a short wait. Requests to fill the
 * list meet in updateAllAttr(), which later lets fillList() write the rows and the special
 * attribute from the page's line. That wait and the timer that hides the gains again both run as
 * actions on panel, so reset() ends them together.
 */
#include "modules/mount/ui/AttributePanel.h"

#include "core/ui/EffectAnimation.h"
#include "modules/mount/MountAttributes.h"
#include "modules/mount/ui/MountContentUINew.h"

struct AttributePanel::Row : Bound {
    Child<Label> name{this, "attrName"}, value{this, "attrValue"}, add{this, "addValue"};
    Child<DisplayObject> arrow{this, "qk.img.rise01"};
};

void AttributePanel::build() {
    bind(page_, "newMountUI");
    power_ = createFightEffect(*powerNum, {.center = true});
    power_.fire->setOpacity(140);  // keeps the number readable
    attriList->setScrollEnabled(false);
    attriList->setItemInterval(0);
    attriList->setTopInterval(0);
    attriList->setBottomInterval(0);
}

void AttributePanel::listen() {
    eventBus().listen<Event::MountUIAttrUpdate>(page_.scope(), [this](const auto&) {
        updateAttr();
        updateAllAttr(Gains::hidden);
    });
}

void AttributePanel::reset() {
    // This also drops a waiting fill, so pendingWithNext_ must be emptied with it. If it stayed
    // set, updateAllAttr() would never schedule another one.
    panel->stopAllActions();
    pendingWithNext_ = {};
    special->setVisible(false);
    showPower(page_.line().curPower);  // the last known one, until the server has sent the current one
    addpower->setString("");
}

void AttributePanel::showPower(std::int64_t power) {
    power_.setVisible(power > 0);
    power_.setString(power);
}

void AttributePanel::updateAttr() {
    const LineState& line = page_.line();
    int shown = page_.model.shownBigStep();
    bool isAhead = shown > line.bigStep();
    const StepPreview* preview = line.previewOf(MountDefine::getStepByBigStep(shown));
    // Without a preview of the step ahead, the power shown so far stays. With 1000 now and 1500 in
    // the preview, the labels show 1500 and +500.
    if (isAhead && !preview) return;
    std::int64_t power = isAhead ? preview->power : line.curPower;
    showPower(power);
    addpower->setString(isAhead ? "+" + std::to_string(power - line.curPower) : "");
}

// ---- when the list is filled

void AttributePanel::updateAttrValue(bool show, Gains gains) {
    // If show is false, the list isn't filled again, so gains already in it stay until the next
    // fill.
    if (revert_) panel->stopAction(std::exchange(revert_, nullptr));
    if (show) updateAllAttr(gains);
}

void AttributePanel::showGainsForAWhile() {
    constexpr float seconds = 3;
    // Stops an earlier timer first, so a repeated call starts the three seconds anew.
    updateAttrValue(true, Gains::shown);
    revert_ = panel->delayCall([this] { updateAllAttr(Gains::hidden); }, seconds);
}

// Several requests in a short time fill the list once. It shows the gains if one of them asked for these.
void AttributePanel::updateAllAttr(Gains gains) {
    constexpr float moment = 0.1f;
    // The wait counts from the first request, and later ones don't prolong it. The request is
    // emptied before the fill, so the next one starts a new wait.
    if (!pendingWithNext_) panel->delayCall([this] { fillList(*std::exchange(pendingWithNext_, {})); }, moment);
    pendingWithNext_ = pendingWithNext_.value_or(false) || gains == Gains::shown;
}

// ---- content

// The attributes of the next big step. In the last big step, those of the next step.
const LineAttributes* AttributePanel::targetAttributes() const {
    const LineState& line = page_.line();
    bool isTop = line.bigStep() >= page_.kind().maxStep();
    const StepPreview* preview =
        line.previewOf(isTop ? line.step + 1 : MountDefine::getStepByBigStep(line.bigStep() + 1));
    return preview ? &preview->nextPro : nullptr;
}

void AttributePanel::fillList(bool withNext) {
    const LineState& line = page_.line();
    // Even a request without gains gets them while the model is showing the next step.
    const LineAttributes* target = withNext || page_.model.isShowingNext() ? targetAttributes() : nullptr;
    std::int64_t tempAttack = line.tempPro.empty() ? 0 : line.tempPro.front().value;
    fill(*attriList, MountAttributes::baseLines(line.curPro, target, tempAttack),
         [](Row& row, const AttributeLine& text, int) {
        row.name->setString(text.name);
        row.value->setString(text.value);
        row.add->setString(text.add);
        row.arrow->setVisible(!text.add.empty());
    });
    showSpecial(target);
}

// Before the big step that gives the special attribute, it has no current value.
void AttributePanel::showSpecial(const LineAttributes* target) {
    using namespace MountAttributes;
    bool isReached = page_.line().bigStep() >= MountDefine::EXTRA_PROTYPE_BIG_STEP;
    const LineAttribute* now = isReached ? lastSpecial(page_.line().curPro) : nullptr;
    // With a current attribute, the target is searched for the same type, so that the gain
    // compares like with like.
    const LineAttribute* then = !target ? nullptr : now ? find(*target, now->type) : lastSpecial(*target);
    // If no attribute is found, the kind's own type serves before the big step; after it, 0 hides
    // the whole block.
    int type = isReached ? 0 : page_.kind().extraProType;
    if (const LineAttribute* known = now ? now : then) type = known->type;
    special->setVisible(type != 0);
    if (type == 0) return;

    // From 300 to 450 the gain is 150; without a current value all 450 count.
    std::int64_t gain = then ? then->value - (now ? now->value : 0) : 0;
    specialName->setSpriteFrameByName(getPropertyStrByType(type));
    activation->setVisible(!isReached);
    specialValue->setString(now ? valueText(type, now->value) : "");
    specialAdd->setString(gain > 0 ? "+" + valueText(type, gain) : "");
    specialArrow->setVisible(gain > 0);
}
