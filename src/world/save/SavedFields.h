#pragma once
// How records stand in a saved game: each class names its fields once, in their order, and the same list writes and reads them.
//
//     class ItemData : public SavedRecord<ItemData> {
//     public:
//         static void SavedFields(auto& io, auto& self) {
//             io.Short(self.state_), io.Bool(self.new_), io.Int(self.exp_);
//         }
//     };
//
// A struct of nothing but ints, or floats, or longs is the row of its fields. Never sort them: saved games keep their order.
// Numbers are big-endian and as wide as their call says; wider values wrap. Nothing stands between the fields.

#include "core/Array.h"
#include "world/tables/Places.h"

#include <array>
#include <bit>
#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>

namespace lumistra {

class InputStream;
class OutputStream;

// Braces refuse numbers that would have to be narrowed, and too many of them: a record that takes as many numbers of a type as
// fit its size has only such fields.
template <class Record, class Number, std::size_t... I>
constexpr bool CanBeMadeOf(std::index_sequence<I...>) {
    return requires(Number number) {
        Record{(void(I), number)...};
    };
}
template <class Record, class Number>
concept IsRowOf = CanBeMadeOf<Record, Number>(std::make_index_sequence<sizeof(Record) / sizeof(Number)>());

// The numbers of a record that is a row.
template <class Record>
constexpr auto NumbersOf(const Record& record) {
    using Number = std::conditional_t<IsRowOf<Record, int>, int, std::conditional_t<IsRowOf<Record, float>, float, std::int64_t>>;
    static_assert(IsRowOf<Record, Number>, "a row has only fields of one type");
    return std::bit_cast<std::array<Number, sizeof(Record) / sizeof(Number)>>(record);
}
template <class Record>
constexpr int FIELDS_OF = std::tuple_size_v<decltype(NumbersOf(Record()))>;

// The operations that writing and reading have in common. Number(field, bytes) is the direction.
template <class Direction>
class SavedFieldsIo {
public:
    void Byte(auto& field) { Io().Number(field, 1); }
    void Short(auto& field) { Io().Number(field, 2); }
    void Int(auto& field) { Io().Number(field, 4); }
    void Long(auto& field) { Io().Number(field, 8); }

    // All numbers of a row, equally wide, without a count.
    void Bytes(auto& row) { Row(row, 1); }
    void Shorts(auto& row) { Row(row, 2); }
    void Ints(auto& row) { Row(row, 4); }
    void Longs(auto& row) { Row(row, 8); }
    void Floats(auto& row) {
        EachNumber(row, [&](auto& field) { Io().Float(field); });
    }
    // A row whose numbers have a width each.
    template <std::size_t N>
    void Row(auto& row, const std::array<int, N>& bytes) {
        std::size_t count = 0;
        EachNumber(row, [&](auto& field) { Io().Number(field, bytes.at(count++)); });
    }
    void Places(auto& place, int bytes = 2) { Io().Number(place.x, bytes), Io().Number(place.y, bytes); } // of one (half-)tile
    // What may be missing, behind a byte that tells it: `there`, or `missing`, which has to be less.
    void Optional(auto& field, int there, int missing, auto each) {
        int mark = field ? there : missing;
        Byte(mark);
        if constexpr (Direction::READS) {
            field.reset();
            if (mark > missing) field.emplace();
        }
        if (field) each(*field);
    }

private:
    Direction& Io() { return static_cast<Direction&>(*this); }
    void Row(auto& row, int bytes) {
        EachNumber(row, [&](auto& field) { Io().Number(field, bytes); });
    }
    static void EachNumber(auto& row, auto each) {
        if constexpr (requires { row.begin(); }) {
            for (auto& field : row) each(field);
        } else {
            auto numbers = NumbersOf(row);
            for (auto& number : numbers) each(number);
            if constexpr (Direction::READS) row = std::bit_cast<std::remove_cvref_t<decltype(row)>>(numbers);
        }
    }
};

class SaveWriter : public SavedFieldsIo<SaveWriter> {
public:
    explicit SaveWriter(OutputStream& stream) : stream_(stream) {}
    static constexpr bool READS = false;

    void Number(const auto& field, int bytes) { Write(static_cast<std::int64_t>(field), bytes); }
    void Bool(const bool& field) { Write(field, 1); }
    void Float(const float& field);
    void Text(const std::string& field);
    void Object(const auto& field) { field.Serialize(stream_); }

    // A list behind its count of 16 bits; `each` names the fields of an element: [](auto& io, auto& element) {...}.
    void List(const auto& list, auto each, int countBytes = 2) {
        Write(static_cast<std::int64_t>(std::size(list)), countBytes);
        for (const auto& element : list) each(*this, element);
    }

private:
    void Write(std::int64_t value, int bytes);
    OutputStream& stream_;
};

// Fails with EOFException when the record ends before its fields.
class SaveReader : public SavedFieldsIo<SaveReader> {
public:
    explicit SaveReader(InputStream& stream) : stream_(stream) {}
    static constexpr bool READS = true;

    template <class T>
    void Number(T& field, int bytes) {
        field = static_cast<T>(Read(bytes));
    }
    void Bool(bool& field) { field = Read(1) == 1; }
    void Float(float& field);
    void Text(std::string& field);
    void Object(auto& field) { field.Deserialize(stream_); }

    template <class ListType>
    void List(ListType& list, auto each, int countBytes = 2) {
        list = ListType();
        const std::int64_t widest = (std::int64_t{1} << 8 * countBytes) - 1; // counts have no sign
        for (std::int64_t count = Read(countBytes) & widest; count > 0; --count) {
            typename ListType::value_type element{};
            each(*this, element);
            list.push_back(std::move(element));
        }
    }

private:
    std::int64_t Read(int bytes);
    InputStream& stream_;
};

// Gives a record its two directions from the one list of its fields.
template <class Record>
class SavedRecord {
public:
    void Serialize(OutputStream& stream) const {
        SaveWriter io(stream);
        Record::SavedFields(io, static_cast<const Record&>(*this));
    }
    void Deserialize(InputStream& stream) {
        SaveReader io(stream);
        Record::SavedFields(io, static_cast<Record&>(*this));
    }

protected:
    SavedRecord() = default;
};

} // namespace lumistra
