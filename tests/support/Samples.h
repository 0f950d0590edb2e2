/*
 * Packs pairs of name and text into the bytes of an archive, adding them in the order given.
 */
#pragma once
// Small valid files for tests.

#include "core/Array.h"
#include "services/JarWriter.h"

#include <string>
#include <utility>
#include <vector>

namespace lumistra::samples {

inline Bytes Archive(const std::vector<std::pair<std::string, std::string>>& entries) {
    JarWriter archive;
    for (const auto& [name, text] : entries) archive.Add(name, text);
    return archive.Write();
}

} // namespace lumistra::samples
