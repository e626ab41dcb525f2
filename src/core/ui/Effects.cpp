/*
 * Puts table effects, marks and the cover for a change of map on nodes of the scene. The
 * children's names hold the state: a later call finds, replaces or removes by name what an earlier
 * one added, so the names must match between showing and hiding. For a change of map,
 * showEnterDupDoor() shuts a door and showMapChangeEffect(false) darkens the screen;
 * showMapChangeEffect(true) ends both. isMapHidden() reads the same names.
 */
#include "core/ui/Effects.h"

#include "config/EffectRow.h"
#include "config/FrameRow.h"
#include "config/SceneFlowerRow.h"
#include "core/Platform.h"
#include "core/PlatformParts.h"
#include "core/base/Layer.h"
#include "core/base/Stage.h"
#include "core/managers/ExtPacks.h"
#include "core/scene/MainScene.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "platform/engine/RenderTexture.h"

static constexpr int zOverScreens = 90;
static constexpr float leavesWidth = 420;  // pixels in the effects' pictures
static constexpr float buttonLightWidth = 168,
                       buttonLightHeight = 62;  // of the button for which the effects were drawn

// Adds the effect in the node's middle without playing it. A child with the same name is removed
// first, so repeated calls don't pile up. showBtnEffect() relies on the default name, such as
// "effect34067".
static Ref<EffectAnimation> put(Control& node, int effectId, std::string name, int priority) {
    if (name.empty()) name = "effect" + std::to_string(effectId);
    node.removeChildByName(name);
    auto effect = EffectManager::createEffectById(std::move(name), effectId, priority);
    node.addChild(effect, 50);
    effect->moveToCenter();
    return effect;
}

Ref<EffectAnimation> createEffect(Control& node, int effectId, std::string name, Loop loop, Call<void()> onEnd,
                                  int priority) {
    auto effect = put(node, effectId, std::move(name), priority);
    effect->playAnimation(loop, std::move(onEnd));
    return effect;
}

Ref<EffectAnimation> createAutoreleaseEffect(Control& node, int effectId, std::string name, Loop loop,
                                             Call<void()> onEnd) {
    auto effect = put(node, effectId, std::move(name), ResourceLoader::PRIORITY_EFFECT);
    // Captures a plain pointer: the effect stores this callback, and a Ref in it would make the
    // effect own itself.
    effect->playAnimation(loop, [effect = effect.get(), onEnd] {
        effect->removeFromParent();
        if (onEnd) onEnd();
    });
    return effect;
}

Ref<EffectAnimation> addBtnEffect(Control& node, int effectId) {
    auto effect = createEffect(node, effectId, {}, Loop::yes);
    Size size = node.getContentSize();
    // Each side is stretched by itself: a button of 84 by 62 gives 0.5 and 1.
    effect->setScale(size.width / buttonLightWidth, size.height / buttonLightHeight);
    return effect;
}

// Switching off only hides the light, so switching on again needn't create it; if there is none,
// off does nothing.
void showBtnEffect(Control& node, int effectId, bool on) {
    DisplayObject* light = node.getChild("effect" + std::to_string(effectId));
    if (light) light->setVisible(on);
    else if (on) addBtnEffect(node, effectId);
}

Ref<EffectAnimation> createFlowerEffect(int effectId) {
    auto effect = createAutoreleaseEffect(mainScene().uiEffectLayer(), effectId, "flowerEffect");
    // The leaves span the stage: a width of 840 gives a scale of 2.
    effect->setScale(stage().width() / leavesWidth);
    return effect;
}

// ---- leaves over a map

static std::string flowersOf(int sceneId) { return "flowers" + std::to_string(sceneId); }

void playFlowerEffect(int sceneId) {
    const SceneFlowerRow* row = conf::scene_flower().find(sceneId);
    if (!row) return;
    auto flowers = createEffect(mainScene().weatherLayer(), row->effect, flowersOf(sceneId), Loop::yes);
    flowers->setScale(stage().width() / leavesWidth);
}

void stopFlowerEffect(int sceneId) { mainScene().weatherLayer().removeChildByName(flowersOf(sceneId)); }

// ---- marks

void refreshLightEffectInMainIcon(Control& icon, bool show, float scale) {
    if (!show) return icon.removeChildByName("effectLight_");
    if (!icon.getChild("effectLight_")) createEffect(icon, effects::iconLight, "effectLight_", Loop::yes);
    icon.getChild("effectLight_")->setScale(scale);
}

void refreshLevelUpIconAct(Control& node, bool show, Vec2 offset) {
    if (!show) return node.removeChildByName("levelUp");
    // An arrow that is there keeps its place and motion: a new offset counts only after it was
    // hidden.
    if (node.getChild("levelUp")) return;
    auto arrow = Image::createWithFrame("levelUp", "sign.up");
    arrow->setAnchorPoint(0.5f, 0.5f);
    node.addChild(arrow, 60);
    arrow->setPosition(node.innerPoint(1, 1) + Vec2{-12, -12} + offset);
    showUpAndDownAct(*arrow, 5);
}

Ref<DisplayObject> addMatchIcon(Control& node) { return createEffect(node, effects::matching, "matchIcon", Loop::yes); }

