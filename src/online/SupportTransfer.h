#pragma once
// Sends a player's data to the support in pieces, with what is known about the device and the failure, and fetches data back.

#include "core/Array.h"
#include "core/Ref.h"

#include <atomic>
#include <cstdint>
#include <exception>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// How far a transfer is, in percent; others read it on any thread.
struct Progress {
    std::atomic<int> Value{0};
};

class SupportTransfer {
public:
    static constexpr int PIECE = 1'048'576;
    struct SpTask {
        Bytes Data;
        std::string File; // "info" or "save"
        int Position;     // which piece
    };

    static std::string URL_SP(); // fails without a server
    // Waits for the server, as SpIn does: for workers. The upload's name ends with this one. Progress and error may be none.
    static void SpOut(Ptr<Progress> progress, const Bytes& data, std::string_view name, std::string_view infomation,
                      const std::exception_ptr& error);
    static std::vector<SpTask> MakeSendDataTask(const Bytes& data, std::string_view infomation, const std::exception_ptr& error);
    static void AddPieces(std::vector<SpTask>& tasks, std::span<const std::uint8_t> data, std::size_t pieceSize);
    // Empty when there is nothing under the code. Outside of debug builds the server deletes what has a code.
    static Bytes SpIn(Ptr<Progress> progress, std::string_view code);
};

} // namespace lumistra
