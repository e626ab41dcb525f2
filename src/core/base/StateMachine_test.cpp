/*
 * Checks the order of a state machine's callbacks through a string that states append to: name,
 * previous and current id on entry, name and next id on leaving. So "+b-12" means that b was
 * entered with previous id -1 and current id 2. Some states also change or destroy the machine
 * from inside a callback.
 */
#include "core/base/StateMachine.h"

#include <gtest/gtest.h>

struct Hit {
    int power = 0;
};

struct RecordingState : State<Hit> {
    RecordingState(std::string& told, StateMachine<Hit>& machine, char name)
        : told(told), machine(machine), name(name) {}
    void onEnter(const Hit& hit) override {
        (told += '+') += name;
        told += std::to_string(machine.getPreStateID()) + std::to_string(machine.getCurStateID());
        if (hit.power == 9) machine.changeState(3);  // dies at once
        if (hit.power == 99) machine.destroy();
    }
    void onLeave(int next) override { told += std::string("-") + name + std::to_string(next); }
    bool canChangeTo(int next) const override { return name != 'a' || next != 2; }
    std::string& told;
    StateMachine<Hit>& machine;
    char name;
};

struct Flinching : RecordingState {
    using RecordingState::RecordingState;
    void onLeave(int) override {
        // The flag is cleared before the nested change, so another onLeave() of this state can't
        // start one more.
        if (std::exchange(pending, false)) machine.changeState(1);
    }
    bool pending = true;
};

TEST(StateMachine, AChangeWithinOnLeaveRunsFirst) {
    std::string told;
    StateMachine<Hit> machine;
    machine.addState(1, make<RecordingState>(told, machine, 'a'));
    machine.addState(2, make<Flinching>(told, machine, 'b'));
    machine.addState(3, make<RecordingState>(told, machine, 'c'));
    machine.changeState(2);
    // Leaving b first enters a ("+a21"); the outer change then leaves a for 3 ("-a3+c13").
    machine.changeState(3);
    EXPECT_EQ(told, "+b-12+a21-a3+c13");
}

TEST(StateMachine, ChangesAndDispatches) {
    std::string told;
    Scope scope;
    StateMachine<Hit> machine;
    machine.listen<StateEvent::StateChanged>(
        scope, [&](const StateEvent::StateChanged& change) { told += "=" + std::to_string(change.id) + " "; });
    for (int id = 1; id <= 3; ++id) machine.addState(id, make<RecordingState>(told, machine, char('a' + id - 1)));
    machine.update(1);
    EXPECT_ANY_THROW(machine.addState(1, make<RecordingState>(told, machine, 'a')));
    // An unknown id throws here, with no current state; from state a, the steps below expect it to
    // do nothing.
    EXPECT_ANY_THROW(machine.changeState(7));
    // Steps build on each other's final state. With power 9, a moves on to 3 while being entered,
    // and only 3 is announced; with 99 no announcement follows.
    struct {
        int id;
        bool force;
        int power;
        const char* told;
    } steps[] = {{1, false, 0, "+a-11=1 "},   {2, false, 0, ""},          {7, false, 0, ""},
                 {1, false, 0, "-a1+a11=1 "}, {2, true, 0, "-a2+b12=2 "}, {1, false, 9, "-b1+a21-a3+c13=3 "},
                 {1, false, 99, "-c1+a31"}};
    for (auto& step : steps) {
        told.clear();
        if (step.force) machine.changeStateForce(step.id, {step.power});
        else machine.changeState(step.id, {step.power});
        EXPECT_EQ(told, step.told);
    }
    EXPECT_EQ(machine.getCurState(), nullptr);
}
