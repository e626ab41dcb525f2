#pragma once
// A callback whose captures live on while it runs, even when it replaces or removes itself.
// (A std::function destroys them under the running code.)

#include "platform/base/Ref.h"

#include <functional>
#include <type_traits>

template <class Signature> class Call;

template <class R, class... Args> class Call<R(Args...)> {
    struct Body : Counted {
        virtual R run(Args...) = 0;
    };
    template <class F> struct Of final : Body {
        explicit Of(F&& f) : f(std::move(f)) {}
        R run(Args... args) override { return static_cast<R>(f(std::forward<Args>(args)...)); }
        F f;
    };

public:
    Call() = default;
    template <class F> requires(!std::same_as<F, Call> && std::is_invocable_r_v<R, F&, Args...>)
    Call(F f) : body_(make<Of<F>>(std::move(f))) {}

    explicit operator bool() const { return bool(body_); }
    R operator()(Args... args) const {
        Ref<Body> running = body_;
        if (!running) {
            if constexpr (std::is_void_v<R>) return;
            else throw std::bad_function_call();
        }
        return running->run(std::forward<Args>(args)...);
    }

private:
    Ref<Body> body_;
};
