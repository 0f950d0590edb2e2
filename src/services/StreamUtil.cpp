/*
 * Holds those parts of the record format that need no template: byte blocks, stored texts, object
 * ids, version marks and the steps that wait for the end of a record. Reading first asks the
 * stream for the bytes in place through Take and copies piece by piece only when it gets none. Id
 * hooks are shared by the program, whereas waiting steps belong to the thread that reads. A reader
 * of nested records calls PushFinalDeserialize before the inner one and PopFinalDeserialize after
 * it, so that the steps of the two do not mix.
 */
#include "services/StreamUtil.h"

#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "services/MaskedText.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

constexpr std::uint8_t VERSION_MARK[] = {'V', 'E', 'R'};
constexpr unsigned LAST_VERSION = 1000; // a larger number is none: the data itself happens to begin with VER
constexpr int PIECE = 4096;             // a stream that does not know its length is read so much at a time

[[noreturn]] void FailAtEnd(long long requested, long long read) {
    throw EOFException("request[" + std::to_string(requested) + "] read[" + std::to_string(read) + "]");
}

// The steps of the record being read, and those of the records around it, the innermost last.
struct FinalSteps {
    std::vector<StreamUtil::FinalDeserialize> steps;
    std::vector<std::vector<StreamUtil::FinalDeserialize>> outer;
};

FinalSteps& TheFinalSteps() {
    thread_local FinalSteps steps;
    return steps;
}

// Either function may be empty; the callers test for that before they call.
struct IdHooks {
    std::function<int(const Ref<Object>&)> toId;
    std::function<Ref<Object>(int)> fromId;
};

constexpr auto& TheIdHooks = Only<IdHooks>;

} // namespace

void StreamUtil::Read(InputStream& stream, std::span<std::uint8_t> to) {
    std::size_t done = 0;
    while (done < to.size()) {
        // One call may bring fewer bytes than asked for, so the loop goes on behind those that
        // came; a negative count means the end.
        const int count = stream.Read(to.subspan(done));
        if (count < 0) FailAtEnd(static_cast<long long>(to.size()), static_cast<long long>(done));
        done += static_cast<std::size_t>(count);
    }
}

OptBytes StreamUtil::Read(InputStream& stream, int size) {
    // This must come before the test for negative sizes, since -1 is the stored sign for no block.
    if (size == -1) return std::nullopt;
    if (size < 0) throw ArgumentException("a block of " + std::to_string(size) + " bytes");
    if (const std::uint8_t* bytes = stream.Take(size)) return Bytes(std::span(bytes, static_cast<std::size_t>(size)));
    // The size may be nonsense: memory is taken only as the data comes.
    std::vector<std::uint8_t> data;
    // For a size of 10000 and full reads, the pieces are 4096, 4096 and 1808 bytes.
    while (data.size() < static_cast<std::size_t>(size)) {
        const std::size_t done = data.size();
        data.resize(done + std::min(static_cast<std::size_t>(PIECE), static_cast<std::size_t>(size) - done));
        const int count = stream.Read(std::span(data).subspan(done));
        if (count < 0) FailAtEnd(size, static_cast<long long>(done));
        // Cuts off the room that was not filled, so that the next piece joins the last byte that
        // came.
        data.resize(done + static_cast<std::size_t>(count));
    }
    return Bytes(std::span<const std::uint8_t>(data));
}

Bytes StreamUtil::Read(InputStream& stream) {
    const int left = stream.Available();
    if (const std::uint8_t* bytes = stream.Take(left)) return Bytes(std::span(bytes, static_cast<std::size_t>(left)));
    std::vector<std::uint8_t> data; // byte by byte: where a block meets the end, nothing tells how much of it came
    for (int byte = stream.Read(); byte >= 0; byte = stream.Read()) data.push_back(static_cast<std::uint8_t>(byte));
    return Bytes(std::span<const std::uint8_t>(data));
}

// Without a size, an empty block leaves no trace in the stream.
void StreamUtil::Write(OutputStream& stream, std::span<const std::uint8_t> data, bool hasSize) {
    if (hasSize)
        WriteBlock(stream, data);
    else if (!data.empty())
        stream.Write(data);
}

void StreamUtil::Write(OutputStream& stream, const OptBytes& data, bool hasSize) {
    if (data) return Write(stream, std::span<const std::uint8_t>(*data), hasSize);
    // Only the length can express a missing block, so without one there is nothing to write that
    // would read back as none.
    if (!hasSize) ThrowNullReference();
    WriteInt(stream, -1);
}

std::string StreamUtil::ReadStored(InputStream& stream, int size) {
    if (const std::uint8_t* bytes = size < 0 ? nullptr : stream.Take(size))
        return util::StringUtil::GetString({bytes, static_cast<std::size_t>(size)});
    // ReadString and ReadText have already dealt with -1, so Read returns a block here or throws
    // for other negative sizes.
    return util::StringUtil::GetString(*Read(stream, size));
}

