/*
 * Holds small helpers that the lobby pages share for pictures, button effects, copies of controls
 * and the sword pool's guide.
 */
#include "modules/dupPages/PageParts.h"

#include "config/MonsterRow.h"
#include "core/frames/Painting.h"
#include "core/ui/Effects.h"
#include "modules/guide/GuideInfo.h"

void paintBehind(Control& holder, const std::string& painting) {
    holder.clipToBounds();
    Painting::createIn(holder, -1)->showPicture(painting);
}

void setGrey(DisplayObject& node, bool grey) { node.shader(grey ? Shader::SHADER_TYPE_GRAY : ""); }

void showFightLight(Control& button, bool on) { showBtnEffect(button, DupDefine::FightBtnEffectId, on); }

std::string portraitOfBlock(const DupBlockRow& block) {
    return "ui/avatar/" + std::to_string(conf::monster().at(block.dup_monster).headid) + ".png";
}

// Builds a new control from the model's skin, so texts or pictures set on the model later have to
// be set on the copy too.
Ref<Control> copyOf(const Control& model, const std::string& name) {
    auto copy = create<Control>(model.getSkin());
    copy->setName(name);
    copy->setVisible(true);
    return copy;
}

bool takePoolGuiding(int guideId, int steps) {
    // Asked before the steps are checked, so the single yes is used up even if the page's own
    // guide then makes the result false.
    bool isDue = guideInfo().takePoolGuide();
    for (int step = 1; step <= steps; ++step) isDue &= !guideInfo().checkInGuide(guideId, step);
    return isDue;
}
