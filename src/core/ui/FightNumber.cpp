/*
 * Replaces a layout label with a bitmap-font number, optionally with a looping fire one z-level
 * behind it. The last value, the running count and the scroll setting are stored on the new label,
 * so copies of a FightEffect share them. A new value stops the running count and starts from the
 * previous target, not from the digits on display.
 */
#include "core/ui/FightNumber.h"

#include "core/base/Control.h"
#include "core/ui/EffectManager.h"
#include "core/ui/SharedEffects.h"
#include "core/ui/TextLooks.h"

static constexpr int fireOpacity = 130;  // an opaque fire would hide the golden digits
static constexpr float countSeconds = 0.6f;

struct FightValue {
    std::int64_t value = 0;
    bool scrolls = true;
    Ref<engine::Action> counting;
};

FightEffect createFightEffect(Label& label, FightLook look) {
    Control* parent = label.getParent();
    require(parent, "a number needs a place: " + label.getName());
    int z = label.getZOrder();
    FightEffect made{LabelBMFont::createWithLabel(label, "fight"), nullptr};
    if (look.center) made.label->setHAlign();
    made.label->setScale(look.scale);
    made.label->ext<FightValue>().scrolls = look.scrolls;
    if (!look.fire) return made;
    made.fire = EffectManager::createEffectById(made.label->getName() + "Fire", effects::fire);
    parent->addChild(made.fire, z - 1);
    std::string number = made.label->getString();
    // The fire is centred on the skin's own text, which is put in only for this measurement.
    if (const StateSkin* sample = textEntry(label.getSkin())) made.label->setString(sample->txt);
    made.fire->setPosition(made.label->getBoundingBox().centre() - Vec2{0, 12 * look.scale});
    made.label->setString(number);
    made.fire->setScale(look.scale);
    made.fire->setOpacity(fireOpacity);
    made.fire->playAnimation(Loop::yes);
    return made;
}

void FightEffect::setString(std::int64_t value) {
    FightValue& known = label->ext<FightValue>();
    std::int64_t from = std::exchange(known.value, value);
    label->stopAction(std::exchange(known.counting, nullptr));
    // Only a rise from a non-zero value counts up: 100 to 150 scrolls, while 0 to 150 and 150 to
    // 100 appear at once.
    if (!known.scrolls || value <= from || from == 0) return label->setString(std::to_string(value));
    auto show = [label = label.get(), from, value](float part) {
        // Halfway from 100 to 150 this shows 125. The end uses `value` itself, because a double
        // can't hold every 64-bit difference exactly.
        label->setString(std::to_string(part >= 1 ? value : from + std::int64_t(double(value - from) * double(part))));
    };
    known.counting = label->runAction(engine::progress(countSeconds, 0, 1, show));
}

std::int64_t FightEffect::getCurValue() const { return label->ext<FightValue>().value; }

void FightEffect::setVisible(bool on) {
    label->setVisible(on);
    if (fire) fire->setVisible(on);
}
