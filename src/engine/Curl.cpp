/*
 * Resolves one libcurl function by name at run time; the library is never closed, so found
 * addresses stay valid.
 */
#include "engine/Curl.h"

#include "core/Errors.h"

#include <dlfcn.h>

namespace lumistra::engine {

void* Curl::Find(const char* function) {
    void* const library = ::dlopen("libcurl.so.4", RTLD_NOW | RTLD_LOCAL);
    void* const place = library ? ::dlsym(library, function) : nullptr;
    if (!place) throw IOException(::dlerror());
    return place;
}

} // namespace lumistra::engine
