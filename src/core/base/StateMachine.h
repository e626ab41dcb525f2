#pragma once
// The states of one object, such as what an actor does. `Enter` holds the arguments for the new state.
//     StateMachine<ActorEnter> actions;
//     actions.addState(ACTOR_STATE_JUMP, make<JumpState>(actor));
//     actions.changeState(ACTOR_STATE_JUMP, {.target = point});

#include "core/base/EventDispatcher.h"
#include "platform/base/Errors.h"
#include "platform/base/Find.h"
#include "platform/base/Geometry.h"

namespace StateEvent {
struct StateChanged {
    int id;
};
// Sent by states whose change takes a while.
struct StateChangeComplete {
    int id;
};
struct JumpStart {
    Vec2 targetPoint;
};
struct JumpComplete {};
}

template <class Enter> class State : public Counted {
public:
    virtual void onEnter(const Enter&) {}
    virtual void onLeave(int /*next*/) {}
    virtual bool canChangeTo(int /*next*/) const { return true; }
    virtual void onUpdate(double /*seconds*/) {}
};

template <class Enter> class StateMachine : public EventDispatcher {
public:
    using StateRef = Ref<State<Enter>>;

    ~StateMachine() { destroy(); }

    void addState(int id, StateRef state) {
        bool isNew = states_.try_emplace(id, std::move(state)).second;
        if (!isNew) fail("StateMachine:AddState State Already Exist" + std::to_string(id));
    }
    State<Enter>* getState(int id) const { return findIn(states_, id); }

    bool canChangeTo(int id) const { return !current_ || (getState(id) && current_->canChangeTo(id)); }
    void changeState(int id, const Enter& enter = {}) {
        if (canChangeTo(id)) changeStateForce(id, enter);
    }

    // Also changes to the current state: it is left and entered again. If onEnter() changes the state again, only the
    // last change is dispatched. If onLeave() changes the state, that change comes first: the machine enters the
    // new state, leaves it at once, and enters `id`.
    void changeStateForce(int id, const Enter& enter = {}) {
        StateRef next = getState(id);
        if (!next) fail("Invalid State" + std::to_string(id));
        int change = 0;
        do {
            change = ++changes_;
            if (StateRef last = current_) last->onLeave(id);
        } while (change != changes_);
        if (next->dead()) return;
        previousId_ = std::exchange(currentId_, id);
        current_ = next;
        next->onEnter(enter);
        if (change == changes_) dispatch(StateEvent::StateChanged{id});
    }

    State<Enter>* getCurState() const { return current_.get(); }
    int getCurStateID() const { return currentId_; }  // -1 before the first change
    int getPreStateID() const { return previousId_; }

    void update(double seconds) {
        if (StateRef running = current_) running->onUpdate(seconds);
    }

    void destroy() {  // for good; its states may call it
        ++changes_;
        current_ = nullptr;
        for (auto& [id, state] : std::exchange(states_, {})) state->clear();
    }

private:
    std::unordered_map<int, StateRef> states_;
    StateRef current_;
    int currentId_ = -1, previousId_ = -1;
    int changes_ = 0;
};
