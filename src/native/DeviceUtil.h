#pragma once
// Device questions of another platform: there are none on this one.

namespace lumistra {

class DeviceUtil {};

} // namespace lumistra
