/*
 * Keeps the split fields with a position, and the typed getters take their field through Next,
 * which moves on by one. A new list puts the position back to 0, so a stream can be used again.
 */
#include "game/kit/StringArrayStream.h"

#include "base/JDouble.h"
#include "base/JInteger.h"
#include "services/Config.h"
#include "services/Log.h"

namespace lumistra {

using util::StringUtil;

void StringArrayStream::Init(std::string_view str, std::string_view split) {
    SetStream(StringUtil::Split(str, split, false, false, false));
}
void StringArrayStream::SetStream(std::vector<std::string> ary) {
    stream_ = std::move(ary);
    pos_ = 0;
}

const std::string& StringArrayStream::Next() {
    // Checked before pos_ moves. The reference returned points into stream_ and lasts only until
    // the list is replaced.
    CheckIndex(pos_, Lenght());
    return stream_[pos_++];
}
std::vector<std::string> StringArrayStream::GetSplit(std::string_view sep) {
    return StringUtil::Split(Next(), sep, true);
}
std::optional<Array<std::string>> StringArrayStream::GetStringArray() {
    // For "2|a|b" Get reads the 2, steps back, and lets the list read it again as its count.
    StringArrayStream pieces(StringUtil::Split(Next(), "|"));
    return pieces.Get<std::optional<Array<std::string>>>();
}

// Bytes wrap; longer numbers have to fit.
std::int64_t StringArrayStream::ParseInteger(std::string_view field, int bytes) {
    field = StringUtil::Trim(field);
    if (bytes == 8) return JLong::ParseLong(field);
    // Single bytes are parsed as int and cut down in Get, so 200 becomes -56.
    return bytes == 2 ? JShort::ParseShort(field) : JInteger::ParseInt(field);
}
float StringArrayStream::ParseFloat(std::string_view field) {
    return JFloat::ParseFloat(StringUtil::Trim(field));
}
void StringArrayStream::Show() const {
    if (!Config::DEBUG) return;
    Log::DebugLog("size=" + std::to_string(Lenght()) + ":");
    for (int i = 0; const std::string& field : stream_) Log::DebugLog(std::to_string(i++) + " [ " + field + " ]");
    Log::DebugLog("");
}

} // namespace lumistra
