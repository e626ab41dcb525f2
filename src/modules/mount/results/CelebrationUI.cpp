/*
 * Draws the decoration and the common content of the result screens. build sets up the background,
 * sparkles and button once and hides the parts that have no content yet; celebrate then fills them
 * from the parameters, plays the sound and starts the countdown. The button and the end of the
 * countdown both go through onButton.
 */
#include "modules/mount/results/CelebrationUI.h"

#include "core/Client.h"
#include "core/base/Layer.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/guide/GuideInterface.h"
#include "modules/mount/ui/LineModel.h"

void CelebrationUI::build() {
    constexpr float secondsPerTurn = 4;
    addDarkness();
    addSparkles();
    light->setAnchorPointInplace(0.5f, 0.5f);
    rotate(*light, secondsPerTurn);
    createEffect(*powerGround, effects::fire, "fire", Loop::yes)->setOpacity(140);
    // These stay hidden until celebrate has something to put into them.
    for (DisplayObject* unfilled :
         std::initializer_list<DisplayObject*>{titlename.get(), showname.get(), namebg.get(), powercon.get()}) {
        unfilled->setVisible(false);
    }
    getreward->onClick = [this] { onButton(); };
}

void CelebrationUI::addDarkness() {
    Size window = stage().winSize();
    // Twice the window's width and height and centred, so it reaches past every edge. The order of
    // -2 puts it behind the content, and it takes no touches itself.
    auto dark = create<LayerColor>("selfmaskLayer", Color{0, 0, 0, 215}, 2 * window.width, 2 * window.height);
    addChild(dark, -2);
    dark->touchEnabled = false;
    dark->setAnchorPoint(0.5f, 0.5f);
    dark->moveToCenter();
}

static void twinkle(DisplayObject& star) {
    using namespace engine;
    // About two stars in three pulse evenly; the rest start invisible and flicker with a pause.
    if (dice().between(1, 3) != 3) {
        star.runAction(repeatForever(sequence(fadeTo(0.8f, 50), fadeTo(0.5f, 255))));
        return;
    }
    star.setOpacity(0);
    star.runAction(repeatForever(sequence(fadeTo(0.5f, 150), fadeTo(0.2f, 255), delay(0.3f), fadeTo(0.8f, 50))));
}

void CelebrationUI::addSparkles() {
    // The points are measured downwards from the upper left, but the engine counts y upwards from
    // the bottom. In a container 600 high, a y of 153 becomes 447.
    constexpr Vec2 fromUpperLeft[] = {{262, 153}, {239, 180}, {146, 337}, {458, 133},
                                      {523, 291}, {670, 48},  {926, 118}, {1017, 478}};
    int number = 0;
    for (Vec2 point : fromUpperLeft) {
        const char* look = dice().between(1, 2) == 1 ? "mount.sparkle" : "mount.sparkle.small";
        auto star = bgcon->add(Image::createWithFrame("star_" + std::to_string(++number), look));
        star->setAnchorPoint(0.5f, 0.5f);
        star->setPosition(point.x, bgcon->getContentSize().height - point.y);
        twinkle(*star);
    }
}

// An empty frame name means that the result has no such picture, so the image is hidden and keeps
// its old frame.
static void showPicture(Image& image, const std::string& frame) {
    image.setVisible(!frame.empty());
    if (frame.empty()) return;
    image.setSpriteFrameByName(frame);
    image.setFrameSize();
}

void CelebrationUI::celebrate(const ResultShowParams& params) {
    showPicture(*titlename, params.titleNameRes);
    showPicture(*showname, params.modelNameRes);
    namebg->setVisible(!params.modelNameRes.empty());
    // celebrate can run again on the same screen; without this the old model would remain beside
    // the new one.
    if (showbody->getChild("model")) showbody->removeChildByName("model");
    showbody->add(create<LineModel>("model", params.effect))->setPosition(showbody->bottomInner());
    showPower(params.curPower, params.upPower);
    audioEngineManager().playEffect(Sound::OBTAIN);
    setCountdown(*closesIn, secondsUntilClosed, [this](int left) {
        closesIn->setString(lang(texts::closesIn, left));
        // Calls the virtual method, so a derived screen's own ending also applies when the time
        // runs out.
        if (left == 0) onButton();
    });
}

void CelebrationUI::showPower(std::int64_t power, std::int64_t gain) {
    constexpr float gap = 10;
    auto rightOf = [](const DisplayObject& node) { return node.getBoundingBox().x + node.getBoundingBox().width; };
    powercon->setVisible(true);
    powertxt->setString(power);
    poweradd->setString(gain);
    // The order matters: the arrow's place depends on the width of the text just set, and the
    // gain's place on the arrow's. A gain of 0 or less hides both.
    powerArrow->setPositionX(rightOf(*powertxt) + gap);
    poweradd->setPositionX(rightOf(*powerArrow));
    powerArrow->setVisible(gain > 0);
    poweradd->setVisible(gain > 0);
}

void CelebrationUI::onButton() {
    closeUI();
    if (guideInfo().checkInGuide(GUIDE_ID::MOUNT_GUIDE2, 2)) eventBus().dispatch(Event::UIGuideMsg{});
}
