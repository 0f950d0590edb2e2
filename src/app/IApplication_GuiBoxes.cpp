// The boxes that the application draws itself, and permissions. The platform's own boxes are used in this build, and it has
// no permissions to ask for.

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "native/ZelunPlugin.h"

namespace lumistra {

void IApplication::StartGUI_Input(const std::string&, const std::string&, int, const std::string&, const std::string&) {
    throw NotImplementedException("the application draws no boxes yet");
}
bool IApplication::UpdateGUI() {
    return false;
}
void IApplication::CancelGUI_Dialog() {}
void IApplication::DrawGUI() {}

void IApplication::RequestPermission(const std::string& permissionName, const OptText&, bool,
                                     const OnRequestPermissionResult& method) {
    if (!ZelunPlugin::HasPermission(permissionName)) throw NotImplementedException("no permission can be asked for yet");
    if (method) OnUiThread([&] { method(true); });
}

} // namespace lumistra
