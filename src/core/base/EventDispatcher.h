#pragma once
// Publish and subscribe. Events are structs (those of features in namespace Event). A listener ends with the Scope that
// it was added with. Adding the same function or method again does nothing; a lambda is added each time. Listeners may
// throw, and may be added or ended during a dispatch: an ended one isn't called any more, a new one gets later events.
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
        addOnce<E>(scope, Method<Base, E>{owner, method});
    }
    template <class E, class Owner, class Base> requires std::derived_from<Owner, Base>
    void listen(Scope& scope, Owner* owner, void (Base::*method)()) {
        addOnce<E>(scope, MethodWithoutEvent<Base>{owner, method});
    }
    template <class E> void listen(Scope& scope, void (*function)(const E&)) { addOnce<E>(scope, function); }
    template <class E> void listen(Scope& scope, Call<void(const E&)> run) { add<E>(scope, std::move(run)); }

    template <class E> void dispatch(const E& event) { tell(typeNumber<E>(), &event, typeName<E>()); }
    template <class E> bool hasListener() const {
        Channel* listeners = channel(typeNumber<E>());
        return listeners && listeners->count() > 0;
    }
    void removeAllListeners();

private:
    struct Listener : Counted {
        virtual void hear(const void* event) = 0;
    };
    using Channel = LiveList<Listener>;

    template <class Owner, class E> struct Method {
        Owner* owner;
        void (Owner::*method)(const E&);
        void operator()(const E& event) const { (owner->*method)(event); }
        bool operator==(const Method&) const = default;
    };
    template <class Owner> struct MethodWithoutEvent {
        Owner* owner;
        void (Owner::*method)();
        template <class E> void operator()(const E&) const { (owner->*method)(); }
        bool operator==(const MethodWithoutEvent&) const = default;
    };
    template <class E, class Target> struct TypedListener final : Listener {
        explicit TypedListener(Target target) : target(std::move(target)) {}
        void hear(const void* event) override { target(*static_cast<const E*>(event)); }
        void onClear() override { target = {}; }  // the lambda may hold the dispatcher: this ends the cycle
        Target target;
    };

    template <class E, class Target> Listener* find(const Target& target) const {
        Listener* found = nullptr;
        Channel* listeners = channel(typeNumber<E>());
        if (listeners)
            listeners->each([&](Listener& other) {
                auto* alike = dynamic_cast<TypedListener<E, Target>*>(&other);
                if (alike && alike->target == target) found = alike;
            });
        return found;
    }
    template <class E, class Target> void add(Scope& scope, Target target) {
        add(scope, typeNumber<E>(), make<TypedListener<E, Target>>(std::move(target)));
    }
    template <class E, class Target> void addOnce(Scope& scope, Target target) {
        if (!find<E>(target)) add<E>(scope, target);
    }

    Channel* channel(int type) const;
    void add(Scope&, int type, const Ref<Listener>&);
    void tell(int type, const void* event, std::string_view name);

    std::unordered_map<int, std::unique_ptr<Channel>> channels_;
};

EventDispatcher& eventBus();
