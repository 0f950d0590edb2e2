#include "services/Property.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/StringUtil.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

constexpr int DEEPEST = 64; // records within records; real ones have three levels
constexpr int MISSING = -1; // stands in place of a length

template <class T>
T Plain(const T& cell) {
    return cell;
}
template <class T>
T Plain(const XNumber<T>& cell) {
    return cell.Get();
}
template <class T>
T Plain(const Ref<SecureNumber<T>>& cell) {
    return cell->Get();
}
template <class Text>
OptText Plain(const std::optional<Text>& cell) {
    if constexpr (std::is_same_v<Text, std::string>)
        return cell;
    else
        return cell ? OptText(cell->Get()) : std::nullopt;
}

void Store(auto& cell, const auto& value) {
    cell = value;
}
template <class T>
void Store(Ref<SecureNumber<T>>& cell, T value) {
    if (cell)
        cell->Set(value); // shows in every record that shares the holder
    else
        cell = New<SecureNumber<T>>(value);
}
template <class Text>
void Store(std::optional<Text>& cell, const OptText& value) {
    if (value)
        cell = Text(*value);
    else
        cell.reset();
}

// Gives each cell its stored value. An absent section takes the stored length; what has no place is read and dropped.
template <class Cell, class ReadInto>
void ReadSection(std::optional<Array<Cell>>& section, int count, ReadInto readInto) {
    if (section) {
        for (int i = 0; i < count; ++i) {
            Cell dropped{};
            readInto(i < section->Length() ? (*section)[i] : dropped);
        }
        return;
    }
    std::vector<Cell> cells; // they grow with the data, as the count may be nonsense
    for (int i = 0; i < count; ++i) readInto(cells.emplace_back());
    Array<Cell> stored(count);
    std::ranges::move(cells, stored.begin());
    section = std::move(stored);
}

template <class Cell, class Value>
std::optional<Array<Cell>> MakeSection(const std::optional<Array<Value>>& values) {
    if (!values) return std::nullopt;
    Array<Cell> section(values->Length());
    for (int i = 0; i < section.Length(); ++i) Store(section[i], (*values)[i]);
    return section;
}

template <class Value, class Cell>
std::optional<Array<Value>> PlainSection(const std::optional<Array<Cell>>& section) {
    if (!section) return std::nullopt;
    Array<Value> values(section->Length());
    for (int i = 0; i < values.Length(); ++i) values[i] = Plain((*section)[i]);
    return values;
}

} // namespace

OptText PropertyBase::GetTypeTag(int type) {
    static constexpr const char* TAGS[] = {"pro", "int", "lng", "str", "bin"};
    if (type < 0 || type >= TYPE_END) return std::nullopt;
    return TAGS[type];
}

void PropertyBase::DisposeBin() {
    if (!bins) return;
    for (Ref<Bytes>& block : *bins) block = New<Bytes>();
}

template <class Cells>
PropertyRecord<Cells>::PropertyRecord(const Section<Ref<PropertyRecord>>& pros, const Section<std::int32_t>& ints,
                                      const Section<std::int64_t>& lngs, const Section<OptText>& strs,
                                      const Section<Ref<Bytes>>& bins) {
    SetData(ints);
    SetData(lngs);
    SetData(strs);
    SetData(bins);
    SetData(pros);
}

template <class Cells>
PropertyRecord<Cells>::PropertyRecord(const PropertyRecord& other) : ints(other.ints), lngs(other.lngs), strs(other.strs) {
    SetData(other.bins);
    SetData(other.pros);
}

template <class Cells>
PropertyRecord<Cells>& PropertyRecord<Cells>::operator=(const PropertyRecord& other) {
    if (this != &other) *this = PropertyRecord(other);
    return *this;
}

template <class Cells>
PropertyRecord<Cells>::PropertyRecord(const Section<Ref<PropertyRecord>>& pros, const Section<typename Cells::Int>& ints,
                                      const Section<typename Cells::Long>& lngs, const Section<typename Cells::Text>& strs,
                                      const Section<Ref<Bytes>>& bins) requires(IS_MASKED)
    : ints(ints), lngs(lngs), strs(strs) {
    SetData(bins);
    SetData(pros);
}

