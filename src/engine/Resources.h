#pragma once
// The files that come with the program, read-only, by their path below the resource folder ("Data/xls.dat"). A path that
// leads out of it names no file. From any thread.

#include "core/Array.h"

#include <string>
#include <string_view>

namespace lumistra::engine {

class Resources {
public:
    static OptBytes Read(std::string_view path); // a fresh copy, or none
    static bool Exists(std::string_view path);
    static const std::string& Folder();
    static void SetFolder(std::string folder); // before anything is read
};

} // namespace lumistra::engine