// A missing text is the length -1 and an empty one the length 0, so ReadString can tell them
// apart.
void StreamUtil::WriteString(OutputStream& stream, const OptText& text) {
    if (text)
        WriteString(stream, std::string_view(*text));
    else
        WriteInt(stream, -1);
}

void StreamUtil::WriteString(OutputStream& stream, const MaskedText& text) {
    WriteString(stream, text.Get());
}

void StreamUtil::WriteId(OutputStream& stream, const Ref<Object>& object) {
    WriteInt(stream, object && TheIdHooks().toId ? TheIdHooks().toId(object) : -1);
}

Ref<Object> StreamUtil::ReadId(InputStream& stream) {
    // The number is read even when no hook is set; otherwise the next field would begin four bytes
    // too early.
    const int id = ReadInt(stream);
    return id != -1 && TheIdHooks().fromId ? TheIdHooks().fromId(id) : nullptr;
}

void StreamUtil::SetIdHooks(std::function<int(const Ref<Object>&)> toId, std::function<Ref<Object>(int)> fromId) {
    TheIdHooks() = {std::move(toId), std::move(fromId)};
}

// The limit itself is refused too: with a count of one byte the limit is 127, so 126 elements are
// the most.
void StreamUtil::RefuseToWrite(int count, int limit) {
    throw ArgumentException("StreamUtil.WriteArray : out of range " + std::to_string(count) + " >= " + std::to_string(limit));
}
void StreamUtil::RefuseToRead(std::int64_t count) {
    throw ArgumentException("an array of " + std::to_string(count) + " elements");
}

void StreamUtil::CheckCount(InputStream& stream, int count, int leastSize) {
    if (count < 0) RefuseToRead(count);
    // Dividing avoids the overflow that multiplying two ints could bring. With 10 bytes left and
    // elements of 4, 10 / 4 is 2, so a count of 3 fails and reports 12 requested and 10 read.
    if (count > stream.Available() / leastSize) FailAtEnd(static_cast<long long>(count) * leastSize, stream.Available());
}

void StreamUtil::WriteDoubleIntArray(OutputStream& stream, const std::optional<Array<Array<std::int32_t>>>& table) {
    // The sense is the reverse of a presence byte: true stands for no table.
    WriteBoolean(stream, !table);
    if (!table) return;
    WriteInt(stream, table->Length());
    for (const Array<std::int32_t>& row : *table) {
        WriteInt(stream, row.Length());
        for (const std::int32_t value : row) WriteInt(stream, value);
    }
}

// The code has to lie between 0 and 1000, because ReadVersion takes a larger number, or a negative
// one read as unsigned, for ordinary data.
StreamUtil::VersionObject StreamUtil::WriteVersion(OutputStream& stream, int code) {
    Write(stream, VERSION_MARK);
    WriteInt(stream, code);
    return VersionObject();
}

StreamUtil::VersionObject StreamUtil::ReadVersion(InputStream& stream) {
    constexpr int MARK_BYTES = sizeof VERSION_MARK, NUMBER_BYTES = 4;
    int version = 0;
    // Mark and number take 7 bytes; a shorter rest cannot hold them and counts as version 0.
    if (stream.Available() >= MARK_BYTES + NUMBER_BYTES) {
        stream.Mark(MARK_BYTES);
        std::uint8_t mark[MARK_BYTES];
        Read(stream, mark);
        const std::uint32_t found = std::ranges::equal(mark, VERSION_MARK) ? ReadUnsignedInt(stream) : LAST_VERSION + 1;
        if (found <= LAST_VERSION)
            version = static_cast<int>(found);
        else
            stream.Reset(); // no version, but the data itself
    }
    // Version 0 is pushed as well, since the returned object pops one version in any case when it
    // is disposed of.
    stream.PushVersion(version);
    return VersionObject(&stream);
}

void StreamUtil::AddFinalDeserialize(FinalDeserialize step) {
    TheFinalSteps().steps.push_back(std::move(step));
}
void StreamUtil::ClearFinalDeserialize() {
    TheFinalSteps().steps.clear();
}

void StreamUtil::ExecuteFinalDeserialize() {
    std::vector<FinalDeserialize>& steps = TheFinalSteps().steps;
    // The size is asked anew each round, so steps added by a running step still run in this pass,
    // after those already waiting.
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const FinalDeserialize step = steps[i]; // it may add further ones, which moves the list
        step();
    }
    steps.clear();
}

void StreamUtil::PushFinalDeserialize() {
    FinalSteps& final = TheFinalSteps();
    // The exchange leaves an empty list, in which the inner record collects its own steps.
    final.outer.push_back(std::exchange(final.steps, {}));
}

void StreamUtil::PopFinalDeserialize() {
    FinalSteps& final = TheFinalSteps();
    // Without a matching push nothing happens, and the current steps go on waiting.
    if (final.outer.empty()) return;
    // The inner steps must run before the next line, which replaces the list they stand in.
    ExecuteFinalDeserialize();
    final.steps = std::move(final.outer.back());
    final.outer.pop_back();
}

} // namespace lumistra
