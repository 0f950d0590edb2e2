#pragma once
// What a class must offer to be stored: it writes its fields in a fixed order and reads them back in the same order.

namespace lumistra {

class InputStream;
class OutputStream;

class ISerializable {
public:
    virtual ~ISerializable() = default;
    virtual void Serialize(OutputStream& stream) const = 0;
    virtual void Deserialize(InputStream& stream) = 0;
};

// Value types have the same two operations without being derived from anything.
template <class T>
concept Serializable = requires(const T& written, T& read, OutputStream& output, InputStream& input) {
    written.Serialize(output);
    read.Deserialize(input);
};

} // namespace lumistra
