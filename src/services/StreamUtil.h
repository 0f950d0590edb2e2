#pragma once
// The one binary record format: everything that is saved, sent or packed goes through here field by field. Numbers are
// big-endian; texts and byte blocks stand behind their length, -1 for none; objects behind a presence byte; arrays behind
// their element count. The types that have a form are told by Codec, one specialisation for each.

#include "base/ISerializable.h"
#include "base/InputStream.h"
#include "base/OutputStream.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <bit>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace lumistra {

// The form of a type as a single value and as an element of an array: Write(stream, value) and Read(stream) -> value.
template <class T>
struct Codec;

class StreamUtil {
public:
    // --- Byte blocks

    // Exactly so many bytes; none for -1. Fails with EOFException when the data ends first.
    static OptBytes Read(InputStream& stream, int size);
    static OptBytes Read(InputStream& stream, bool hasSize); // a block behind its length, or everything that is left
    static Bytes ReadAll(InputStream& stream);
    static void ReadInto(InputStream& stream, std::span<std::uint8_t> to);
    static void Write(OutputStream& stream, const OptBytes& data, bool hasSize);
    static void Write(OutputStream& stream, std::span<const std::uint8_t> data, bool hasSize = false);
    static void Write(OutputStream& stream, const Bytes& data, bool hasSize = false) {
        Write(stream, std::span<const std::uint8_t>(data), hasSize);
    }

    // --- Numbers

    static std::int8_t ReadByte(InputStream& stream) { return Number<std::int8_t>(stream); }
    static std::uint8_t ReadUnsignedByte(InputStream& stream) { return Number<std::uint8_t>(stream); }
    static std::int16_t ReadShort(InputStream& stream) { return Number<std::int16_t>(stream); }
    static std::uint16_t ReadUnsignedShort(InputStream& stream) { return Number<std::uint16_t>(stream); }
    static std::int32_t ReadInt(InputStream& stream) { return Number<std::int32_t>(stream); }
    static std::uint32_t ReadUnsignedInt(InputStream& stream) { return Number<std::uint32_t>(stream); }
    static std::int64_t ReadLong(InputStream& stream) { return Number<std::int64_t>(stream); }
    static std::uint64_t ReadUnsignedLong(InputStream& stream) { return Number<std::uint64_t>(stream); }
    static bool ReadBoolean(InputStream& stream) { return Number<std::uint8_t>(stream) == 1; }
    static float ReadFloat(InputStream& stream) { return std::bit_cast<float>(Number<std::uint32_t>(stream)); }
    static double ReadDouble(InputStream& stream) { return std::bit_cast<double>(Number<std::uint64_t>(stream)); }
    static std::int16_t ReadShortLE(InputStream& stream) {
        return std::bit_cast<std::int16_t>(__builtin_bswap16(ReadUnsignedShort(stream)));
    }
    static std::int32_t ReadIntLE(InputStream& stream) {
        return std::bit_cast<std::int32_t>(__builtin_bswap32(ReadUnsignedInt(stream)));
    }
    static std::int64_t ReadLongLE(InputStream& stream) {
        return std::bit_cast<std::int64_t>(__builtin_bswap64(ReadUnsignedLong(stream)));
    }
    static float ReadFloat_iOS_OLD(InputStream& stream) { return static_cast<float>(ReadInt(stream)) / 10000.0f; }

    static void WriteByte(OutputStream& stream, int value) { Put(stream, static_cast<std::uint8_t>(value)); }
    static void WriteShort(OutputStream& stream, int value) { Put(stream, static_cast<std::uint16_t>(value)); }
    static void WriteInt(OutputStream& stream, std::int32_t value) { Put(stream, static_cast<std::uint32_t>(value)); }
    static void WriteLong(OutputStream& stream, std::int64_t value) { Put(stream, static_cast<std::uint64_t>(value)); }
    static void WriteBoolean(OutputStream& stream, bool value) { Put(stream, static_cast<std::uint8_t>(value)); }
    static void WriteFloat(OutputStream& stream, float value) { Put(stream, std::bit_cast<std::uint32_t>(value)); }
    static void WriteDouble(OutputStream& stream, double value) { Put(stream, std::bit_cast<std::uint64_t>(value)); }

    // --- Texts

    static OptText ReadString(InputStream& stream);
    static std::string ReadText(InputStream& stream) { return ReadString(stream).value_or(""); } // none reads as empty
    static void WriteString(OutputStream& stream, const OptText& text);
    static void WriteString(OutputStream& stream, std::string_view text);
    static void WriteString(OutputStream& stream, const std::string& text) { WriteString(stream, std::string_view(text)); }
    static void WriteString(OutputStream& stream, const char* text) { WriteString(stream, std::string_view(text)); }
    static void WriteEnum(OutputStream& stream, std::string_view name) { WriteString(stream, name); }

    // --- Objects: a presence byte, then the object's own fields

