// Rows of the database that applications share, as typed entries behind their keys.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "native/ZelunPlugin.h"
#include "services/StreamUtil.h"

namespace lumistra {

namespace {

// These numbers are part of the byte format: PackRecords writes one after each key and ReadRow
// chooses by it how to read on. Changing one breaks the exchange with the platform.
enum Tag : std::uint8_t { Integer = 0, Text = 1, Block = 2, Nothing = 3 };

std::vector<OptText> Texts(const std::vector<std::string>& texts) {
    return {texts.begin(), texts.end()};
}

// Keeps each key once in a row. A repeated key overwrites the value but stays at its first place:
// a=1, b=2, a=3 ends as a=3, b=2.
void Store(ZelunPlugin::Row& row, const std::string& key, ZelunPlugin::RowValue value) {
    for (auto& [known, old] : row) {
        if (known != key) continue;
        old = std::move(value);
        return;
    }
    row.emplace_back(key, std::move(value));
}

// Reads key, tag and value in turn until the bytes run out, so the data must hold exactly one row.
ZelunPlugin::Row ReadRow(const Bytes& data) {
    ZelunPlugin::Row row;
    ByteArrayInputStream stream(data);
    while (stream.Available() > 0) {
        const std::string key = StreamUtil::ReadText(stream);
        switch (StreamUtil::ReadUnsignedByte(stream)) {
        case Integer: Store(row, key, StreamUtil::ReadInt(stream)); break;
        case Text: {
            const OptText text = StreamUtil::ReadString(stream);
            // A null text is stored as no value, just like the tag Nothing, so the key remains in
            // the row.
            Store(row, key, text ? ZelunPlugin::RowValue(*text) : std::monostate());
            break;
        }
        case Block: {
            OptBytes block = StreamUtil::Read(stream, true);
            Store(row, key, block ? ZelunPlugin::RowValue(std::move(*block)) : std::monostate());
            break;
        }
        case Nothing: Store(row, key, std::monostate()); break;
        // The key is left out of the row, and reading goes on with the next key directly after the
        // tag.
        default: break; // a later type, which must have no value
        }
    }
    return row;
}

OptBytes Select(const std::string& table, const OptText& get, const OptText& where) {
    return native::Ask<OptBytes>("SelectSQL", std::nullopt, table, get, where);
}

} // namespace

// The counterpart of ReadRow: the order of key, tag and value and the way each is written must
// change in both together. A value that is no number, text or block gets the tag Nothing and no
// bytes after it.
Bytes ZelunPlugin::PackRecords(const Row& records) {
    ByteArrayOutputStream stream;
    for (const auto& [key, value] : records) {
        StreamUtil::WriteString(stream, key);
        if (const auto* number = std::get_if<std::int32_t>(&value)) {
            StreamUtil::WriteByte(stream, Integer);
            StreamUtil::WriteInt(stream, *number);
        } else if (const auto* text = std::get_if<std::string>(&value)) {
            StreamUtil::WriteByte(stream, Text);
            StreamUtil::WriteString(stream, *text);
        } else if (const auto* block = std::get_if<Bytes>(&value)) {
            StreamUtil::WriteByte(stream, Block);
            StreamUtil::Write(stream, *block, true);
        } else {
            StreamUtil::WriteByte(stream, Nothing);
        }
    }
    return stream.ToByteArray();
}

void ZelunPlugin::InsertSQL(const std::string& table, const Row& records) {
    native::Call("InsertSQL", table, PackRecords(records));
}

void ZelunPlugin::UpdateSQL(const std::string& table, const Row& records, const std::string& where,
                            const std::vector<std::string>& whereArgs) {
    native::Call("UpdateSQL", table, PackRecords(records), where, Texts(whereArgs));
}

void ZelunPlugin::DeleteSQL(const std::string& table, const std::string& where, const std::vector<std::string>& whereArgs) {
    native::Call("DeleteSQL", table, where, Texts(whereArgs));
}

bool ZelunPlugin::ExistsSQL(const std::string& table, const OptText& where) {
    OptText column;
    if (where) {
        if (where->find('=') == std::string::npos) throw ArgumentException("a selection without \"=\"");
        // Any column will do; this one exists.
        column = where->substr(0, where->find('='));
    }
    // What counts is that there is an answer at all; its content is not read.
    return Select(table, column, where).has_value();
}

std::optional<std::vector<ZelunPlugin::Row>> ZelunPlugin::SelectSQL(const std::string& table, const OptText& get,
                                                                    const OptText& where) {
    const OptBytes answer = Select(table, get, where);
    // No answer stays distinct from an answer without bytes, which gives an empty list.
    if (!answer) return std::nullopt;
    std::vector<Row> rows;
    ByteArrayInputStream stream(*answer);
    while (stream.Available() > 0) {
        // Each row is a block of its own within the answer. ReadRow gets just that block, which is
        // why it can read to the end without running into the next row.
        const OptBytes row = StreamUtil::Read(stream, true);
        // A null block still adds an empty row, so the number and order of the rows are kept.
        rows.push_back(row ? ReadRow(*row) : Row());
    }
    return rows;
}

} // namespace lumistra