template <class Cells>
PropertyRecord<Cells>::PropertyRecord(const Property& plain) requires(IS_MASKED)
    : PropertyRecord(Section<Ref<PropertyRecord>>(), plain.ints, plain.lngs, plain.strs, plain.bins) { // plain records follow
    SetData(plain.pros);
}

template <class Cells>
PropertyRecord<Cells>::PropertyRecord(const Section<Ref<Property>>& pros, const Section<std::int32_t>& ints,
                                      const Section<std::int64_t>& lngs, const Section<OptText>& strs,
                                      const Section<Ref<Bytes>>& bins) requires(IS_X)
    : PropertyRecord(Section<Ref<PropertyRecord>>(), ints, lngs, strs, bins) {
    SetData(pros);
}

template <class Cells>
void PropertyRecord<Cells>::SetData(const Section<std::int32_t>& values) {
    ints = MakeSection<typename Cells::Int>(values);
}
template <class Cells>
void PropertyRecord<Cells>::SetData(const Section<std::int64_t>& values) {
    lngs = MakeSection<typename Cells::Long>(values);
}
template <class Cells>
void PropertyRecord<Cells>::SetData(const Section<OptText>& values) {
    strs = MakeSection<typename Cells::Text>(values);
}
template <class Cells>
void PropertyRecord<Cells>::SetData(const Section<Ref<Bytes>>& values) {
    Section<Ref<Bytes>> blocks = values;
    if (blocks) {
        for (Ref<Bytes>& block : *blocks) block = block ? New<Bytes>(*block) : nullptr;
    }
    bins = std::move(blocks);
}
template <class Cells>
void PropertyRecord<Cells>::SetData(const Section<Ref<PropertyRecord>>& values) {
    Section<Ref<PropertyRecord>> records = values;
    if (records) {
        for (Ref<PropertyRecord>& record : *records) record = record ? New<PropertyRecord>(*record) : New<PropertyRecord>();
    }
    pros = std::move(records);
}

template <class Cells>
void PropertyRecord<Cells>::SetData(const Section<Ref<Property>>& records) requires(IS_MASKED) {
    pros.reset();
    if (!records) return;
    pros = Array<Ref<PropertyRecord>>(records->Length());
    for (int i = 0; i < pros->Length(); ++i) {
        if (const Ref<Property>& record = (*records)[i]) (*pros)[i] = New<PropertyRecord>(*record);
    }
}

template <class Cells>
void PropertyRecord<Cells>::Load(const Bytes& data) {
    ByteArrayInputStream stream(data);
    Load(stream);
}
template <class Cells>
void PropertyRecord<Cells>::Load_iOS_OLD(const Bytes& data) {
    ByteArrayInputStream stream(data);
    Load_iOS_OLD(stream);
}

template <class Cells>
void PropertyRecord<Cells>::Load(InputStream& stream, int depth, bool isTolerant) {
    if (depth > DEEPEST) throw ArgumentException("records lie too deep in each other");
    const int sections = StreamUtil::ReadInt(stream);
    for (int i = 0; i < sections; ++i) {
        if (isTolerant && !stream.HasMore()) return;
        const int type = StreamUtil::ReadInt(stream);
        const int count = StreamUtil::ReadInt(stream);
        Read(stream, type, count, depth);
    }
}

template <class Cells>
void PropertyRecord<Cells>::Read(InputStream& stream, int type, int size, int depth) {
    switch (type) {
    case TYPE_PRO: return ReadSection(pros, size, [&](Ref<PropertyRecord>& cell) { ReadRecord(stream, cell, depth); });
    case TYPE_INT: return ReadSection(ints, size, [&](auto& cell) { Store(cell, StreamUtil::ReadInt(stream)); });
    case TYPE_LNG: return ReadSection(lngs, size, [&](auto& cell) { Store(cell, StreamUtil::ReadLong(stream)); });
    case TYPE_STR: // never translated: programs compare them
        return ReadSection(strs, size, [&](auto& cell) {
            const OptBytes text = StreamUtil::Read(stream, true);
            Store(cell, text ? OptText(util::StringUtil::GetString(*text)) : std::nullopt);
        });
    case TYPE_BIN:
        return ReadSection(bins, size, [&](Ref<Bytes>& cell) {
            OptBytes block = StreamUtil::Read(stream, true);
            cell = block ? New<Bytes>(std::move(*block)) : nullptr;
        });
    default: return; // an unknown type, which must have no data: nothing tells where it would end
    }
}

