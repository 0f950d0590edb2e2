/*
 * Splits each wider number in two and writes the upper half first, down to single bytes. A text
 * goes out as its length in bytes and then the bytes themselves.
 */
#include "base/spare/DataOutputStream.h"

#include "core/Array.h"
#include "services/Config.h"
#include "services/StreamUtil.h"

namespace lumistra {

void DataOutputStream::WriteShort(int value) {
    WriteByte(value >> 8);
    WriteByte(value);
}

void DataOutputStream::WriteInt(int value) {
    WriteShort(value >> 16);
    WriteShort(value);
}

void DataOutputStream::WriteLong(long long value) {
    WriteInt(static_cast<int>(value >> 32));
    WriteInt(static_cast<int>(value));
}

void DataOutputStream::WriteUTF(std::string_view text) {
    // Checked before anything is written, so a refused text leaves no partial record.
    if (text.size() > 0xFFFF) throw ArgumentException("a text of more than 65535 bytes does not fit this form");
    if (Config::SAVEDATA_LOCALIZE) StreamUtil::WriteTranslate(text); // collects it for translation
    WriteShort(static_cast<int>(text.size()));
    target_->Write(AsBytes(text));
}

void DataOutputStream::Close() {
    // A second Close does nothing.
    if (target_) target_->Close();
    target_ = nullptr;
}

} // namespace lumistra
