#pragma once
// Save areas of other devices. Here they keep nothing and read as empty.

#include "base/InputStream.h"
#include "base/OutputStream.h"
#include "core/Array.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// The arguments are the number of an area, a position in it, and a length and mode or a value.
class ScratchPad {
public:
    static std::unique_ptr<InputStream> OpenDataInputStream(int, int, int) { return nullptr; }
    static std::unique_ptr<OutputStream> OpenDataOutputStream(int, int, int) { return nullptr; }
    static std::shared_ptr<SystemStream> Open(int, int, int, int) { return nullptr; }
    static OptBytes ReadByteArray(int, int, int) { return std::nullopt; }
    static int ReadInt(int, int) { return 0; }
    static long long ReadLong(int, int) { return 0; }
    static void WriteByteArray(int, int, const Bytes&) {}
    static void WriteInt(int, int, int) {}
    static void WriteLong(int, int, long long) {}
    static int GetSPSize(int) { return 0; }
};

class XGameSaveManager {
public:
    static constexpr std::string_view DEFAULT_BLOB_NAME = "data";

    static void Initialize() {}
    static void OnResume() {}
    static void OnSuspend() {}
    static OptBytes Read(std::string_view, std::string_view = DEFAULT_BLOB_NAME) { return std::nullopt; }
    static bool Exists(std::string_view, std::string_view = DEFAULT_BLOB_NAME) { return false; }
    static int GetSize(std::string_view, std::string_view = DEFAULT_BLOB_NAME) { return -1; }
    static std::optional<std::vector<std::string>> GetFiles() { return std::nullopt; }
    static void Write(std::string_view, std::string_view, const Bytes&) {}
    static void Delete(std::string_view, std::string_view = DEFAULT_BLOB_NAME) {}
    static void CheckUpdateProviderHandle() {}
    static void CloseGameSaveHandles() {}
};

} // namespace lumistra
