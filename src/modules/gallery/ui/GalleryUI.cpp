/*
 * Assembles the gallery's main screen: build() lets Exhibits fill the areas and then connects the
 * buttons, switches and name field to what was made. The figure and the bones returned from there
 * are held by the handlers that change them.
 */
#include "modules/gallery/ui/GalleryUI.h"

#include "core/Client.h"
#include "core/base/Shader.h"
#include "core/ui/EditBox.h"
#include "core/ui/Sprite.h"
#include "modules/gallery/ui/Exhibits.h"
#include "platform/engine/Director.h"
#include "qkgame/view/FigureShow.h"

static constexpr int powerStep = 1286, maxNameLength = 5;
static constexpr float slowMotion = 0.25f, coolDown = 4;

void GalleryUI::build() {
    Exhibits::pictures(*pictures);
    addNameField(Exhibits::letters(*letters));
    Ref<FigureShow> hero = Exhibits::fight(*fight);
    Exhibits::copies(*copies, *fight);
    Ref<Spine> charm = Exhibits::bones(*bones);
    Exhibits::shaders(*shaders);
    Exhibits::curves(*curves);
    Exhibits::clips(*clips);
    Exhibits::tints(*tints);
    Exhibits::actionSamples(*actionSamples);
    fillBars();

    btnGold->onClick = [this] { strengthen(); };
    btnPlain->setState("disable");
    btnPlain->onDisableClick = [](Button&) { refuse("该功能尚未开启"); };
    stand->setSelected(true);
    tabs->onChange = [hero](RadioButton& tab) { hero->playAction(tab.getName(), Loop::yes); };
    skin->onChange = [charm](bool on) { charm->setSkin(on ? "ruby" : ""); };
    // Multiplies the configured scale instead of replacing it: 2 becomes 0.5 in slow motion.
    slow->onChange = [](bool on) { director().setTimeScale(float(config().timeScale) * (on ? slowMotion : 1)); };
}

void GalleryUI::fillBars() {
    hp->setPercent(75);
    mp->setPercent(45);
    spent->setEffect(Shader::SHADER_EFFECT_TYPE_GRAY);
    spent->setOpacity(110);
    using namespace engine;
    // The two bars run against each other: when one is at 25, the other is at 75.
    runAction(repeatForever(progress(coolDown, 0, 100, [this](float percent) {
        anger->setPercent(percent);
        ready->setPercent(100 - percent);
    })));
}

void GalleryUI::strengthen() {
    power->setString(std::to_string(power_ += powerStep));
    // At rest the bar goes from 75 to 100, then to 25 and back to 100.
    hp->progressTo(0.5f, hp->getPercent() < 100 ? 100 : 25);
}

void GalleryUI::addNameField(Ref<Label> shownIn) {
    Ref<EditBox> field = commonUI().createEditBox(*name, maxNameLength);
    field->setPlaceHolder("在此题字，见于上方");
    // A plain pointer, since a counted one inside the field's own handler would keep the field
    // alive. An empty field brings back the label's first text.
    field->onChange = [field = field.get(), shownIn, usual = shownIn->getString()] {
        shownIn->setString(field->getText().empty() ? usual : field->getText());
    };
}

void GalleryUI::onReady() { client().reach("gallery"); }

// The time scale belongs to the director and not to this screen, so the switch goes back when the
// screen hides.
void GalleryUI::onHide() { slow->setSelected(false); }
