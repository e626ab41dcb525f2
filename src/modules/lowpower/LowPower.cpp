/*
 * Switches the client into and out of a saving mode by watching for idleness. Every sign of life
 * ends in LowPower::onTouch(), which notes the time and leaves the mode; a timer enters it when
 * both this time and the scene's own touch time are old enough. The dim layer itself is the state:
 * the mode is on as long as the layer exists. Timers, keys and the frame listener are set up once,
 * when the player has entered the game.
 */
#include "modules/lowpower/LowPower.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/Platform.h"
#include "core/base/Layer.h"
#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/settings/Settings.h"
#include "platform/engine/Director.h"
#include "platform/engine/EditText.h"
#include "platform/engine/Input.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/flyText/FlyTextUtil.h"

static constexpr const char* uiname = "lowPower";
static constexpr int uizorder = 9999, lowFps = 10;
static constexpr std::int64_t enterTicks = 120, checkTicks = 5;  // seconds
static constexpr Color dimmed{0, 0, 0, 128};
static constexpr const char* forcedMasks[] = {SETTINGS_ID_MASK_SOUND, SETTINGS_ID_MASK_MUSIC, SETTINGS_ID_MASK_EFFECT,
                                              SETTINGS_ID_MASK_FIGURE};

namespace {

struct PowerKeys final : engine::KeyListener {
    bool keyPressed(engine::Key) override {
        // Read before onTouch() ends the mode. A key that wakes the client is reported as used, so
        // it doesn't also close a window.
        bool wakes = LowPower::isOn();
        LowPower::onTouch();
        return wakes;
    }
};

}

struct LowPowerInfo {
    bool started = false;
    bool isInBackground = false;
    // A weak reference, so the mode also counts as off if the scene drops the layer.
    WeakRef<Control> dimLayer;         // while the mode is on
    WeakRef<Panel> shown;              // the front window at the last check
    std::int64_t lastOnTouch = 0;      // milliseconds: the last onTouch()
    std::optional<std::string> typed;  // the focused field's text at the last check
    Ref<engine::KeyListener> keys = make<PowerKeys>();
    ~LowPowerInfo() { keys->clear(); }
};

static LowPowerInfo& mode() { return kept<LowPowerInfo>(); }
bool LowPower::isOn() { return bool(mode().dimLayer); }

static void setSaving(bool on) {
    director().setAnimationInterval(1.0 / (on ? lowFps : config().FPS));
    // Forced on top of the player's settings, which stay as they are and apply again when the mode
    // ends.
    for (const char* mask : forcedMasks) Settings::force(mask, on);
    FlyTextUtil::setMask(on);
}

// Keeps the touch that ends the mode from the buttons below, which the player can hardly see.
static Ref<Control> makeDimLayer() {
    auto layer = make<LayerColor>(uiname, dimmed, stage().width(), stage().height());
    layer->touchEnabled = true;
    auto reminder = Image::createWithFile("remind", "ui/lowpower/remind.png");
    reminder->setAnchorPoint(0.5f, 0.5f);
    constexpr Color plate{24, 12, 20, 230};  // the window behind has texts, too
    constexpr float aboveHero = 150;         // seen from the middle
    Size size = reminder->getContentSize();
    // The plate is twice as high as the reminder and centred on it: a reminder of 60 gives a plate
    // of 120, from 90 to 210 above the middle, around the reminder at 150.
    auto behind = make<LayerColor>("plate", plate, stage().width(), 2 * size.height);
    behind->setPositionY(stage().height() / 2 + aboveHero - size.height);
    // Added before the reminder, so that it is drawn beneath it.
    layer->addChild(behind);
    layer->addChild(reminder);
    reminder->setPosition({stage().width() / 2, stage().height() / 2 + aboveHero});
    return layer;
}

static void enterLowPowerMode() {
    if (LowPower::isOn()) return;
    Ref<Control> layer = makeDimLayer();
    mainScene().addChild(layer, uizorder);
    mode().dimLayer = layer;
    setSaving(true);
}

static void leaveLowPowerMode() {
    if (!LowPower::isOn()) return;
    // The reference is emptied before the layer is removed, so isOn() is already false during the
    // removal.
    std::exchange(mode().dimLayer, {})->removeFromParent();
    setSaving(false);
}

void LowPower::onTouch() {
    // Noted even when the mode is off, as this is what postpones its next start.
    mode().lastOnTouch = milliseconds();
    leaveLowPowerMode();
}

static bool isIdle() {
    constexpr std::int64_t idle = enterTicks * 1000;
    // Both clocks must have passed 120 seconds: the scene knows its own touches, lastOnTouch the
    // keys, typing and other signs.
    return mainScene().getTouchElipseTimeMS() > idle && milliseconds() - mode().lastOnTouch > idle;
}

void LowPower::toBackground() {
    onTouch();
    mode().isInBackground = true;
}

void LowPower::toForeground() {
    // Time spent in the background doesn't count as idle; a full period starts on return.
    onTouch();
    mode().isInBackground = false;
}

static void onCheckTimer() {
    // Checked every 5 seconds, so the mode starts up to about 5 seconds after the limit. A finger
    // held still on the screen prevents it.
    if (!mode().isInBackground && isIdle() && mainScene().checkTouchIdNil()) enterLowPowerMode();
}

static void watchFingers(const Event::Frame&) {
    // A stick that is held gives no new touches but counts as activity in each frame.
    if (master().state().virtualRockerWorking) LowPower::onTouch();
    else if (LowPower::isOn() && !isIdle() && mainScene().checkTouchIdNil()) leaveLowPowerMode();
}

// Quests may continue without a touch. A new window, a dungeon or a battle then ends the mode.
static void watchStory() {
    Panel* front = uiManager().getFrontUI();
    bool isNew = front != mode().shown.get() && uiManager().foreground() != Foreground::world;
    // Remembered at each check, so a window that stays open counts once and the client can become
    // idle behind it.
    mode().shown = front;
    bool isAtWar = MapTypeUtil::isInPVP() || MapTypeUtil::isInUnionBattleMap();
    // Unlike a window, a battle or dungeon counts at every check, so the mode can't begin while it
    // lasts.
    if (isNew || isAtWar || MapTypeUtil::isInDup()) LowPower::onTouch();
}

// Typed text goes only to its field, not to the scene or to other listeners.
static void watchTyping() {
    auto* field = dynamic_cast<engine::EditText*>(textInput().target());
    // No focused field differs from an empty one. Focusing, each change of the text and losing the
    // focus therefore all count as activity.
    std::optional<std::string> typed = field ? std::optional(field->text()) : std::nullopt;
    if (std::exchange(mode().typed, typed) != typed) LowPower::onTouch();
}

static void onEnterGameEnd(const Event::EnterGameEnd&) {
    // The event may come more than once, but a second set of timers and listeners must not be
    // added.
    if (mode().started) return;
    mode().started = true;
    timers().every(mainScene().lifetime(), checkTicks, onCheckTimer);
    timers().every(mainScene().lifetime(), 1, watchStory);
    timers().every(mainScene().lifetime(), 1, watchTyping);
    input().listen(mode().keys);
    eventBus().listen(mainScene().lifetime(), watchFingers);
}

static const Feature lowpower("lowpower", [](Client& client) {
    client.hear(onEnterGameEnd);
    // Lets the window manager ask whether the player is away, so that cards can wait for him.
    client.uiManager.isAway = LowPower::isOn;
});
