#pragma once
// Names that nobody else will ever make: 128 bits from the system's random source, which cannot be guessed either.

#include <string>

namespace lumistra {

std::string MakeGuid(); // such as "0b5e9a3c-5d1f-4c61-8e4b-2f6d0c9a7e13"

} // namespace lumistra
