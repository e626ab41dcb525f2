#pragma once
// One part of the main screen. Like a screen it declares its nodes as members, by their paths in the main screen's
// layout. All its listeners and timers end with the main screen.

#include "core/base/Panel.h"
#include "core/game/MapConsts.h"
#include "core/ui/FitModel.h"

class Button;

class HudPiece : public Bound {
public:
    virtual ~HudPiece() = default;
    void attach(Panel& screen);

    virtual void build() {}    // called once, when all pieces have their nodes
    virtual void refresh() {}  // called when the screen is shown, and after a reconnect
    virtual void onHide() {}   // called when the screen closes

protected:
    Panel& screen() const { return *screen_; }

    template <class Owner, class E> void listen(void (Owner::*method)(const E&)) {
        eventBus().listen(screen_->lifetime(), static_cast<Owner*>(this), method);
    }
    template <class... Events, class Owner> requires(sizeof...(Events) > 0) void listen(void (Owner::*method)()) {
        (eventBus().listen<Events>(screen_->lifetime(), static_cast<Owner*>(this), method), ...);
    }
    template <class E> void listen(Call<void(const E&)> run) { eventBus().listen<E>(screen_->lifetime(), run); }

    // These use the screen's own clock, which stops while a window replaces the screen.
    Ref<TimerRecord> every(double seconds, TimerCall run) { return screen_->addTimer(std::move(run), seconds); }
    Ref<TimerRecord> after(double seconds, TimerCall run) { return screen_->addTimer(std::move(run), seconds, 1); }

private:
    Panel* screen_ = nullptr;
};

HudPiece* findHudPiece(bool (*wanted)(HudPiece&));

// The main screen's piece of that type; null if there is no main screen.
template <class Piece> Piece* hudPiece() {
    return static_cast<Piece*>(findHudPiece([](HudPiece& piece) { return dynamic_cast<Piece*>(&piece) != nullptr; }));
}

// ---- helpers for several pieces

void makeHudButton(Button& button, Call<void()> onClick);  // the button shrinks while it is pressed
Vec2 middleInWindow(const DisplayObject& node);
double percentOf(double part, double whole);  // 0 if whole is 0
BattleDefine::MapType currentMapType();
// puts the model on the showcase's lower edge, and shrinks it if it is too large
void fitInto(const Control& showcase, DisplayObject& model);
