#pragma once
// Publish and subscribe. Events are structs (those of features in namespace Event); whoever listens names the Scope that
// ends it. The same method of the same owner counts once, a lambda each time. Listeners may come, go and throw during a
// dispatch: one that has ended is never called again, one that has just come waits for the next.
//     eventBus().listen(scope(), this, &BagUI::onRefresh);         // void onRefresh(const Event::BagRefresh&)
//     eventBus().listen<Event::BagRefresh>(scope(), this, &BagUI::refresh);
//     eventBus().dispatch(Event::BagRefresh{});

#include "platform/base/Call.h"
#include "platform/base/LiveList.h"
#include "platform/base/Scope.h"
#include "platform/base/Types.h"

#include <memory>
#include <unordered_map>

class EventDispatcher {
public:
    template <class Owner, class Base, class E> requires std::derived_from<Owner, Base>
    void listen(Scope& scope, Owner* owner, void (Base::*method)(const E&)) {
        add<E>(scope, Method<Base, E>{owner, method});
    }
    template <class E, class Owner, class Base> requires std::derived_from<Owner, Base>
    void listen(Scope& scope, Owner* owner, void (Base::*method)()) {
        add<E>(scope, Plain<Base>{owner, method});
    }
    template <class E> void listen(Scope& scope, void (*function)(const E&)) { add<E>(scope, Function<E>{function}); }
    template <class E> void listen(Scope& scope, Call<void(const E&)> run) { add<E>(scope, Lambda<E>{std::move(run)}); }

    template <class E> void dispatch(const E& event) {
        auto found = channels_.find(typeNumber<E>());
        if (found == channels_.end()) return;
        found->second->each([&](Listener& listener) { call(listener, &event, typeName<E>()); });
    }
    template <class E> bool hasListener() const {
        auto found = channels_.find(typeNumber<E>());
        return found != channels_.end() && found->second->count() > 0;
    }
    void removeAllListeners();

private:
    struct Listener : Counted { virtual void hear(const void* event) = 0; };
    using Channel = LiveList<Listener>;

    template <class Owner, class E> struct Method {
        Owner* owner;
        void (Owner::*method)(const E&);
        void operator()(const E& event) const { (owner->*method)(event); }
        bool operator==(const Method&) const = default;
    };
    template <class Owner> struct Plain {
        Owner* owner;
        void (Owner::*method)();
        template <class E> void operator()(const E&) const { (owner->*method)(); }
        bool operator==(const Plain&) const = default;
    };
    template <class E> struct Function {
        void (*function)(const E&);
        void operator()(const E& event) const { function(event); }
        bool operator==(const Function&) const = default;
    };
    template <class E> struct Lambda {
        Call<void(const E&)> run;
        void operator()(const E& event) const { run(event); }
        bool operator==(const Lambda&) const { return false; }
    };
    template <class E, class Target> struct To final : Listener {
        explicit To(Target target) : target(std::move(target)) {}
        void hear(const void* event) override { target(*static_cast<const E*>(event)); }
        Target target;
    };

    template <class E, class Target> void add(Scope& scope, Target target) {
        auto& channel = channels_[typeNumber<E>()];
        if (!channel) channel = std::make_unique<Channel>();
        bool known = false;
        channel->each([&](Listener& other) {
            auto* same = dynamic_cast<To<E, Target>*>(&other);
            known |= same && same->target == target;
        });
        if (known) return;
        auto listener = make<To<E, Target>>(std::move(target));
        channel->add(listener);
        scope.add(listener);
    }

    static void call(Listener&, const void* event, std::string_view name);

    std::unordered_map<int, std::unique_ptr<Channel>> channels_;       // a channel stays where it is while it is walked
};

// Through which features talk to each other.
EventDispatcher& eventBus();
