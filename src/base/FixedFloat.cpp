/*
 * Turns the number held in hundredths into text or a stored long and back. TryParse wraps Parse
 * and turns its failures into false.
 */
#include "base/FixedFloat.h"

#include "base/JInteger.h"
#include "services/StreamUtil.h"

namespace lumistra {

std::string FixedFloat::ToString() const {
    const int places = JMath::Abs(Decimal());
    // The sign comes from value_, because a raw -5 has a whole part of 0; it prints as -0.05.
    return (value_ < 0 ? "-" : "") + std::to_string(JMath::Abs(Integer())) + (places > 9 ? "." : ".0") + std::to_string(places);
}

FixedFloat FixedFloat::Parse(const OptText& text) {
    if (!text) throw ArgumentException("there is no text to read a number from");
    const std::string_view all = *text;
    const std::size_t point = all.find('.');
    const int integer = JInteger::ParseInt(all.substr(0, point));
    if (point == all.npos) return FixedFloat(integer, 0);
    const std::string_view places = all.substr(point + 1);
    // Whatever follows a second point is ignored, so "1.2.3" reads as 1.02.
    return FixedFloat(integer, JInteger::ParseInt(places.substr(0, places.find('.'))));
}

bool FixedFloat::TryParse(const OptText& text, FixedFloat& result) {
    // Cleared first, so that a failed parse leaves 0 here.
    result = FixedFloat();
    try {
        result = Parse(text);
        return true;
    } catch (const Exception&) {
        return false;
    }
}

void FixedFloat::Serialize(OutputStream& stream) const {
    StreamUtil::WriteLong(stream, value_);
}

void FixedFloat::Deserialize(InputStream& stream) {
    value_ = StreamUtil::ReadLong(stream);
}

} // namespace lumistra
