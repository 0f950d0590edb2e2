/*
 * Turns a packed colour into readable text, alpha first, and moves it through a stream as one
 * integer, so all four channels travel together.
 */
#include "base/spare/Color.h"

#include "services/StreamUtil.h"

namespace lumistra {

std::string Color::ToString() const {
    const auto text = [](int channel) { return std::to_string(channel); };
    return "ARGB(" + text(A()) + "," + text(R()) + "," + text(G()) + "," + text(B()) + ")";
}

void Color::Serialize(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, color_);
}

void Color::Deserialize(InputStream& stream) {
    color_ = StreamUtil::ReadInt(stream);
}

} // namespace lumistra
