/*
 * Presents a new function or item, lets the player claim it and flies its model to its place.
 * onShow fills the window from a row of funcopen_show and starts the countdown on the button. A
 * press goes through onGetClicked and flyModel to closeUI. onHide then uses the new item, calls
 * the caller's callback and reports the end, also when the window closes without a claim.
 */
#include "modules/funcNotice/ui/FunctionNoticeFinishUI.h"

#include "core/Client.h"
#include "core/ui/Effects.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/funcNotice/ui/Showcase.h"
#include "modules/funcOpen/FuncButtons.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "protocol/BagProtocol.h"
#include "protocol/ItemProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"

static constexpr int textTapAnywhere = 130180, textTapHere = 70800;
static constexpr int toThePlayer = 9;  // targetBtn: the model flies to the player, not to a button

// Models with a second effect in front of them.
static const std::map<int, int> MIRROR_MODEL_ID = {{36050, 36059}};

static FUNCBTNDEFINE entryButtonOf(int targetBtn) {
    switch (targetBtn) {
    case 1: return FUNCBTNDEFINE::ROLE;
    case 3: return FUNCBTNDEFINE::FORGE;
    case 4: return FUNCBTNDEFINE::CHAR_LUOMO;
    case 5: return FUNCBTNDEFINE::SHOP;
    case 6: return FUNCBTNDEFINE::PHOTO;
    case 7: return FUNCBTNDEFINE::GUILD;
    case 8: return FUNCBTNDEFINE::RANK;
    // Numbers without a case of their own end here: 2, but also 0 and 9, which flyModel treats
    // apart.
    default: return FUNCBTNDEFINE::PET;
    }
}

void FunctionNoticeFinishUI::build() {
    ui->touchEnabled = panShapeAni->touchEnabled = false;
    tipTxt->setString(lang(textTapAnywhere));
    txtintro->setHorizontalAlignment(engine::HAlign::centre);
    txtintro->setVerticalSpace(5);
    Ref<EffectAnimation> halo = createEffect(*light, effects::halo, "halo", Loop::yes);
    halo->setScale(2.4f);
    rotate(*halo, 4);
    addBtnEffect(*btnGet, effects::goLight);
    btnGet->setString(lang(texts::claim));
    btnGet->onClick = [this] { onGetClicked(); };
}

void FunctionNoticeFinishUI::onShow(const FunctionShow& show) {
    constexpr int lastGuidedLevel = 49;
    // Stored before the checks, because closeUI leads to onHide, which needs the callback even if
    // nothing was presented.
    show_ = show;
    if (!show.isStillNew()) {
        // Keeps onHide from using an item that is no longer new. The callback still runs.
        show_.isNewEquip = false;
        return closeUI();
    }
    row_ = conf::funcopen_show().find(show.showId);
    // Here isNewEquip stays set, so a new item is used even though it can't be presented.
    if (!row_) {
        warnOnce("no show " + std::to_string(show.showId));
        return closeUI();
    }
    showRow();
    showModel();
    audioEngineManager().playEffect(Sound::OBTAIN);
    constexpr int secondsToLook = 5;
    // After five seconds the button is pressed for the player, so both ways of claiming run the
    // same code.
    pressAfter(*btnGet, secondsToLook);

    // The rest is for new players: their automatic walk stops, and up to level 49 an arrow points
    // at the button.
    if (!guideInfo().isDuringNewGuide()) return;
    eventBus().dispatch(Event::PlayerStopAutoPath{});
    if (master().attributes().level <= lastGuidedLevel) {
        GuideInterface::createGuideArrow(*btnGet, lang(textTapHere), GUIDE_ARROW_DIR::RIGHT);
    }
}

void FunctionNoticeFinishUI::showRow() {
    bool isPainted = !row_->module_name_path.empty();
    lblName->setVisible(!isPainted);
    lblName->setString(row_->module_name);
    title->setVisible(isPainted);
    if (isPainted) title->setSpriteFrameByName(row_->module_name_path);
    title->setFrameSize();
    title->setScale(1.5f);
    imgGrade->setVisible(row_->step != 0);
    if (row_->step != 0) {
        constexpr float gap = 12;
        // The grade stands 12 to the right of the name that is shown, so text or picture, size and
        // scale must be set before this. A name at x 100 with a width of 80 puts it at 192.
        Rect name = isPainted ? title->getBoundingBox() : lblName->getBoundingBox();
        // The frame names have two digits: step 7 gives mountstep_07, step 12 gives mountstep_12.
        imgGrade->setSpriteFrameByName((row_->step < 10 ? "mountstep_0" : "mountstep_") + std::to_string(row_->step));
        imgGrade->setPositionX(name.x + name.width + gap);
    }
    txtintro->setString(row_->intro);
    // Comes after the text, on which the height depends.
    txtintro->adjustY();
}

void FunctionNoticeFinishUI::showModel() {
    int icon = row_->function_icon;
    panShapeAni->removeAllChildren();
    if (row_->res_type == NOTICE_PICTURE) {
        model_ = Showcase::addPicture(*panShapeAni, icon);
        return;
    }
    int added = valueIn(MIRROR_MODEL_ID, icon);
    Ref<EffectAnimation> model = Showcase::addModel(*panShapeAni, "funcNoticeEffect", icon, added);
    model->playAnimation(Loop::yes);
    model_ = model;
}

// ---- claiming

void FunctionNoticeFinishUI::onGetClicked() {
    constexpr double buttonsComeIn = 0.13;
    // A tap and the countdown may both press the button; only the first press starts a flight.
    if (isClaimed_) return;
    isClaimed_ = true;
    BattleUIInterface::showFunctions(scope());
    // The main screen's buttons get 0.13 s to appear, since the model flies to one of them.
    after(buttonsComeIn, [this] { flyModel(); });
}

void FunctionNoticeFinishUI::flyModel() {
    Control* button = BattleUIInterface::getButton(entryButtonOf(row_->targetBtn));
    // Without a target there is no flight, and the window closes at once.
    if (row_->targetBtn <= 0 || !button) return closeUI();
    // Only the model stays visible for the flight. It hangs in panShapeAni, outside ui, so hiding
    // ui doesn't hide it.
    ui->setVisible(false);
    btnGet->setVisible(false);
    if (DisplayObject* mask = uiManager().maskLayer(*this)) mask->setOpacity(0);
    // The window may be gone before the flight ends, hence the weak reference.
    auto close = [screen = WeakRef<Panel>(this)] {
        if (screen) screen->closeUI();
    };
    if (row_->targetBtn == toThePlayer) flyEffectToMainPlayer(model_, close);
    else flyEffectToTarget(*button, model_, close);
}

void FunctionNoticeFinishUI::onHide() {
    // show_ is emptied before the callback runs. If the callback presents something new, the data
    // stored by that onShow isn't overwritten here, and a repeated onHide finds no item to use.
    FunctionShow ended = std::exchange(show_, {});
    if (ended.isNewEquip) network().sendEach(CS_USE_BY_ID{ended.gainItemId, 1, 0});
    ended.callback();
    eventBus().dispatch(Event::FunctionShowEnded{});
}
