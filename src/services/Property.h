#pragma once
// The typed container of the larger saved states: sub-records, ints, longs, texts and byte blocks. Loading merges into what
// the record holds: an array that is there keeps its length and the values for which nothing is stored, so that data of
// older and newer versions loads. SecureProperty and XProperty are the same with masked numbers and texts, and all three
// write the same bytes.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "services/PropertyNames.h"
#include "services/SecureNumber.h"
#include "services/SecureString.h"
#include "services/XNumber.h"
#include "services/XString.h"

#include <cstdint>
#include <optional>

namespace lumistra {

class InputStream;
class OutputStream;

// How the cells of a record hold their values.
struct PlainCells {
    using Int = std::int32_t;
    using Long = std::int64_t;
    using Text = OptText;
};
struct SecureCells {
    using Int = Ref<SecureInt>;
    using Long = Ref<SecureLong>;
    using Text = std::optional<SecureString>;
};
struct XCells {
    using Int = XInt;
    using Long = XLong;
    using Text = std::optional<XString>;
};

// What whoever stores a record needs of it, masked or not.
class PropertyBase {
public:
    // The section types, in the order in which they are stored.
    static constexpr int TYPE_PRO = 0, TYPE_INT = 1, TYPE_LNG = 2, TYPE_STR = 3, TYPE_BIN = 4, TYPE_END = 5;
    static constexpr int GetTypeNum() { return TYPE_END; }
    static OptText GetTypeTag(int type); // "pro", "int", "lng", "str", "bin"

    template <class T>
    using Section = std::optional<Array<T>>; // none takes the stored length when it is loaded

    Section<Ref<Bytes>> bins;

    virtual ~PropertyBase() = default;
    virtual Bytes ToByteArray() const = 0;
    virtual Property ToProperty() const = 0; // with plain cells; a masked record shares its blocks with it
    void DisposeBin();                       // replaces every block by an empty one
};

template <class Cells>
class PropertyRecord final : public PropertyBase {
    static constexpr bool IS_MASKED = !std::is_same_v<Cells, PlainCells>;
    static constexpr bool IS_X = std::is_same_v<Cells, XCells>;

public:
    Section<Ref<PropertyRecord>> pros;
    Section<typename Cells::Int> ints;
    Section<typename Cells::Long> lngs;
    Section<typename Cells::Text> strs;

    PropertyRecord() = default;
    // Of plain values, which a masked record puts under masks.
    PropertyRecord(const Section<Ref<PropertyRecord>>& pros, const Section<std::int32_t>& ints, const Section<std::int64_t>& lngs,
                   const Section<OptText>& strs, const Section<Ref<Bytes>>& bins);
    // A deep copy. Only the number holders of a SecureProperty stay shared with the source.
    PropertyRecord(const PropertyRecord& other);
    PropertyRecord& operator=(const PropertyRecord& other);
    PropertyRecord(PropertyRecord&&) = default;
    PropertyRecord& operator=(PropertyRecord&&) = default;
    // Of masked cells. A SecureProperty shares the number holders and copies the texts.
    PropertyRecord(const Section<Ref<PropertyRecord>>& pros, const Section<typename Cells::Int>& ints,
                   const Section<typename Cells::Long>& lngs, const Section<typename Cells::Text>& strs,
                   const Section<Ref<Bytes>>& bins) requires(IS_MASKED);

    // A masked copy of a plain record. An XProperty and a plain record stand for each other wherever one is asked for.
    explicit(!IS_X) PropertyRecord(const Property& plain) requires(IS_MASKED);
    PropertyRecord(const Section<Ref<Property>>& pros, const Section<std::int32_t>& ints, const Section<std::int64_t>& lngs,
                   const Section<OptText>& strs, const Section<Ref<Bytes>>& bins) requires(IS_X);
    operator Property() const requires(IS_X) { return Get(); }

    // Copies, also of every block and record; in place of a record that is missing an empty one.
    void SetData(const Section<std::int32_t>& values);
    void SetData(const Section<std::int64_t>& values);
    void SetData(const Section<OptText>& values);
    void SetData(const Section<Ref<Bytes>>& values);
    void SetData(const Section<Ref<PropertyRecord>>& values);
    void SetData(const Section<typename Cells::Int>& cells) requires(IS_MASKED) { ints = cells; }
    void SetData(const Section<typename Cells::Long>& cells) requires(IS_MASKED) { lngs = cells; }
    void SetData(const Section<typename Cells::Text>& cells) requires(IS_MASKED) { strs = cells; }
    void SetData(const Section<Ref<Property>>& records) requires(IS_MASKED); // a missing one stays so, and cannot be written

    void Load(const Bytes& data);
    void Load(InputStream& stream) { Load(stream, 0, false); }
    // For data that announces more sections than it holds.
    void Load_iOS_OLD(const Bytes& data);
    void Load_iOS_OLD(InputStream& stream) { Load(stream, 0, true); }

    Bytes ToByteArray() const override;
    void ToByteArray(OutputStream& stream) const;
    int Size(int type) const;
    // The elements of one section, without its type and count.
    void Read(InputStream& stream, int type, int size) { Read(stream, type, size, 0); }
    // No different: within a section nothing is tolerated.
    void Read_iOS_OLD(InputStream& stream, int type, int size) { Read(stream, type, size); }
    void Write(OutputStream& stream, int type) const;

    // The same values in a plain record; byte blocks are shared with this one.
    Property Get() const;
    Property ToProperty() const override;

private:
    void Load(InputStream& stream, int depth, bool isTolerant);
    void Read(InputStream& stream, int type, int size, int depth);
    void ReadRecord(InputStream& stream, Ref<PropertyRecord>& cell, int depth);
};

extern template class PropertyRecord<PlainCells>;
extern template class PropertyRecord<SecureCells>;
extern template class PropertyRecord<XCells>;

} // namespace lumistra
