#pragma once
// The records of saved states by name, for headers that only refer to them: the classes themselves take long to compile.

namespace lumistra {

struct PlainCells;
struct SecureCells;
struct XCells;
template <class Cells>
class PropertyRecord;
using Property = PropertyRecord<PlainCells>;
using SecureProperty = PropertyRecord<SecureCells>;
using XProperty = PropertyRecord<XCells>;
class PropertyBase;

} // namespace lumistra
