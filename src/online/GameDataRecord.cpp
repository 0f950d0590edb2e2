/*
 * Holds the key of one row and a list of entries, each marked by toset_ as a value to write or one
 * to fetch. Callers fill it with Add or AddList; Copy then separates the two kinds, Pack writes
 * them in the server's form, and Acquire puts the answers into the entries that asked for them.
 * The getters go through FindValue, so an answer hides a value to be written under the same name.
 * Serialize and Deserialize use another form, which keeps the flags and leaves the values
 * unconverted.
 */
#include "online/GameDataRecord.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "online/ZelunBase.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <limits>

namespace lumistra {

using util::StringUtil;

GameDataRecord GameDataRecord::OfPlayer(int number, std::string_view list, bool insert) {
    return {ZelunBase::GetInstance()->GetFriendIdInt(), number, list, insert};
}

// --- Entries

namespace {

// A name may stand there twice: once to be written, and once to be fetched.
auto* FindEntry(auto& entries, std::string_view name, bool toset) {
    const auto entry = std::ranges::find_if(
        entries, [&](const GameDataRecord::Data& data) { return data.toset_ == toset && data.name_.Equals(name); });
    return entry == entries.end() ? nullptr : &*entry;
}

} // namespace

// If "v0" is to be written as 5 and also fetched, this finds 5 until Acquire brings, say, 7, and
// from then on 7. A fetch without an answer counts as no value.
Ptr<const GameDataRecord::Data> GameDataRecord::FindValue(std::string_view name) const {
    const Data* const fetched = FindEntry(dataSet_, name, false);
    return fetched && fetched->acquired_ ? fetched : FindEntry(dataSet_, name, true);
}

void GameDataRecord::AddList(std::string_view list) {
    for (const std::string& item : StringUtil::Split(list, ",", true)) {
        // Only the first "=" divides: "s0=a=b" writes "a=b" to s0. "s0=" writes an empty text and
        // is no fetch.
        const std::size_t equals = item.find('=');
        if (equals == item.npos)
            Add(item);
        else
            Add(StringUtil::Trim(std::string_view(item).substr(0, equals)), std::string_view(item).substr(equals + 1));
    }
}

// Asking again for a name changes nothing, so an answer that has already come is kept.
void GameDataRecord::Add(std::string_view name) {
    if (!FindEntry(dataSet_, name, false)) dataSet_.push_back({SecureString(name), {}, false, false});
}

// A second value for the same name replaces the first; a fetch of that name is a separate entry
// and stays.
void GameDataRecord::Add(std::string_view name, const OptBytes& data) {
    if (Data* const known = FindEntry(dataSet_, name, true))
        known->value_ = SecureByteArray::ValueOf(data);
    else
        dataSet_.push_back({SecureString(name), SecureByteArray::ValueOf(data), true, false});
}

// A null answer counts too: the entry becomes acquired, so Contains is true although GetData
// returns nothing. Names that were not asked for are ignored.
void GameDataRecord::Acquire(std::string_view name, const OptBytes& data) {
    Data* const wanted = FindEntry(dataSet_, name, false);
    if (!wanted) return;
    wanted->value_ = SecureByteArray::ValueOf(data);
    wanted->acquired_ = true;
}

// In the order of first appearance; a name that is both written and fetched comes once.
std::vector<std::string> GameDataRecord::GetNames() const {
    std::vector<std::string> names;
    for (const Data& data : dataSet_)
        if (std::string name = data.name_; std::ranges::find(names, name) == names.end()) names.push_back(std::move(name));
    return names;
}

// --- Values

OptBytes GameDataRecord::GetData(std::string_view name) const {
    const Ptr<const Data> known = FindValue(name);
    return known ? SecureByteArray::ToArray(known->value_) : std::nullopt;
}

OptText GameDataRecord::GetString(std::string_view name) const {
    const OptBytes data = GetData(name);
    return data ? OptText(utf8::Clean(AsText(*data))) : std::nullopt;
}

std::int32_t GameDataRecord::GetInteger(std::string_view name) const {
    const OptText text = GetString(name);
    // The least number marks a missing value because 0 and -1 can be real ones.
    return text ? JInteger::ParseInt(*text) : std::numeric_limits<std::int32_t>::min();
}

std::int64_t GameDataRecord::GetValue(std::string_view name) const {
    const OptText text = GetString(name);
    return text ? JLong::ParseLong(*text) : std::numeric_limits<std::int64_t>::min();
}

bool GameDataRecord::TryGetData(std::string_view name, OptBytes& to, const OptBytes& def) const {
    // def is used only if there is no value entry at all. After a null answer the result is true
    // and to gets what the getter gives for null; for the integer forms that is the least number.
    to = Contains(name) ? GetData(name) : def;
    return Contains(name);
}
bool GameDataRecord::TryGetString(std::string_view name, OptText& to, const OptText& def) const {
    to = Contains(name) ? GetString(name) : def;
    return Contains(name);
}
bool GameDataRecord::TryGetInteger(std::string_view name, std::int32_t& to, std::int32_t def) const {
    to = Contains(name) ? GetInteger(name) : def;
    return Contains(name);
}
bool GameDataRecord::TryGetValue(std::string_view name, std::int64_t& to, std::int64_t def) const {
    to = Contains(name) ? GetValue(name) : def;
    return Contains(name);
}

// --- Forms

GameDataRecord GameDataRecord::Copy(bool to_set) const {
    // Takes over the key and the insert flag; userId_ and exist_ start again from their defaults.
    GameDataRecord copy(friendId_, number_, isInsert_);
    std::ranges::copy_if(dataSet_, std::back_inserter(copy.dataSet_), [to_set](const Data& data) {
        // Such a column can still be fetched, so it is dropped only from the copy that is to be
        // written.
        const bool isReadOnly = data.name_.Contains(".");
        return data.toset_ == to_set && !(to_set && isReadOnly);
    });
    return copy;
}

void GameDataRecord::Pack(OutputStream& stream) const {
    // The key and the number of entries come first, then a name and a value for each entry. An
    // entry to be fetched carries null as its value.
    for (const int number : {userId_.Get(), friendId_.Get(), number_.Get(), static_cast<int>(dataSet_.size())})
        StreamUtil::WriteInt(stream, number);
    for (const Data& data : dataSet_) {
        const std::string name = data.name_;
        const OptBytes value = data.toset_ ? SecureByteArray::ToArray(data.value_) : std::nullopt; // not an earlier answer
        StreamUtil::Write(stream, AsBytes(name), true); // no text that players see, so none to translate
        StreamUtil::Write(stream, GameDataTable::ToDBValue("t_gamedata", name, value), true);
    }
}

void GameDataRecord::Serialize(OutputStream& stream) const {
    StreamUtil::WriteFields(stream, userId_, friendId_, number_, exist_);
    StreamUtil::WriteList(stream, dataSet_);
}

// The fields have no names in the stream, so both methods must list them in the same order.
void GameDataRecord::Deserialize(InputStream& stream) {
    StreamUtil::ReadFields(stream, userId_, friendId_, number_, exist_);
    StreamUtil::ReadList(stream, dataSet_);
}

void GameDataRecord::Data::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, name_.Get());
    StreamUtil::Write(stream, SecureByteArray::ToArray(value_), true);
    StreamUtil::WriteFields(stream, toset_, acquired_);
}

void GameDataRecord::Data::Deserialize(InputStream& stream) {
    name_.Set(StreamUtil::ReadText(stream));
    value_ = SecureByteArray::ValueOf(StreamUtil::Read(stream, true));
    StreamUtil::ReadFields(stream, toset_, acquired_);
}

std::string GameDataRecord::ToString() const {
    std::string text = "userId [" + std::to_string(userId_) + "] friendId [" + std::to_string(friendId_) + "] number [" +
                       std::to_string(number_) + "]";
    for (const Data& data : dataSet_) {
        const OptBytes value = SecureByteArray::ToArray(data.value_);
        // Values may be binary, so they are cleaned before they join the text.
        text += std::string("\n") + (data.toset_ ? "set" : "get") + ":" + data.name_.Get() + ":" +
                (value ? utf8::Clean(AsText(*value)) : "null");
    }
    return text;
}

} // namespace lumistra
