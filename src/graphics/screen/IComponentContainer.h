#pragma once
// What holds components: a form or another component. Every look-up answers in the order in which components were added.

#include "core/Ref.h"

#include <functional>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace lumistra {

class UIComponent;

enum class DisplayModes {
    Form = 0,  // drawn with its container
    Float = 1, // drawn over all forms
    Manual = 2 // drawn where its owner draws it
};

class IComponentContainer {
public:
    virtual ~IComponentContainer() = default;

    virtual const std::vector<Ref<UIComponent>>& Components() const = 0;
    void RemoveComponent(const Ref<UIComponent>& component); // without a container it is disposed

    template <class T>
    Ref<T> AddComponent(const Ref<T>& component, DisplayModes mode, int layer) {
        Add(component, mode, layer);
        return component;
    }
    template <class T>
    Ref<T> AddComponent(const Ref<T>& component) {
        return AddComponent(component, component->DefaultDisplayMode, component->DefaultLayer);
    }

    // By type, where subclasses count.
    template <class T>
    Ref<T> GetComponent() const {
        return As<T>(First(IsA<T>));
    }
    template <class T>
    Ref<T> GetComponent(std::string_view name) const {
        return As<T>(First([name](const UIComponent& component) { return IsA<T>(component) && IsNamed(component, name); }));
    }
    template <class T>
    std::vector<Ref<T>> GetComponents() const {
        std::vector<Ref<T>> found;
        for (const Ref<UIComponent>& component : All(IsA<T>)) found.push_back(As<T>(component));
        return found;
    }

    // By exact type, name or both.
    Ref<UIComponent> GetComponent(const std::type_info& type) const;
    Ref<UIComponent> GetComponent(const std::type_info& type, std::string_view name) const;
    Ref<UIComponent> GetComponent(std::string_view name) const;
    std::vector<Ref<UIComponent>> GetComponents(const std::type_info& type) const;

protected:
    using Test = std::function<bool(const UIComponent&)>;

    virtual void Add(const Ref<UIComponent>& component, DisplayModes mode, int layer) = 0;
    virtual void Drop(const UIComponent& component) = 0; // takes it off the list and tells nobody
    // All components that the container answers for and that pass the test.
    virtual std::vector<Ref<UIComponent>> All(const Test& test) const = 0;

private:
    friend class UIComponent;

    Ref<UIComponent> First(const Test& test) const;
    static bool IsNamed(const UIComponent& component, std::string_view name);
    template <class T>
    static bool IsA(const UIComponent& component) {
        return dynamic_cast<const T*>(&component) != nullptr;
    }
};

} // namespace lumistra
