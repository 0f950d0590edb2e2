/*
 * Keeps a list of the editor's nodes: each enters it on construction and leaves it on destruction,
 * so the bare pointers in it stay valid.
 */
#include "graphics/screen/HostComponent.h"

#include "core/Lasting.h"
#include "graphics/screen/UIComponent.h"

namespace lumistra {

namespace {

constexpr auto& Nodes = Only<std::vector<Ptr<HostComponent>>, HostComponent>;

std::string NameOf(const UIComponent& component) {
    // Only the first "Component" is cut: a MenuComponent named "main" gives "  Menu", a tab and
    // "[main]".
    constexpr std::string_view COMMON = "Component";
    std::string type = component.ClassName();
    if (const std::size_t at = type.find(COMMON); at != type.npos) type.erase(at, COMMON.size());
    return "  " + type + "\t[" + component.Name + "]";
}

} // namespace

HostComponent::HostComponent(UIComponent& owner) : component(&owner), name(NameOf(owner)) {
    Nodes().push_back(this);
}
HostComponent::~HostComponent() {
    std::erase(Nodes(), Ptr<HostComponent>(this));
}

const std::vector<Ptr<HostComponent>>& HostComponent::All() {
    return Nodes();
}

} // namespace lumistra
