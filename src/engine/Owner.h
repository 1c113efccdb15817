#pragma once

#include <cassert>
#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

// Who lives how long. Everything that others hold on to (scene objects, components, services) is an `Owner`:
//
//     Ref<Text> _title;                                  a handle that turns empty when its target is destroyed
//     Callback<int> _onDone = On(&Shop::OnBought);       does nothing once its owner has ended
//     Callback<> _onTap = On([this, id] { Buy(id); });   a closure always names the owner that it lives for
//
// So nobody unsubscribes by hand, and nothing is called on something that is gone.

namespace Engine {

// Whether an owner still lives, shared by all that point to it.
class Life {
public:
    Life() = default;
    Life(const Life& other) : _token(other._token) {
        if (_token) ++_token->Holders;
    }
    Life(Life&& other) noexcept : _token(std::exchange(other._token, nullptr)) {}
    Life& operator=(Life other) noexcept {
        std::swap(_token, other._token);
        return *this;
    }
    ~Life() {
        if (_token && --_token->Holders == 0) delete _token;
    }

    static Life Begin() {
        Life life;
        life._token = new Token;
        return life;
    }
    void End() {
        if (_token) _token->Alive = false;
    }
    explicit operator bool() const { return _token && _token->Alive; }
    bool operator==(const Life& other) const { return _token == other._token; }

private:
    struct Token {
        int Holders = 1;
        bool Alive = true;
    };
    Token* _token = nullptr;
};

// A function together with the owner that it lives for, on its way into a `Callback`.
template <class F>
struct Owned {
    Life Of;
    F Function;
};

// Base of everything that callbacks, handles and subscriptions may belong to.
class Owner {
public:
    Owner() : _life(Life::Begin()) {}
    virtual ~Owner() { _life.End(); }
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;

    const Life& GetLife() const { return _life; }

protected:
    void EndLife() { _life.End(); }

    // A callback of this object's own: `On([this, id] { Buy(id); })`, or `On(&Shop::OnBought)`.
    template <class F>
    Owned<F> On(F function) const {
        return {_life, std::move(function)};
    }
    template <class C, class... Taken>
    auto On(void (C::*method)(Taken...)) {
        return On(
            [self = static_cast<C*>(this), method](Taken... args) { (self->*method)(std::forward<Taken>(args)...); });
    }

private:
    Life _life;
};

// Base of the plain classes that a container creates: managers, controllers, libraries.
class Service : public Owner {};

// A handle to an owner, or to an interface of one, that doesn't keep it alive. Reads as null once the target has ended.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(U* target) : _target(target) {
        if (target) _life = target->GetLife();
    }
    template <class U>
        requires(!std::is_same_v<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : _target(other._target), _life(other._life) {}

    T* get() const { return _life ? _target : nullptr; }
    T* operator->() const {
        assert(get() && "this handle is empty");
        return _target;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return static_cast<bool>(_life); }
    bool operator==(const Ref& other) const { return get() == other.get(); }
    bool operator==(const T* other) const { return get() == other; }
    bool operator==(std::nullptr_t) const { return !_life; }
    // Whether both were made for the same target, also when it has ended since.
    bool IsSame(const Ref& other) const { return _life == other._life; }

private:
    template <class U>
    friend class Ref;
    T* _target = nullptr;
    Life _life;
};

// A stored function with no result that belongs to an owner. Copies share the function; calling an empty one, or one
// whose owner has ended, does nothing. The function may replace or clear the very callback that runs it.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class O, class F>
        requires std::is_invocable_v<F&, Args...>
    Callback(O* owner, F function) : _life(owner->GetLife()), _function(Share(std::move(function))) {}

    template <class F>
        requires std::is_invocable_v<F&, Args...>
    Callback(Owned<F> owned) : _life(std::move(owned.Of)), _function(Share(std::move(owned.Function))) {}

    template <class O, class C, class... Taken>
        requires std::derived_from<O, C>
    Callback(O* owner, void (C::*method)(Taken...))
        : Callback(owner, [owner, method](Args... args) { (owner->*method)(std::forward<Args>(args)...); }) {}

    // A function without captures needs no owner.
    template <class F>
        requires(std::is_convertible_v<F, void (*)(Args...)> && !std::is_same_v<F, std::nullptr_t>)
    Callback(F function) : _free(true), _function(Share(static_cast<void (*)(Args...)>(function))) {}

    void operator()(Args... args) const {
        if (!*this) return;
        auto running = _function;
        (*running)(std::forward<Args>(args)...);
    }
    explicit operator bool() const { return _function && (_free || _life); }

    // Runs it and forgets it, for actions that happen once.
    void RunOnce(Args... args) { std::exchange(*this, {})(std::forward<Args>(args)...); }

private:
    using Function = std::function<void(Args...)>;
    template <class F>
    static std::shared_ptr<const Function> Share(F&& function) {
        return std::make_shared<const Function>(std::forward<F>(function));
    }

    bool _free = false;
    Life _life;
    std::shared_ptr<const Function> _function;
};

}  // namespace Engine
