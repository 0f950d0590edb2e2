/*
 * Takes components out of a container and finds them by exact type, by name or by both. The single
 * look-ups go through First, which takes the front of what the derived class's All returns.
 */
#include "graphics/screen/IComponentContainer.h"

#include "graphics/screen/UIComponent.h"

namespace lumistra {

void IComponentContainer::RemoveComponent(const Ref<UIComponent>& component) {
    const Ref<UIComponent> removed = component; // the caller's may lie in the list
    // Dropped before it is told, so the component no longer finds itself in the list.
    Drop(*removed);
    removed->InvokeRemoveComponent(this);
}

bool IComponentContainer::IsNamed(const UIComponent& component, std::string_view name) {
    return component.Name == name;
}

Ref<UIComponent> IComponentContainer::First(const Test& test) const {
    // All gathers every match before the first is taken; no match gives null.
    const std::vector<Ref<UIComponent>> found = All(test);
    return found.empty() ? nullptr : found.front();
}

Ref<UIComponent> IComponentContainer::GetComponent(const std::type_info& type) const {
    // typeid compares the dynamic type, so an object of a subclass does not match.
    return First([&](const UIComponent& component) { return typeid(component) == type; });
}
Ref<UIComponent> IComponentContainer::GetComponent(const std::type_info& type, std::string_view name) const {
    return First([&](const UIComponent& component) { return typeid(component) == type && IsNamed(component, name); });
}
Ref<UIComponent> IComponentContainer::GetComponent(std::string_view name) const {
    return First([name](const UIComponent& component) { return IsNamed(component, name); });
}
std::vector<Ref<UIComponent>> IComponentContainer::GetComponents(const std::type_info& type) const {
    return All([&](const UIComponent& component) { return typeid(component) == type; });
}

} // namespace lumistra
