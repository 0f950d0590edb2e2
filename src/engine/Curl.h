#pragma once
// The functions of curl that web requests use. Curl brings some thirty other libraries along, and every start of the program
// would wait for them; so it is loaded with the first request.

#include "core/Lasting.h"

#include <curl/curl.h>

namespace lumistra::engine {

class Curl {
    static void* Find(const char* function); // or an IOException

public:
    static const Curl& Get() { return Only<Curl>(); }

#define LUMISTRA_CURL_FUNCTION(name)                                                                                             \
    const decltype(&::curl_##name) name = reinterpret_cast<decltype(&::curl_##name)>(Find("curl_" #name))

    LUMISTRA_CURL_FUNCTION(free);
    LUMISTRA_CURL_FUNCTION(global_init);
    LUMISTRA_CURL_FUNCTION(easy_cleanup);
    LUMISTRA_CURL_FUNCTION(easy_escape);
    LUMISTRA_CURL_FUNCTION(easy_getinfo);
    LUMISTRA_CURL_FUNCTION(easy_init);
    LUMISTRA_CURL_FUNCTION(easy_setopt);
    LUMISTRA_CURL_FUNCTION(easy_strerror);
    LUMISTRA_CURL_FUNCTION(multi_add_handle);
    LUMISTRA_CURL_FUNCTION(multi_info_read);
    LUMISTRA_CURL_FUNCTION(multi_init);
    LUMISTRA_CURL_FUNCTION(multi_perform);
    LUMISTRA_CURL_FUNCTION(multi_poll);
    LUMISTRA_CURL_FUNCTION(multi_remove_handle);
    LUMISTRA_CURL_FUNCTION(multi_wakeup);
    LUMISTRA_CURL_FUNCTION(slist_append);
    LUMISTRA_CURL_FUNCTION(slist_free_all);

#undef LUMISTRA_CURL_FUNCTION
};

} // namespace lumistra::engine
