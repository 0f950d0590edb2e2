// What the saves keep for the client: a record of its own in the system save, and a block in each game's. And the saves that it
// asks for.

#include "online/ZelunBase.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "engine/DebugLog.h"
#include "services/Log.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

constexpr int VERSION = 1; // of the record; 0 had no time of the last coins
constexpr int SYSTEM_FLAGS = 0xFFFF;

} // namespace

Bytes ZelunBase::Write() {
    if (!init_) return {};
    ByteArrayOutputStream stream;
    StreamUtil::WriteByte(stream, VERSION);
    StreamUtil::WriteString(stream, GetUserId());
    StreamUtil::WriteString(stream, GetFriendId());
    StreamUtil::WriteByte(stream, accountType_);
    StreamUtil::WriteInt(stream, startCount_);
    StreamUtil::WriteLong(stream, reservedValue_);
    StreamUtil::WriteInt(stream, flag_ & SYSTEM_FLAGS);
    StreamUtil::WriteLong(stream, lastCoinTime_);
    accessCounter_.Write(stream);
    userCounter_.Write(stream);
    connectTaskList_.Write(stream);
    OnWrite(stream);
    return stream.ToByteArray();
}

// A damaged record is read as far as it goes: the player must be able to play.
void ZelunBase::Load(const Bytes& data) {
    if (data.IsEmpty()) return;
    ByteArrayInputStream stream(data);
    Log::ErrorOnFailure("the record of the online services", [&] { ReadRecord(stream); });
}

void ZelunBase::ReadRecord(InputStream& stream) {
    const int version = StreamUtil::ReadByte(stream);
    {
        const std::string user = StreamUtil::ReadText(stream), other = StreamUtil::ReadText(stream);
        const std::lock_guard guard(lock_);
        userId_.Set(user);
        friendId_.Set(other);
    }
    accountType_ = StreamUtil::ReadByte(stream);
    startCount_ = StreamUtil::ReadInt(stream);
    reservedValue_ = StreamUtil::ReadLong(stream);
    flag_ = StreamUtil::ReadInt(stream);
    if (version > 0) lastCoinTime_ = StreamUtil::ReadLong(stream);
    accessCounter_.Read(stream);
    userCounter_.Read(stream);
    connectTaskList_.Read(stream);
    OnLoad(stream);
}

// --- The game's block

void ZelunBase::NewGame(bool take) {
    if (const Ptr<ITapjoy> offers = GetTapjoy()) offers->CallBalance();
    flag_ &= SYSTEM_FLAGS;
    OnNewGame(take);
    SetGameState(true);
}

void ZelunBase::LoadGame(const Bytes& data) {
    if (const Ptr<ITapjoy> offers = GetTapjoy()) offers->CallBalance();
    // A game without this block must not keep the flags of the one that was played before.
    ByteArrayInputStream stream(data);
    flag_ = (stream.HasMore() ? StreamUtil::ReadInt(stream) : 0) | (flag_ & SYSTEM_FLAGS);
    OnLoadGame(stream);
    SetGameState(true);
}

Bytes ZelunBase::WriteGame() {
    if (!init_) return {};
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, flag_ & ~SYSTEM_FLAGS);
    OnWriteGame(stream);
    return stream.ToByteArray();
}

// --- Saves that were put off

void ZelunBase::SetReserveSave(bool all) {
    const int wanted = all ? RESERVE_SAVE_ALL : RESERVE_SAVE;
    int kind = reserveSave;
    while (kind < wanted && !reserveSave.compare_exchange_weak(kind, wanted)) {
    }
}

// One that fails again and again is tried anew every minute.
void ZelunBase::SaveReserved() {
    constexpr int ATTEMPTS = 3, PAUSE = 500;
    constexpr std::int64_t LATER = 60000;
    if (!reserveSaveEnable || reserveSave == RESERVE_NONE) return;
    if (reserveSave == RESERVE_SAVE_ALL && !MaySaveGame()) return;
    if (std::abs(JSystem::CurrentTimeMillis() - lastFailedSave_) < LATER) return;
    const int kind = reserveSave.exchange(RESERVE_NONE);
    for (int i = 0; i < ATTEMPTS; ++i) {
        try {
            return kind == RESERVE_SAVE_ALL ? SaveAll() : Save();
        } catch (const std::exception&) {
            engine::Failures::Report("deferred save");
            JThread::Sleep(PAUSE);
        }
    }
    SetReserveSave(kind == RESERVE_SAVE_ALL);
    lastFailedSave_ = JSystem::CurrentTimeMillis();
}

void ZelunBase::SaveAfterFailure() {
    reserveSaveEnable = true;
    reserveSave = std::min<int>(reserveSave, RESERVE_SAVE);
    SaveReserved();
}

} // namespace lumistra