// The name is the same for each id, so another effect replaces the old one; 0 removes it.
void refreshModelEffect(Control& model, int effectId) {
    if (effectId == 0) model.removeChildByName("effect1_");
    else createEffect(model, effectId, "effect1_", Loop::yes);
}

bool checkEffectExt(int effectId) {
    const EffectRow* row = EffectManager::getEffectConfig(effectId);
    return row && !isExtMissing(*row);
}

bool checkModelExt(int model) {
    const FrameRow* row = conf::frame().find(model);
    return row && !isExtMissing(*row);
}

// ---- entering a map

static Ref<Control> doorWing(std::string name, Size size, bool right) {
    constexpr float border = 34, knobWidth = 150, knobPlace = 110;
    auto wing = create<Control>();
    wing->setName(std::move(name));
    auto add = [&](std::string part, std::string_view frame, float inset) {
        // The inset counts on both sides, so the panel is 2 * 34 = 68 smaller than the edge around
        // it.
        auto image = Image9::createWithFrame(std::move(part), frame, {size.width - 2 * inset, size.height - 2 * inset});
        wing->addChild(image);
        image->setPosition(inset, inset);
    };
    add("edge", "sb_window.door_60,60,60,60,68,68", 0);
    add("panel", "sb_window.door_60,60,60,60,68,68", border);
    auto knob = Image::createWithFrame("knob", "skill.main");
    knob->setAnchorPoint(0.5f, 0.5f);
    knob->setScale(knobWidth / knob->getContentSize().width);
    // The knob's middle is 110 from the side where the wings meet: the right wing's left side, the
    // left wing's right side.
    knob->setPosition(right ? knobPlace : size.width - knobPlace, size.height / 2);
    wing->addChild(knob);
    return wing;
}

static constexpr const char* doorWings[] = {"doorLeft", "doorRight"};
static constexpr float doorShutsIn = 0.35f, doorOpensIn = 0.45f;

// On a stage 1000 wide, each wing is 512 wide: the left one waits from -524 to -12, the right one
// from 1012, both out of sight.
static Vec2 openPlace(bool right) { return {right ? stage().width() + 12 : -stage().width() / 2 - 24, -12}; }

// The map may change before the door is shut: until then, a picture shows what was on the screen.
static void keepScreenUntilDoorIsShut() {
    using namespace engine;
    Size view = stage().winSize();
    auto still = make<RenderTexture>(textures(), view, stage().frameSize().width / view.width);
    still->capture(PlatformParts::current().renderer, mainScene());
    mainScene().uiEffectLayer().addNode(still, zOverScreens - 1);
    still->runAction(sequence(delay(doorShutsIn), removeSelf()));
}

void showEnterDupDoor() {
    using namespace engine;
    Control& layer = mainScene().uiEffectLayer();
    for (const char* name : doorWings) layer.removeChildByName(name);
    // After the old wings are gone and before the new ones come, so that the picture shows
    // neither.
    keepScreenUntilDoorIsShut();
    float half = stage().width() / 2;
    for (bool right : {false, true}) {
        auto wing = doorWing(doorWings[right], {half + 12, stage().height() + 24}, right);
        layer.addChild(wing, zOverScreens);
        wing->setPosition(openPlace(right));
        // Shut, the wings meet in the middle: at 1000, the left one covers -12 to 500 and the
        // right one 500 to 1012.
        wing->runAction(eased(Ease::quadIn, moveTo(doorShutsIn, {right ? half : -12, -12})));
    }
}

static void openDoor() {
    using namespace engine;
    for (bool right : {false, true}) {
        DisplayObject* wing = mainScene().uiEffectLayer().getChild(doorWings[right]);
        if (!wing) return;
        // The new name makes isDupDoorShown() false at once and lets showEnterDupDoor() add a new
        // door while this one opens.
        wing->setName("openingDoor");
        // If the door is still shutting, it turns back from where it is.
        wing->stopAllActions();
        wing->runAction(sequence(eased(Ease::quadIn, moveTo(doorOpensIn, openPlace(right))), removeSelf()));
    }
}

// One wing is enough to ask for: both get and lose their names together.
bool isDupDoorShown() { return mainScene().uiEffectLayer().getChild(doorWings[0]); }

bool isMapHidden() {
    DisplayObject* dark = mainScene().uiEffectLayer().getChild("mapChange");
    // In its first 0.65 seconds, the dark layer is there but clear, so it doesn't hide the map
    // yet.
    return isDupDoorShown() || (dark && dark->getOpacity() > 0);
}

void showMapChangeEffect(bool finish) {
    Control& layer = mainScene().uiEffectLayer();
    DisplayObject* dark = layer.getChild("mapChange");
    if (finish) {
        openDoor();
        if (!dark) return;
        dark->setName("mapChanged");  // frees the name, as the next change may start before this one has faded out
        dark->stopAllActions();
        dark->setOpacity(255);  // after a very short change, it may not be dark yet
        fadeOutAndRemoveSelf(*dark, 0.35f);
    } else if (!dark) {
        auto made = make<LayerColor>("mapChange", Color{12, 6, 10, 255}, stage().width(), stage().height());
        made->setOpacity(0);
        layer.addChild(made, zOverScreens);
        // Fully dark after 0.65 + 0.25 = 0.9 seconds.
        made->runAction(
            engine::sequence(engine::delay(0.65f), engine::fadeIn(0.25f)));  // the player is seen flying off first
    }
}