    template <Serializable T>
    static void WriteObject(OutputStream& stream, const T& object) {
        WriteBoolean(stream, true);
        object.Serialize(stream);
    }
    template <Serializable T>
    static void WriteObject(OutputStream& stream, const Ref<T>& object) {
        WriteBoolean(stream, object != nullptr);
        if (object) object->Serialize(stream);
    }
    // Into an object that stands for its defaults: when the record has ended it stays as it is. False for no object.
    template <Serializable T>
    static bool ReadObject(InputStream& stream, T& object) {
        if (stream.Available() <= 0) return true;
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
    // Without a presence byte.
    template <Serializable T>
    static T ReadValue(InputStream& stream) {
        T value{};
        value.Deserialize(stream);
        return value;
    }

    // Objects that are known by a number: see the hooks that the application installs.
    static void WriteId(OutputStream& stream, const Ref<Object>& object);
    static Ref<Object> ReadId(InputStream& stream);
    static void SetIdHooks(std::function<int(const Ref<Object>&)> toId, std::function<Ref<Object>(int)> fromId);

    // --- Arrays of every type with a Codec. The count takes 1, 2, 4 or 8 bytes; -1 stands for no array.

    template <class T>
    static void WriteArray(OutputStream& stream, const Array<T>& array, int countBytes = 4) {
        WriteCount(stream, array.Length(), countBytes);
        for (const T& element : array) WriteElement(stream, element, countBytes);
    }
    template <class Index, int N, class T>
    static void WriteArray(OutputStream& stream, const Ints<Index, N, T>& array, int countBytes = 4) {
        WriteCount(stream, N, countBytes);
        for (const T& element : array) Codec<T>::Write(stream, element);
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
        if (stream.Available() <= 0) return std::nullopt;
        const int count = ReadCount(stream, countBytes);
        if (count < 0) return std::nullopt;
        Array<T> array(count);
        for (T& element : array) element = ReadElement<T>(stream, countBytes);
        return array;
    }
    // Into an array that stands for its defaults: it keeps its length, and positions for which nothing is stored keep
    // their values. False when the record says that there is no array.
    template <class A>
    static bool ReadArray(InputStream& stream, A& array, int countBytes = 4) {
        using T = std::remove_cvref_t<decltype(*array.begin())>;
        if (stream.Available() <= 0) return true;
        const int count = ReadCount(stream, countBytes);
        if (count < 0) return false;
        auto place = array.begin();
        for (int i = 0; i < count; ++i) {
            T element = ReadElement<T>(stream, countBytes);
            if (place != array.end()) *place++ = std::move(element);
        }
        return true;
    }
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
    static VersionObject WriteVersion(OutputStream& stream, int code);
    // Looks for the mark; data from before there were versions reads as version 0. Hold the result while the section is read.
    [[nodiscard]] static VersionObject ReadVersion(InputStream& stream);

    // --- Steps that run when a whole record has been read, for each thread

    using FinalDeserialize = std::function<void()>;
    static void AddFinalDeserialize(FinalDeserialize step);
    static void ClearFinalDeserialize();
    static void ExecuteFinalDeserialize();
    static void PushFinalDeserialize();
    static void PopFinalDeserialize();

private:
    template <class T>
    static T Number(InputStream& stream) {
        std::make_unsigned_t<T> value;
        if (const std::uint8_t* bytes = stream.Take(sizeof(T)))
            __builtin_memcpy(&value, bytes, sizeof(T));
        else
            ReadInto(stream, std::span(reinterpret_cast<std::uint8_t*>(&value), sizeof(T)));
        return static_cast<T>(Swap(value));
    }
    template <class T>
    static void Put(OutputStream& stream, T value) {
        value = Swap(value);
        if (std::uint8_t* room = stream.Reserve(sizeof(T)))
            __builtin_memcpy(room, &value, sizeof(T));
        else
            stream.Write(std::span(reinterpret_cast<const std::uint8_t*>(&value), sizeof(T)));
    }
    template <class T>
    static T Swap(T value) {
        if constexpr (std::endian::native == std::endian::big || sizeof(T) == 1)
            return value;
        else if constexpr (sizeof(T) == 2)
            return __builtin_bswap16(value);
        else if constexpr (sizeof(T) == 4)
            return __builtin_bswap32(value);
        else
            return __builtin_bswap64(value);
    }

    static void WriteCount(OutputStream& stream, int count, int countBytes);
    static int ReadCount(InputStream& stream, int countBytes); // never more than the data can hold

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
template <std::integral T>
struct Codec<T> {
    static void Write(OutputStream& stream, T value) {
        if constexpr (sizeof(T) == 1)
            StreamUtil::WriteByte(stream, value);
        else if constexpr (sizeof(T) == 2)
            StreamUtil::WriteShort(stream, value);
        else if constexpr (sizeof(T) == 4)
            StreamUtil::WriteInt(stream, static_cast<std::int32_t>(value));
        else
            StreamUtil::WriteLong(stream, static_cast<std::int64_t>(value));
    }
    static T Read(InputStream& stream) {
        if constexpr (sizeof(T) == 1)
            return static_cast<T>(StreamUtil::ReadByte(stream));
        else if constexpr (sizeof(T) == 2)
            return static_cast<T>(StreamUtil::ReadShort(stream));
        else if constexpr (sizeof(T) == 4)
            return static_cast<T>(StreamUtil::ReadInt(stream));
        else
            return static_cast<T>(StreamUtil::ReadLong(stream));
    }
};
template <>
struct Codec<float> {
    static void Write(OutputStream& stream, float value) { StreamUtil::WriteFloat(stream, value); }
    static float Read(InputStream& stream) { return StreamUtil::ReadFloat(stream); }
};
template <>
struct Codec<double> {
    static void Write(OutputStream& stream, double value) { StreamUtil::WriteDouble(stream, value); }
    static double Read(InputStream& stream) { return StreamUtil::ReadDouble(stream); }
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
