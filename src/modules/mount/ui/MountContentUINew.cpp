/*
 * Runs the page of one growth line and passes events on to its parts: figure, bar, step-up
 * controls, attributes and slots. onShow() selects the line, asks the server for it and resets the
 * parts; updateShow() then fills them whenever data for this line comes. Two states hold things
 * back. While awaitsLine_ is set, gains of blessing are ignored, and while wonStar_ is set,
 * updates wait until the bar has run full and finishStar() has shown the result.
 */
#include "modules/mount/ui/MountContentUINew.h"

#include "config/GrowthLineRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/net/Network.h"
#include "core/scene/MainScene.h"
#include "core/utils/SharedTexts.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountLogic.h"
#include "qkgame/SceneEvents.h"

void MountContentUINew::build() {
    constexpr int textRules = 132204;
    model.build();
    bar.build();
    stepUp.build();
    attributes.build();
    slots.build();
    hideFigure->onChange = [this](bool) { toggleFigure(); };
    help->onClick = [this] { showHelp(lang(texts::rules), lang(textRules), help.get()); };
}

// ---- selecting a line. Known data is shown at once. For an unknown line the page waits for the server.

void MountContentUINew::onShow(MountType type) {
    const MountKind* wanted = MountDefine::findKind(type);
    // An unknown type falls back to TYPE_ZQ. kind_ has to be set before the resets and
    // slots.refresh() below, which work on the selected line.
    kind_ = wanted ? wanted : &MountDefine::kindOf(TYPE_ZQ);
    mountInfo().funType = kind_->sType;
    awaitsLine_ = true;
    wonStar_ = {};
    network().sendMsg(CS_ADVANCED_INFO{kind_->sType});

    advance->setVisible(false);
    highesetNode->setVisible(false);
    hideFigure->setVisible(kind_->canHideFigure());
    model.reset();
    bar.reset();
    stepUp.reset();
    attributes.reset();
    slots.refresh();
    makeRoomForNext(false);
    addListeners();
    // updateShow() clears awaitsLine_ here, so the server's later answer updates the page without
    // changing the figure again.
    if (!line().curPro.empty()) {
        updateShow();
        attributes.updateAttrValue(true);
    }
    checkNewGuide();
    uiManager().closeUI(Screen::MountRefineUI);
}

void MountContentUINew::onHide() {
    mountInfo().funType = {};
    wonStar_ = {};
    model.leave();
    bar.stop();
    stepUp.stopRun();
    attributes.reset();
}

void MountContentUINew::addListeners() {
    listen(&MountContentUINew::onBlessingGained);
    listen(&MountContentUINew::onStarWon);
    listen<Event::UIGuideMsg>(&MountContentUINew::checkNewGuide);
    listen<Event::MountUIRefresh>([this](const Event::MountUIRefresh& event) {
        // Events can concern another line than the selected one; those are dropped here and in the
        // two handlers above.
        if (event.funType == kind_->sType) updateShow();
    });
    listen<Event::MountUIFigureChanged>([this](const Event::MountUIFigureChanged& change) {
        if (change.funType == kind_->sType) model.showWorn(change.figure);
    });
    attributes.listen();
    stepUp.listen();
    slots.listen();
}

// ---- packets

void MountContentUINew::updateShow() {
    if (wonStar_) return;  // updateShow is called again when the bar has run to the new star
    bar.refresh();
    // The figure is chosen only with the first data after the selection. Later updates leave the
    // player at the figure he has browsed to.
    if (std::exchange(awaitsLine_, false)) model.showBodyIndex(mountInfo().getFigureShowIndex(kind_->sType), false);

    slots.refresh();
    stepUp.refresh();
    // The box means "hide", so the stored value is inverted. Telling nobody keeps toggleFigure()
    // from treating an update as the player's choice.
    hideFigure->setSelected(!line().isShowFigure, CheckBox::Tell::nobody);
    bool isHighest = line().step >= kind_->lastStep();
    highesetNode->setVisible(isHighest);
    advance->setVisible(!isHighest);
}

void MountContentUINew::onBlessingGained(const Event::MountUIStepUpdate& gain) {
    // A gain during the run to a won star would disturb that run, and without the line's data
    // there is nothing to compare it with.
    if (gain.funType != kind_->sType || wonStar_ || awaitsLine_) return;
    bar.gain(gain.preLucky);
    previewNextBigStep();
    stepUp.onMiss();
}

