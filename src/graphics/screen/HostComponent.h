#pragma once
// The editor's node of a component, among all others under "Components": what it is, where it was drawn. The game has none.

#include "base/Point.h"
#include "core/Ref.h"

#include <string>
#include <vector>

namespace lumistra {

class UIComponent;

class HostComponent {
public:
    static constexpr const char* PARENT = "Components";

    explicit HostComponent(UIComponent& owner);
    ~HostComponent();
    HostComponent(const HostComponent&) = delete;
    static const std::vector<Ptr<HostComponent>>& All(); // in the order in which the components were added

    const Ptr<UIComponent> component;
    const std::string name; // begins with two blanks; the component's own follows a tab
    PointF position;
};

} // namespace lumistra
