#pragma once
// One part of the main screen: the player's head, the skill buttons, the small map. Like a screen it names its nodes as
// members, by their paths in the main screen's layout. It hears its events itself, and all that it starts ends with the
// main screen.

#include "core/base/Panel.h"
#include "core/game/MapConsts.h"
#include "core/ui/FitModel.h"

class Button;

class HudPiece : public Bound {
public:
    virtual ~HudPiece() = default;
    void attach(Panel& screen);

    virtual void build() {}    // once, when all pieces have their nodes
    virtual void refresh() {}  // when the screen is shown, and after a reconnect
    virtual void onHide() {}   // the screen is about to go

protected:
    Panel& screen() const { return *screen_; }

    template <class Owner, class E> void listen(void (Owner::*method)(const E&)) {
        eventBus().listen(screen_->lifetime(), static_cast<Owner*>(this), method);
    }
    template <class... Events, class Owner> requires(sizeof...(Events) > 0) void listen(void (Owner::*method)()) {
        (eventBus().listen<Events>(screen_->lifetime(), static_cast<Owner*>(this), method), ...);
    }
    template <class E> void listen(Call<void(const E&)> run) { eventBus().listen<E>(screen_->lifetime(), run); }

    // On the screen's own clock, which stands still while a window has taken the screen off the stage.
    Ref<TimerRecord> every(double seconds, TimerCall run) { return screen_->addTimer(std::move(run), seconds); }
    Ref<TimerRecord> after(double seconds, TimerCall run) { return screen_->addTimer(std::move(run), seconds, 1); }

private:
    Panel* screen_ = nullptr;
};

HudPiece* findHudPiece(bool (*wanted)(HudPiece&));

// That piece of the main screen; null while there is no main screen.
template <class Piece> Piece* hudPiece() {
    return static_cast<Piece*>(findHudPiece([](HudPiece& piece) { return dynamic_cast<Piece*>(&piece) != nullptr; }));
}

// ---- what many pieces need

void makeHudButton(Button& button, Call<void()> onClick);  // it gets smaller under a finger
Vec2 middleInWindow(const DisplayObject& node);
double percentOf(double part, double whole);  // 0 of nothing
BattleDefine::MapType currentMapType();
void fitInto(const Control& showcase, DisplayObject& model);  // it stands on the lower edge, no larger than the box
