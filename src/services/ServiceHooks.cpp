/*
 * Passes preference calls straight on to the main byte store, which the default hooks of the
 * header use too, so both ways reach the same entries and nothing is kept here.
 */
#include "services/ServiceHooks.h"

#include "engine/ByteStore.h"

namespace lumistra {

using engine::ByteStore;

void ServiceHooks::Put(const std::string& key, std::span<const std::uint8_t> value) {
    ByteStore::Main().Put(key, value);
}
void ServiceHooks::PutTogether(const Entries& entries) {
    ByteStore::Main().Put(entries);
}
OptBytes ServiceHooks::Get(const std::string& key) {
    return ByteStore::Main().Get(key);
}
void ServiceHooks::Remove(const std::string& key) {
    ByteStore::Main().Remove(key);
}
std::vector<std::string> ServiceHooks::Keys() {
    return ByteStore::Main().Keys();
}

} // namespace lumistra
