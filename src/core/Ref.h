#pragma once
// How objects are held: Ref<T> shares an object, Ptr<T> looks at one that surely lives longer, Weak<T> at one that may go
// first. Using an object that is not there is a failure that the frame, form or person at work survives.

#include "core/Errors.h"

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>

namespace lumistra {

template <class T>
class Weak;

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(std::shared_ptr<T> object) : object_(std::move(object)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : object_(other.Shared()) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(Ref<U>&& other) : object_(std::move(other).Shared()) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!object_) ThrowNullReference();
        return *object_;
    }
    T* Get() const { return object_.get(); }
    explicit operator bool() const { return object_ != nullptr; }
    void Reset() { object_.reset(); }
    long UseCount() const { return object_.use_count(); }

    const std::shared_ptr<T>& Shared() const& { return object_; }
    std::shared_ptr<T> Shared() && { return std::move(object_); }

    friend bool operator==(const Ref& a, std::nullptr_t) { return a.object_ == nullptr; }

private:
    std::shared_ptr<T> object_;
};

template <class A, class B>
bool operator==(const Ref<A>& a, const Ref<B>& b) {
    return a.Get() == b.Get();
}

// Base of objects that hand out references to themselves, and that caches know by a number that is never used twice.
// An object joins lists that others walk in AfterConstruction, which New calls when it is whole.
class Object : public std::enable_shared_from_this<Object> {
public:
    Object() = default;
    Object(const Object& other) : std::enable_shared_from_this<Object>(other) {}
    Object& operator=(const Object&) { return *this; }
    virtual ~Object() = default;

    std::uint64_t Serial() const { return serial_; }
    virtual void AfterConstruction() {}

private:
    static std::uint64_t NextSerial() {
        static std::atomic<std::uint64_t> last{0};
        return ++last;
    }
    const std::uint64_t serial_ = NextSerial();
};

template <class T, class... Arguments>
Ref<T> New(Arguments&&... arguments) {
    Ref<T> object(std::make_shared<T>(std::forward<Arguments>(arguments)...));
    if constexpr (std::is_base_of_v<Object, T>) object->AfterConstruction();
    return object;
}

// A shared reference to an object that New made, from inside the object.
template <class T>
Ref<T> ThisRef(T* object) {
    return Ref<T>(std::static_pointer_cast<T>(object->shared_from_this()));
}

// The same object by a more special type. None stays none; another type is a failure.
template <class T, class U>
Ref<T> Cast(const Ref<U>& object) {
    if (!object) return nullptr;
    std::shared_ptr<T> cast = std::dynamic_pointer_cast<T>(object.Shared());
    if (!cast) throw InvalidCastException("the object has another type");
    return Ref<T>(std::move(cast));
}

// The same, but none where the object has another type.
template <class T, class U>
Ref<T> As(const Ref<U>& object) {
    return Ref<T>(std::dynamic_pointer_cast<T>(object.Shared()));
}

template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* object) : object_(object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const Ptr<U>& other) : object_(other.Get()) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const Ref<U>& other) : object_(other.Get()) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const std::unique_ptr<U>& other) : object_(other.get()) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!object_) ThrowNullReference();
        return *object_;
    }
    T* Get() const { return object_; }
    explicit operator bool() const { return object_ != nullptr; }

    friend bool operator==(const Ptr& a, const Ptr& b) { return a.object_ == b.object_; }
    friend bool operator==(const Ptr& a, std::nullptr_t) { return a.object_ == nullptr; }

private:
    T* object_ = nullptr;
};

template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Weak(const Ref<U>& object) : guard_(object.Shared()), object_(object.Get()) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Weak(const Weak<U>& other) : guard_(other.Guard()), object_(other.Get()) {}

    // Tests and reads without taking a share: for the thread that ends the object, which is the UI thread.
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* object = Get();
        if (!object) ThrowNullReference();
        return *object;
    }
    T* Get() const { return guard_.expired() ? nullptr : object_; }
    explicit operator bool() const { return Get() != nullptr; }

    // A share for as long as the caller needs it, or none; from any thread.
    Ref<T> Lock() const {
        auto guard = guard_.lock();
        return guard ? Ref<T>(std::shared_ptr<T>(std::move(guard), object_)) : Ref<T>();
    }
    const std::weak_ptr<const void>& Guard() const { return guard_; }

    friend bool operator==(const Weak& a, const Weak& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Weak& a, const T* b) { return a.Get() == b; }

private:
    std::weak_ptr<const void> guard_;
    T* object_ = nullptr;
};

} // namespace lumistra
