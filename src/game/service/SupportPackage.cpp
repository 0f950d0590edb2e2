/*
 * Packs stored records into one byte array for the support and unpacks what comes back. Make
 * writes a head of seven bytes and then the records, one after another without their numbers. Read
 * tells them apart by the content byte and their order alone, so both must walk the same range of
 * numbers. Bytes without the head are taken as one bare game.
 */
#include "game/service/SupportPackage.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/StreamUtil.h"
#include "world/GameConstants.h"
#include "world/save/SaveRecords.h"

namespace lumistra {

namespace {

constexpr std::string_view MARK = "save";
constexpr int VERSION = '0';
constexpr int HEAD = 7; // the mark, and a byte each for version, kind of program and content

// Phones understand each other, everything else only its own kind. A single game is welcome from anywhere.
bool IsUsable(int content, int sender) {
    if (content == SupportPackage::ALL) return Config::IsPhone(sender) || sender == Config::APPLI_TYPE;
    return content > SupportPackage::ALL;
}

} // namespace

// Content 11, for example, gives slot 11 % 10 = 1 with the automatic flag set; content 0 gives
// slot 0 without it.
int SupportPackage::RecordOf(int content) {
    return SaveRecords::NumberOf(SlotOf(content), IsAuto(content));
}

Bytes SupportPackage::Make(int content) {
    std::vector<Bytes> records;
    if (content == ALL)
        for (int number = GameConstants::RSSYS_SYSSAVE; number <= GameConstants::RSSYS_AUTO2; ++number) {
            // Added before the read, so that a record that fails still holds its place; otherwise
            // those after it would slide to wrong numbers in Read.
            Bytes& record = records.emplace_back(); // stays empty where it is damaged
            Log::ErrorOnFailure("a record for the support", [&] { record = SaveRecords::Read(number); });
        }
    else
        records = {SaveRecords::Read(RecordOf(content))};
    ByteArrayOutputStream stream;
    StreamUtil::Write(stream, AsBytes(MARK));
    for (const int value : {VERSION, static_cast<int>(Config::APPLI_TYPE), content}) StreamUtil::WriteByte(stream, value);
    for (const Bytes& record : records) StreamUtil::Write(stream, record, true);
    return stream.ToByteArray();
}

SupportPackage SupportPackage::Read(const Bytes& data) {
    SupportPackage package;
    if (data.Length() < HEAD || !AsText(data).starts_with(MARK)) { // a game as it is
        package.records[GameConstants::RSSYS_SAVE1] = data;
        return package;
    }
    ByteArrayInputStream stream(data);
    // Passes over the four bytes of the mark and the version, which leaves the stream at the kind
    // of program.
    stream.Skip(static_cast<int>(MARK.size()) + 1);
    const int sender = StreamUtil::ReadByte(stream), content = StreamUtil::ReadByte(stream);
    if (!IsUsable(content, sender)) throw FormatException("the saves are of another kind of program");
    if (content != ALL) {
        package.records[GameConstants::RSSYS_SAVE1] = StreamUtil::Read(stream, true).value();
        return package;
    }
    package.isAll = true;
    for (int number = GameConstants::RSSYS_SYSSAVE; number <= GameConstants::RSSYS_AUTO2; ++number)
        package.records[number] = StreamUtil::Read(stream, true).value();
    return package;
}

} // namespace lumistra
