/*
 * Runs two button bars, one for the player's own escort and one for a guard. On the first, a
 * one-second timer drives both the time shown and a count of idle seconds, which brings up the
 * arrow. The blessing button depends on useTimes_, which only updateBlessStatus changes, so a tap
 * by itself never marks the blessing as used.
 */
#include "modules/convoy/ui/ConvoyIcons.h"

#include "core/Client.h"
#include "core/Layouts.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/guild/Guild.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/MainUIEvents.h"

template <class Bar> static Ref<Control> makeConvoyBar(const char* layout) {
    Ref<Control> bar = create<Bar>(loadLayout(layout));
    bar->setAnchorPoint(0.5f, 0.5f);
    bar->isClickThrough = true;  // the bar is as large as the window
    return bar;
}

Ref<Control> ConvoyIconsUI::make() { return makeConvoyBar<ConvoyIconsUI>("ui/convoy/ConvoyIconsSkin"); }
Ref<Control> ConvoyGuardIconsUI::make() { return makeConvoyBar<ConvoyGuardIconsUI>("ui/convoy/ConvoyGuardIconsSkin"); }

void ConvoyIconsUI::init() {
    Control::init();
    bind(*this, "ConvoyIconsUI");
    bless->onClick = [this] { useBlessing(); };
    // A disabled button still answers a tap, so that useBlessing can say why nothing happens.
    bless->onDisableClick = [this](Button&) { useBlessing(); };
    help->onClick = [this] { callGuild(); };
    convoy->onClick = [this] { goOn(); };
    arrow->setVisible(false);
    showLeftAndRightAct(*arrow);
    showTime();
    addTimer([this] { passSecond(); }, 1);
}

void ConvoyIconsUI::showTime() { time->setString(Time::getMSByTime(double(convoyInfo().secondsLeft()))); }

void ConvoyIconsUI::passSecond() {
    constexpr int secondsUntilArrow = 10;
    // One second without waiting starts the count again, so the arrow needs ten in a row. Once
    // shown it stays until goOn hides it, even if the player moves by himself.
    idleTime_ = sceneProxy().getPlayerIsWait() ? idleTime_ + 1 : 0;
    if (idleTime_ >= secondsUntilArrow) arrow->setVisible(true);
    showTime();
}

void ConvoyIconsUI::updateBlessStatus(int useTimes) {
    useTimes_ = useTimes;
    // Another value, such as 2, leaves the button's look alone but still makes useBlessing refuse.
    if (useTimes == 0 || useTimes == 1) {
        bless->setState(useTimes == 1 ? Button::UI_BUTTON_DISABLE : Button::UI_BUTTON_NORMAL);
    }
}

void ConvoyIconsUI::useBlessing() {
    constexpr int textAsked = 12907, textUsed = 44019;
    if (useTimes_ != 0) return refuse(lang(textUsed), Color::RED);
    network().sendMsg(CS_CONVOY_GUARD_SKILL{}, [] { say(textAsked); });
}

void ConvoyIconsUI::callGuild() {
    constexpr int textTooSoon = 12997, textNoGuild = 44005, textCalled = 44006;
    constexpr float pause = 5;
    if (!mayCall_) return refuse(textTooSoon);
    if (!GuildInterface::getHasGuild()) return refuse(textNoGuild);
    network().sendMsg(CS_CONVOY_GUILD_GUARD{}, [] { say(textCalled); });
    // The pause starts only after a call was sent, so a refusal for want of a guild costs no
    // waiting.
    mayCall_ = false;
    delayCall([this] { mayCall_ = true; }, pause);
}

void ConvoyIconsUI::goOn() {
    constexpr int textIsOnHisWay = 12926, textGoesOn = 12972;
    // Read before the walk is ordered below, so the text tells what he was doing at the tap.
    bool walks = sceneProxy().getPlayerState() == StateConsts::States::Move;
    say(EscortState::inConvoying() && walks ? textIsOnHisWay : textGoesOn);
    idleTime_ = 0;
    arrow->setVisible(false);
    Convoy::goToFinishDistination();
}

void ConvoyGuardIconsUI::init() {
    Control::init();
    bind(*this, "ConvoyGuardIconsUI");
    protect->onClick = [] {
        onHook().stopOnHook();
        network().sendMsg(CS_CONVOY_FLY{});
        Convoy::followOwner();
        eventBus().dispatch(Event::MainUIConvoyEffect{true});
    };
}