void MountContentUINew::previewNextBigStep() {
    if (line().lucky <= 0) return;
    model.returnLater();
    int bigStep = line().bigStep();
    // At the highest big step there is no next figure. The player's own one is shown instead, with
    // the gains beside the attributes unless the last step is reached.
    if (bigStep < kind_->maxStep()) {
        attributes.updateAttrValue(model.showNextBody(bigStep + 1), Gains::shown);
        return;
    }
    model.showBodyIndex(bigStep);
    if (line().step < kind_->lastStep()) attributes.showGainsForAWhile();
}

// If a second star arrives while the bar still runs for the first one, both are shown together.
void MountContentUINew::onStarWon(const Event::MountUIStepChange& rise) {
    if (rise.funType != kind_->sType) return;
    // oldStep stays that of the first star: a rise from 12 to 13 and then to 14 is shown as one
    // from 12 to 14. The bar isn't started again.
    if (wonStar_) {
        wonStar_->step = rise.step;
        wonStar_->curPower = rise.curPower;
        wonStar_->curProperty = rise.curProperty;
        return;
    }
    wonStar_ = rise;
    bar.runFull(rise, [this] { finishStar(); });
}

void MountContentUINew::finishStar() {
    // wonStar_ must be empty before updateShow() at the end, which would otherwise return at once.
    Event::MountUIStepChange rise = *std::exchange(wonStar_, {});
    int bigStep = line().bigStep();
    // A rise within big step 3 only lights a star, one from 3 to 4 stops the automatic run and
    // opens the result window. At the highest big step each rise does so.
    if (bigStep == kind_->maxStep() || MountDefine::getBigStepByStep(rise.oldStep) < bigStep) {
        stepUp.stopRun();
        uiManager().openUI(Screen::MountStepUpResultUI, rise);
        model.showBodyIndex(bigStep, false);
        attributes.updateAttrValue(true);  // shows the attributes without the gains
    } else {
        bar.lightStar();
    }
    stepUp.onStar();
    updateShow();
}

// ---- the rest

void MountContentUINew::makeRoomForNext(bool on) {
    slots.slideAside(on);
    showAdvertisementPush(on);
}

void MountContentUINew::showAdvertisementPush(bool show) {
    // Without an advertisement for the line the normal panel stays, even beside two figures.
    const LineAdvertisementRow* row = show ? mountInfo().getAdvertisement(kind_->sType) : nullptr;
    sell->setVisible(row);
    grow->setVisible(!row);
    if (!row) return;
    sellGoods->setIcon(row->icon);
    sellWords->setSpriteFrameByName(row->bmfont);
    sellWords->setFrameSize();
    sellName->setString(lang(row->text_1));
}

void MountContentUINew::toggleFigure() {
    using Line = Event::ChangeMountFigureShowState::Line;
    // at() throws for a line that isn't listed, so a line whose canHideFigure() becomes true also
    // needs an entry here.
    static const std::map<MountType, Line> inTheWorld = {
        {TYPE_LC, Line::pet}, {TYPE_XY, Line::wing}, {TYPE_FQ, Line::extKung}, {TYPE_SB, Line::weapon}};
    bool shown = mountInfo()[kind_->sType].isShowFigure = !hideFigure->getSelected();
    eventBus().dispatch(Event::ChangeMountFigureShowState{inTheWorld.at(kind_->sType), shown});
}

bool MountContentUINew::isMountGuide(int guideId) {
    return guideId == GUIDE_ID::MOUNT_GUIDE1 || guideId == GUIDE_ID::MOUNT_GUIDE2;
}

// The growth lines' guides point at the automatic run's button, and after the run at the close button.
void MountContentUINew::checkNewGuide() {
    auto [guideId, stepIdx] = guideInfo().getCurGuideStep();
    if (!isMountGuide(guideId)) return;
    if (stepIdx == 1) GuideInterface::doGuide(&stepUp.runButton(), guideId, 2);
    stepUp.makeWayForArrow();
    // While a finger is down this method calls itself again every 0.2 seconds. It reads the guide
    // step anew each time, so the waiting ends if the guide has moved on.
    if (stepIdx == 2) {
        auto close = getParent()->find<Control>("top/close");
        if (stepUp.run().isOn()) GuideInterface::removeGuideArrow(close);
        // The arrow waits until the finger is lifted, as that may begin a run.
        else if (!mainScene().checkTouchIdNil()) after(0.2, [this] { checkNewGuide(); });
        else GuideInterface::doGuide(close, guideId, 3, {.isShowAni = true});
    }
}
