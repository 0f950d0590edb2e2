#pragma once
// The offscreen picture of a component: it exists while the component wants one and is held by a container.

#include "core/Ref.h"

namespace lumistra {

class Image;
class Offscreen;
class UIComponent;

class UIOffscreen {
public:
    explicit UIOffscreen(UIComponent& com) : com_(com) {}
    ~UIOffscreen();
    UIOffscreen(const UIOffscreen&) = delete;

    const Ref<Offscreen>& Object() const { return object_; } // none where there is no picture
    void SetObject(const Ref<Offscreen>& object) { object_ = object; }
    Ref<Image> GetImage() const;

    // Each makes a new picture when it changes something.
    void SetEnable(bool enable) { Set(enable_, enable); }
    void SetDensity(int density) { Set(density_, density); }
    void SetOrder(int order) { Set(order_, order); }
    bool Enable() const { return enable_; }
    int Density() const { return density_; }
    int Order() const { return order_; }
    void ResetOffscreen();

private:
    template <class T>
    void Set(T& field, T value) {
        if (field == value) return;
        field = value;
        ResetOffscreen();
    }

    UIComponent& com_;
    bool enable_ = false;
    int density_ = 1, order_ = 0;
    Ref<Offscreen> object_;
};

} // namespace lumistra