// Merges the stored record into a copy of the one that is there.
template <class Cells>
void PropertyRecord<Cells>::ReadRecord(InputStream& stream, Ref<PropertyRecord>& cell, int depth) {
    const OptBytes data = StreamUtil::Read(stream, true);
    if (!data) throw FormatException("a record within a record is missing");
    auto record = cell ? New<PropertyRecord>(*cell) : New<PropertyRecord>();
    ByteArrayInputStream inner(*data);
    record->Load(inner, depth + 1, false);
    cell = std::move(record);
}

template <class Cells>
Bytes PropertyRecord<Cells>::ToByteArray() const {
    ByteArrayOutputStream stream;
    ToByteArray(stream);
    return stream.ToByteArray();
}

template <class Cells>
void PropertyRecord<Cells>::ToByteArray(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, GetTypeNum());
    for (int type = 0; type < TYPE_END; ++type) {
        StreamUtil::WriteInt(stream, type);
        StreamUtil::WriteInt(stream, Size(type));
        Write(stream, type);
    }
}

template <class Cells>
int PropertyRecord<Cells>::Size(int type) const {
    const auto length = [](const auto& section) { return section ? section->Length() : 0; };
    switch (type) {
    case TYPE_PRO: return length(pros);
    case TYPE_INT: return length(ints);
    case TYPE_LNG: return length(lngs);
    case TYPE_STR: return length(strs);
    case TYPE_BIN: return length(bins);
    default: return 0;
    }
}

template <class Cells>
void PropertyRecord<Cells>::Write(OutputStream& stream, int type) const {
    if (Size(type) == 0) return;
    switch (type) {
    case TYPE_PRO:
        for (const auto& record : *pros) {
            ByteArrayOutputStream inner;
            record->ToByteArray(inner);
            StreamUtil::Write(stream, inner.Data(), true);
        }
        break;
    case TYPE_INT:
        for (const auto& cell : *ints) StreamUtil::WriteInt(stream, Plain(cell));
        break;
    case TYPE_LNG:
        for (const auto& cell : *lngs) StreamUtil::WriteLong(stream, Plain(cell));
        break;
    case TYPE_STR:
        for (const auto& cell : *strs) {
            const OptText text = Plain(cell);
            if (text)
                StreamUtil::Write(stream, AsBytes(*text), true);
            else
                StreamUtil::WriteInt(stream, MISSING);
        }
        break;
    case TYPE_BIN:
        for (const Ref<Bytes>& block : *bins) {
            if (block)
                StreamUtil::Write(stream, *block, true);
            else
                StreamUtil::WriteInt(stream, MISSING);
        }
        break;
    }
}

template <class Cells>
Property PropertyRecord<Cells>::Get() const {
    Property plain;
    plain.ints = PlainSection<std::int32_t>(ints);
    plain.lngs = PlainSection<std::int64_t>(lngs);
    plain.strs = PlainSection<OptText>(strs);
    plain.bins = bins;
    if (!pros) return plain;
    plain.pros = Array<Ref<Property>>(pros->Length());
    for (int i = 0; i < pros->Length(); ++i) {
        if (const auto& record = (*pros)[i]) (*plain.pros)[i] = New<Property>(record->Get());
    }
    return plain;
}

template <class Cells>
Property PropertyRecord<Cells>::ToProperty() const {
    if constexpr (std::is_same_v<Cells, PlainCells>)
        return Property(*this);
    else
        return Get();
}

template class PropertyRecord<PlainCells>;
template class PropertyRecord<SecureCells>;
template class PropertyRecord<XCells>;

} // namespace lumistra
