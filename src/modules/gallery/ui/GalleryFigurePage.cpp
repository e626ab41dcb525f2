/*
 * Fills a page with one large figure and a set of buttons, each of which starts a change or an
 * effect. build() creates the figure and the fight number and ties the handlers to them. The dress
 * and effect buttons walk through fixed tables with counters that only grow, while the two card
 * buttons work on the list that cards() collects at each press.
 */
#include "modules/gallery/ui/GalleryFigurePage.h"

#include "core/scene/MainScene.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Flights.h"
#include "core/ui/Image.h"
#include "core/ui/Messages.h"
#include "core/ui/Motions.h"
#include "modules/master/ui/PlayerSigns.h"

// The dress, the second value and the wing come from separate remainders of one counter, so the
// combinations repeat only after 60 calls. Counter 4 gives 21010011, 10001 and wing 10001; counter
// 5 gives 21010001, 10002 and, because 5 % 3 is 2, wing 0.
void GalleryFigurePage::dress() {
    static constexpr int dresses[] = {21010001, 21010002, 21010003, 21010010, 21010011};
    std::size_t next = dress_++;
    int wing = next % 3 == 2 ? 0 : 10001 + int(next % 4);
    figure_->updateFigure(dresses[next % std::size(dresses)], 10001 + int(next % 2), wing);
}

void GalleryFigurePage::build() {
    figure_ = createFigureShow();
    ground->addChild(figure_);
    figure_->setScale(1.8f);
    figure_->setAnchorPoint(0.5f, 0);
    figure_->setPosition(ground->innerPoint(0.5f, 0) + Vec2{0, 70});
    dress();
    btnDress->onClick = [this] { dress(); };
    // Directions run from 1 to 8: 7 becomes 8, and 8 becomes 8 % 8 + 1 = 1.
    btnTurn->onClick = [this] { figure_->setDirection(figure_->getDirection() % 8 + 1); };
    fight_ = createFightEffectWithAdjustCenter(*power);
    fight_.setString(128560);
    addBtnEffect(*btnDress, 34024);
    constexpr bool hasArrow = true;
    refreshLevelUpIconAct(*btnTurn, hasArrow);
    commonUI().setRedDot(*btnEffect, true);
    btnEffect->onClick = [this] {
        static constexpr int effects[] = {34004, 30021, 30081, 30094, 34225, 30052};
        createAutoreleaseEffect(*ground, effects[effect_++ % std::size(effects)], "played");
        figure_->playAction("attack_1");
        fight_.setString(fight_.getCurValue() + 1286);
    };
    btnWord->onClick = [this] { artWordScaleInEffect(*ground, "strengthOK"); };
    btnFly->onClick = [this] {
        auto icon = Image::createWithFrame("flying", "icon.gourd");
        icon->setAnchorPoint(0.5f, 0.5f);
        btnFly->addChild(icon);
        icon->moveToCenter();
        flyEffectToTarget(*ground, icon, [this] { showPowerUp(*ground, 120); });
    };
    btnSkill->onClick = [] { showSkillUnlock(5); };
    btnGold->onClick = [] { goldEffect("gold", 120); };
    btnDoor->onClick = [] {
        showEnterDupDoor();
        mainScene().delayCall([] { showMapChangeEffect(true); }, 0.6f);  // also if the gallery is closed meanwhile
    };
    btnFlowers->onClick = [] { createFlowerEffect(); };
    btnShuffle->onClick = [this] { showRandomReshuffleAct2(cards(), 0.3f, 0.2f); };
    btnFlip->onClick = [this] {
        // The callback toggles the face instead of setting it, so a second flip brings back the
        // first side.
        showCardFlipXAct(cards(), 0.4f, [](DisplayObject& card) {
            auto face = static_cast<Control&>(card).getChild("face");
            face->setVisible(!face->isVisible());
        });
    };
}

std::vector<Ref<DisplayObject>> GalleryFigurePage::cards() const {
    std::vector<Ref<DisplayObject>> all;
    for (int i = 1; i <= 4; ++i) all.push_back(&need("cards/card" + std::to_string(i)));
    return all;
}
