#pragma once
// The one binary record format: everything that is saved, sent or packed goes through here field by field. Numbers are
// big-endian; texts and byte blocks stand behind their length, -1 for none; objects behind a presence byte; arrays behind
// their element count. The types that have a form are told by Codec, one specialisation for each.

#include "base/BigEndian.h"
#include "base/ISerializable.h"
#include "base/InputStream.h"
#include "base/OutputStream.h"
#include "base/ValueTypes.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "services/Config.h"

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace lumistra {

class MaskedText;

// The form of a type as a single value and as an element of an array: Write(stream, value) and Read(stream) -> value.
template <class T>
struct Codec;

template <class A>
concept ArrayLike = requires(A& array) {
    array.begin();
    array.Length();
};

class StreamUtil {
public:
    // --- Byte blocks

    // Exactly so many bytes; none for -1. Fails with EOFException when the data ends first.
    static OptBytes Read(InputStream& stream, int size);
    static void Read(InputStream& stream, std::span<std::uint8_t> to);
    static Bytes Read(InputStream& stream); // everything that is left
    // A block behind its length, or everything that is left. Takes nothing that only converts to bool, as arrays do.
    static OptBytes Read(InputStream& stream, std::same_as<bool> auto hasSize) {
        return hasSize ? Read(stream, ReadInt(stream)) : Read(stream);
    }
    static void Write(OutputStream& stream, const OptBytes& data, bool hasSize);
    static void Write(OutputStream& stream, std::span<const std::uint8_t> data, bool hasSize = false);
    static void Write(OutputStream& stream, const Bytes& data, bool hasSize = false) {
        Write(stream, std::span<const std::uint8_t>(data), hasSize);
    }

    // --- Numbers

    static std::int8_t ReadByte(InputStream& stream) { return ReadNumber<std::int8_t>(stream); }
    static std::uint8_t ReadUnsignedByte(InputStream& stream) { return ReadNumber<std::uint8_t>(stream); }
    static std::int16_t ReadShort(InputStream& stream) { return ReadNumber<std::int16_t>(stream); }
    static std::uint16_t ReadUnsignedShort(InputStream& stream) { return ReadNumber<std::uint16_t>(stream); }
    static std::int32_t ReadInt(InputStream& stream) { return ReadNumber<std::int32_t>(stream); }
    static std::uint32_t ReadUnsignedInt(InputStream& stream) { return ReadNumber<std::uint32_t>(stream); }
    static std::int64_t ReadLong(InputStream& stream) { return ReadNumber<std::int64_t>(stream); }
    static std::uint64_t ReadUnsignedLong(InputStream& stream) { return ReadNumber<std::uint64_t>(stream); }
    static bool ReadBoolean(InputStream& stream) { return ReadUnsignedByte(stream) == 1; }
    static float ReadFloat(InputStream& stream) { return ReadNumber<float>(stream); }
    static double ReadDouble(InputStream& stream) { return ReadNumber<double>(stream); }
    static std::int16_t ReadShortLE(InputStream& stream) { return big_endian::Reversed(ReadShort(stream)); }
    static std::int32_t ReadIntLE(InputStream& stream) { return big_endian::Reversed(ReadInt(stream)); }
    static std::int64_t ReadLongLE(InputStream& stream) { return big_endian::Reversed(ReadLong(stream)); }
    static float ReadFloat_iOS_OLD(InputStream& stream) { return static_cast<float>(ReadInt(stream)) / 10000.0f; } // old saves

    static void WriteByte(OutputStream& stream, int value) { WriteNumber(stream, static_cast<std::uint8_t>(value)); }
    static void WriteShort(OutputStream& stream, int value) { WriteNumber(stream, static_cast<std::uint16_t>(value)); }
    static void WriteInt(OutputStream& stream, std::int32_t value) { WriteNumber(stream, value); }
    static void WriteLong(OutputStream& stream, std::int64_t value) { WriteNumber(stream, value); }
    static void WriteBoolean(OutputStream& stream, bool value) { WriteByte(stream, value); }
    static void WriteFloat(OutputStream& stream, float value) { WriteNumber(stream, value); }
    static void WriteDouble(OutputStream& stream, double value) { WriteNumber(stream, value); }

    // A number in as many bytes as its type has.
    template <class T>
    static T ReadNumber(InputStream& stream) {
        if (const std::uint8_t* bytes = stream.Take(sizeof(T))) [[likely]]
            return big_endian::Load<T>(bytes);
        std::uint8_t bytes[sizeof(T)];
        Read(stream, bytes);
        return big_endian::Load<T>(bytes);
    }
    template <class T>
    static void WriteNumber(OutputStream& stream, T value) {
        if (std::uint8_t* room = stream.Reserve(sizeof(T))) [[likely]]
            return big_endian::Store(value, room);
        std::uint8_t bytes[sizeof(T)];
        big_endian::Store(value, bytes);
        stream.Write(bytes);
    }

    // --- Texts

    static OptText ReadString(InputStream& stream) {
        const int size = ReadInt(stream);
        return size == -1 ? std::nullopt : OptText(ReadCharacters(stream, size));
    }
    static std::string ReadText(InputStream& stream) { // none reads as empty
        const int size = ReadInt(stream);
        return size == -1 ? std::string() : ReadCharacters(stream, size);
    }
    static void WriteString(OutputStream& stream, const OptText& text);
    static void WriteString(OutputStream& stream, std::string_view text) {
        if (Config::SAVEDATA_LOCALIZE) WriteTranslate(text);
        WriteBlock(stream, AsBytes(text));
    }
    static void WriteString(OutputStream& stream, const std::string& text) { WriteString(stream, std::string_view(text)); }
    static void WriteString(OutputStream& stream, const char* text) { WriteString(stream, std::string_view(text)); }
    static void WriteString(OutputStream& stream, const MaskedText& text);
    template <class T>
    requires std::is_base_of_v<MaskedText, T>
    static void WriteString(OutputStream& stream, const std::optional<T>& text) {
        if (text)
            WriteString(stream, *text);
        else
            WriteInt(stream, -1);
    }
    static void WriteEnum(OutputStream& stream, std::string_view name) { WriteString(stream, name); }

    // With Config::SAVEDATA_LOCALIZE every text passes here: it is read in the player's language, and the editor collects what
    // is written.
    inline static bool TranslateEnable = true;
    static std::string ReadTranslate(std::string text);
    static void WriteTranslate(std::string_view text);

    // --- Several values, one after the other, each in the form of its Codec
    template <class... Values>
    static void WriteFields(OutputStream& stream, const Values&... values) {
        (Codec<Values>::Write(stream, values), ...);
    }
    template <class... Values>
    static void ReadFields(InputStream& stream, Values&... values) {
        ((values = Codec<Values>::Read(stream)), ...);
    }
    // A list of objects behind its length, without presence bytes.
    static void WriteList(OutputStream& stream, const auto& objects) {
        WriteInt(stream, static_cast<std::int32_t>(objects.size()));
        for (const auto& object : objects) object.Serialize(stream);
    }
    template <class List>
    static void ReadList(InputStream& stream, List& objects) {
        objects.clear();
        for (int left = ReadInt(stream); left > 0; --left) {
            typename List::value_type object;
            object.Deserialize(stream);
            objects.push_back(std::move(object));
        }
    }

    // --- Objects: a presence byte, then the object's own fields

    static void WriteObject(OutputStream& stream, const Serializable auto& object) {
        WriteBoolean(stream, true);
        object.Serialize(stream);
    }
    template <Serializable T>
    static void WriteObject(OutputStream& stream, const Ref<T>& object) {
        WriteBoolean(stream, object != nullptr);
        if (object) object->Serialize(stream);
    }
    // Into an object that stands for its defaults: when the record has ended it stays as it is. False for no object.
    static bool ReadObject(InputStream& stream, Serializable auto& object) {
        if (!stream.HasMore()) return true;
        if (!ReadBoolean(stream)) return false;
        object.Deserialize(stream);
        return true;
    }
    template <Serializable T>
    static Ref<T> ReadObject(InputStream& stream) {
        if (!ReadBoolean(stream)) return nullptr;
        Ref<T> object = New<T>();
        object->Deserialize(stream);
        return object;
    }

    // Objects that the application knows by a number. Without its hooks they are written as -1 and read as none.
    static void WriteId(OutputStream& stream, const Ref<Object>& object);
    static Ref<Object> ReadId(InputStream& stream);
    template <class T>
    static Ref<T> ReadId(InputStream& stream) {
        return Cast<T>(ReadId(stream));
    }
    static void SetIdHooks(std::function<int(const Ref<Object>&)> toId, std::function<Ref<Object>(int)> fromId);

    // --- Values: their numbers without a presence byte, also of those that are marked as empty. What is read never is.

    static Vector3D ReadVector3D(InputStream& stream);
    static Vector3D ReadVector3D_iOS_OLD(InputStream& stream);
    static Point ReadPoint(InputStream& stream);
    static PointF ReadPointF(InputStream& stream);
    static Location ReadLocation(InputStream& stream);
    static Circle ReadCircle(InputStream& stream);
    static CircleF ReadCircleF(InputStream& stream);
    static Cylinder ReadCylinder(InputStream& stream);
    static CylinderF ReadCylinderF(InputStream& stream);
    static Rect ReadRect(InputStream& stream);
    static RectF ReadRectF(InputStream& stream);
    static Size ReadSize(InputStream& stream);
    static SizeF ReadSizeF(InputStream& stream);
    static FixedFloat ReadFixedFloat(InputStream& stream);

    static void WriteVector3D(OutputStream& stream, const Vector3D& value);
    static void WritePoint(OutputStream& stream, const Point& value);
    static void WritePointF(OutputStream& stream, const PointF& value);
    static void WriteLocation(OutputStream& stream, const Location& value);
    static void WriteCircle(OutputStream& stream, const Circle& value);
    static void WriteCircleF(OutputStream& stream, const CircleF& value);
    static void WriteCylinder(OutputStream& stream, const Cylinder& value);
    static void WriteCylinderF(OutputStream& stream, const CylinderF& value);
    static void WriteRect(OutputStream& stream, const Rect& value);
    static void WriteRectF(OutputStream& stream, const RectF& value);
    static void WriteSize(OutputStream& stream, const Size& value);
    static void WriteSizeF(OutputStream& stream, const SizeF& value);
    static void WriteFixedFloat(OutputStream& stream, const FixedFloat& value);

    // --- Arrays of every type with a Codec. The count takes 1, 2, 4 or 8 bytes; -1 stands for no array.

    static void WriteArray(OutputStream& stream, const ArrayLike auto& array, int countBytes = 4) {
        WriteCount(stream, array.Length(), countBytes);
        WriteElements(stream, std::span(array.begin(), array.end()), countBytes);
    }
    template <class T>
    static void WriteArray(OutputStream& stream, const std::optional<Array<T>>& array, int countBytes = 4) {
        if (array)
            WriteArray(stream, *array, countBytes);
        else
            WriteCount(stream, -1, countBytes);
    }

    // A new array, or none. When the record has ended, none.
    template <class T>
    static std::optional<Array<T>> ReadArray(InputStream& stream, int countBytes = 4) {
        if (!stream.HasMore()) return std::nullopt;
        const int count = ReadCount(stream, countBytes);
        if (count < 0) return std::nullopt;
        return ReadElements<T>(stream, count, countBytes);
    }
    // Into an array that stands for its defaults: it keeps its length, and positions for which nothing is stored keep
    // their values. False when the record says that there is no array. A failure changes nothing.
    static bool ReadArray(InputStream& stream, ArrayLike auto& array, int countBytes = 4) {
        using T = std::remove_cvref_t<decltype(*array.begin())>;
        if (!stream.HasMore()) return true;
        const int count = ReadCount(stream, countBytes);
        if (count < 0) return false;
        const int kept = std::min(count, array.Length());
        if constexpr (IS_NUMBER<T>) {
            if (const std::uint8_t* bytes = stream.Take(static_cast<long long>(count) * LEAST_SIZE<T>)) {
                big_endian::LoadAll(bytes, std::span<T>(array.begin(), static_cast<std::size_t>(kept)));
                return true;
            }
        }
        Array<T> stored = ReadElements<T>(stream, count, countBytes);
        std::move(stored.begin(), stored.begin() + kept, array.begin());
        return true;
    }
    // Before memory is taken: fails when the data that is left cannot hold so many elements of at least so many bytes.
    static void CheckCount(InputStream& stream, int count, int leastSize);
    // One byte 1 for no table, or 0, the row count and the rows.
    static void WriteDoubleIntArray(OutputStream& stream, const std::optional<Array<Array<std::int32_t>>>& table);

    // --- Data-format versions

    // Ends the versioned section of the stream it came from.
    class VersionObject {
    public:
        explicit VersionObject(Ptr<InputStream> stream = nullptr) : stream_(stream) {}
        VersionObject(VersionObject&& other) noexcept : stream_(std::exchange(other.stream_, nullptr)) {}
        VersionObject& operator=(VersionObject&&) = delete;
        ~VersionObject() { Dispose(); }
        void Dispose() {
            if (stream_) stream_->PopVersion();
            stream_ = nullptr;
        }

    private:
        Ptr<InputStream> stream_;
    };
    static VersionObject WriteVersion(OutputStream& stream, int code); // what it returns does nothing
    // Looks for the mark; data from before there were versions reads as version 0. Hold the result while the section is read.
    [[nodiscard]] static VersionObject ReadVersion(InputStream& stream);

    // --- Steps that run when a whole record has been read, for each thread

    using FinalDeserialize = std::function<void()>;
    static void AddFinalDeserialize(FinalDeserialize step);
    static void ClearFinalDeserialize();
    static void ExecuteFinalDeserialize(); // runs and forgets them
    static void PushFinalDeserialize();    // sets them aside while a record within this one is read
    static void PopFinalDeserialize();     // runs those of the inner record and brings the outer ones back

private:
    static std::string ReadCharacters(InputStream& stream, int size) {
        return Config::SAVEDATA_LOCALIZE ? ReadTranslate(ReadStored(stream, size)) : ReadStored(stream, size);
    }
    static std::string ReadStored(InputStream& stream, int size);
    static void WriteBlock(OutputStream& stream, std::span<const std::uint8_t> block) { // behind its length
        const auto size = static_cast<std::int32_t>(block.size());
        if (std::uint8_t* room = stream.Reserve(4 + static_cast<long long>(block.size()))) [[likely]] {
            big_endian::Store(size, room);
            std::copy(block.begin(), block.end(), room + 4);
        } else {
            WriteInt(stream, size);
            stream.Write(block);
        }
    }

    template <class T>
    static constexpr bool IS_NUMBER = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;
    template <class T>
    static constexpr int LEAST_SIZE = IS_NUMBER<T> ? sizeof(T) : 1; // of a stored element

    // In the header, so that the compiler drops the branches where the width is known.
    static void WriteCount(OutputStream& stream, int count, int countBytes) {
        switch (countBytes) {
        case 1: return WriteByte(stream, Below(0x7F, count));
        case 2: return WriteShort(stream, Below(0x7FFF, count));
        case 8: return WriteLong(stream, count);
        default: return WriteInt(stream, Below(0x7FFFFFFF, count));
        }
    }
    static int Below(int limit, int count) {
        if (count >= limit) RefuseToWrite(count, limit);
        return count;
    }
    static int ReadCount(InputStream& stream, int countBytes) { // -1 for no array
        const std::int64_t count = ReadWhole(stream, countBytes);
        if (count < -1 || count > 0x7FFFFFFF) RefuseToRead(count);
        return static_cast<int>(count);
    }
    static std::int64_t ReadWhole(InputStream& stream, int bytes) {
        switch (bytes) {
        case 1: return ReadByte(stream);
        case 2: return ReadShort(stream);
        case 8: return ReadLong(stream);
        default: return ReadInt(stream);
        }
    }
    [[noreturn]] static void RefuseToWrite(int count, int limit);
    [[noreturn]] static void RefuseToRead(std::int64_t count);

    template <class T>
    static void WriteElements(OutputStream& stream, std::span<const T> elements, int countBytes) {
        if constexpr (IS_NUMBER<T>) {
            if (std::uint8_t* room = stream.Reserve(static_cast<long long>(elements.size_bytes())))
                return big_endian::StoreAll(elements, room);
        }
        for (const T& element : elements) WriteElement(stream, element, countBytes);
    }
    template <class T>
    static Array<T> ReadElements(InputStream& stream, int count, int countBytes) {
        CheckCount(stream, count, LEAST_SIZE<T>);
        Array<T> elements(count);
        if constexpr (IS_NUMBER<T>) {
            if (const std::uint8_t* bytes = stream.Take(static_cast<long long>(count) * LEAST_SIZE<T>)) {
                big_endian::LoadAll(bytes, std::span<T>(elements));
                return elements;
            }
        }
        for (T& element : elements) element = ReadElement<T>(stream, countBytes);
        return elements;
    }

    // Nested arrays have no presence byte and the count width of the outer one.
    template <class T>
    static void WriteElement(OutputStream& stream, const T& element, int countBytes) {
        if constexpr (requires { WriteArray(stream, element, countBytes); })
            WriteArray(stream, element, countBytes);
        else
            Codec<T>::Write(stream, element);
    }
    template <class T>
    static T ReadElement(InputStream& stream, int countBytes) {
        if constexpr (requires { typename NestedArray<T>::Element; }) {
            using Element = typename NestedArray<T>::Element;
            std::optional<Array<Element>> array = ReadArray<Element>(stream, countBytes);
            if constexpr (std::is_same_v<T, Array<Element>>)
                return array ? std::move(*array) : T();
            else
                return array;
        } else {
            return Codec<T>::Read(stream);
        }
    }
    template <class T>
    struct NestedArray {};
    template <class T>
    struct NestedArray<Array<T>> {
        using Element = T;
    };
    template <class T>
    struct NestedArray<std::optional<Array<T>>> {
        using Element = T;
    };
};

template <>
struct Codec<bool> {
    static void Write(OutputStream& stream, bool value) { StreamUtil::WriteBoolean(stream, value); }
    static bool Read(InputStream& stream) { return StreamUtil::ReadBoolean(stream); }
};
template <class T>
requires std::is_arithmetic_v<T>
struct Codec<T> {
    static void Write(OutputStream& stream, T value) { StreamUtil::WriteNumber(stream, value); }
    static T Read(InputStream& stream) { return StreamUtil::ReadNumber<T>(stream); }
};
template <>
struct Codec<std::string> {
    static void Write(OutputStream& stream, const std::string& text) { StreamUtil::WriteString(stream, std::string_view(text)); }
    static std::string Read(InputStream& stream) { return StreamUtil::ReadText(stream); }
};
template <>
struct Codec<OptText> {
    static void Write(OutputStream& stream, const OptText& text) { StreamUtil::WriteString(stream, text); }
    static OptText Read(InputStream& stream) { return StreamUtil::ReadString(stream); }
};
template <class T>
requires std::is_enum_v<T>
struct Codec<T> {
    static void Write(OutputStream& stream, T value) { StreamUtil::WriteInt(stream, static_cast<std::int32_t>(value)); }
    static T Read(InputStream& stream) { return static_cast<T>(StreamUtil::ReadInt(stream)); }
};
// An array as a single value stands behind a presence byte.
template <class T>
struct Codec<std::optional<Array<T>>> {
    static void Write(OutputStream& stream, const std::optional<Array<T>>& array) {
        StreamUtil::WriteBoolean(stream, array.has_value());
        if (array) StreamUtil::WriteArray(stream, *array);
    }
    static std::optional<Array<T>> Read(InputStream& stream) {
        return StreamUtil::ReadBoolean(stream) ? StreamUtil::ReadArray<T>(stream) : std::nullopt;
    }
};
template <>
struct Codec<FixedFloat> { // without the presence byte of other objects
    static void Write(OutputStream& stream, const FixedFloat& value);
    static FixedFloat Read(InputStream& stream);
};
// An object in its place: it always exists, so an absent one reads as its default.
template <Serializable T>
struct Codec<T> {
    static void Write(OutputStream& stream, const T& object) { StreamUtil::WriteObject(stream, object); }
    static T Read(InputStream& stream) {
        T object{};
        if (StreamUtil::ReadBoolean(stream)) object.Deserialize(stream);
        return object;
    }
};
template <Serializable T>
struct Codec<Ref<T>> {
    static void Write(OutputStream& stream, const Ref<T>& object) { StreamUtil::WriteObject(stream, object); }
    static Ref<T> Read(InputStream& stream) { return StreamUtil::ReadObject<T>(stream); }
};

} // namespace lumistra
