#pragma once
// Packs data that goes to another application on the same device, and checks what comes from one.

#include "core/Array.h"
#include "services/SecureString.h"

#include <string_view>

namespace lumistra {

class IntentUtil {
public:
    static SecureString PackSendData(const Bytes& data);
    static Bytes UnpackReceivedData(std::string_view text); // fails when anything was changed

    static Bytes AddCrcTo(const Bytes& data);
    static Bytes RemoveCrcFrom(const Bytes& data);
    static SecureString EncodeSendData(Bytes data);
    static Bytes DecodeReceivedData(std::string_view text);
};

} // namespace lumistra
