#pragma once
// A row of the table of game data that the online services keep: its key, and named values to be written or fetched.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "services/SecureByteArray.h"
#include "services/SecureNumber.h"
#include "services/SecureString.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class InputStream;
class OutputStream;

class GameDataRecord {
public:
    struct Data {
        SecureString name_; // with a ".": of another table, which can only be read
        std::optional<SecureByteArray> value_;
        bool toset_ = false, acquired_ = false; // to be written; a fetched value has come

        void Serialize(OutputStream& stream) const;
        void Deserialize(InputStream& stream);
    };

    // With insert a row that is missing is made; else only one that is there changes.
    GameDataRecord(int friendId = -1, int number = 0, bool insert = true)
        : friendId_(friendId), number_(number), isInsert_(insert) {}
    GameDataRecord(int friendId, int number, std::string_view list, bool insert) : GameDataRecord(friendId, number, insert) {
        AddList(list);
    }
    static GameDataRecord OfPlayer(int number, std::string_view list, bool insert);

    void AddList(std::string_view list);                   // "a,b=1": fetch a, write 1 to b
    void Add(std::string_view name);                       // fetch it
    void Add(std::string_view name, const OptBytes& data); // write it
    void Add(std::string_view name, std::string_view value) { Add(name, OptBytes(Bytes(AsBytes(value)))); }
    void Add(std::string_view name, const char* value) { Add(name, std::string_view(value)); }
    void Add(std::string_view name, std::int64_t value) { Add(name, std::string_view(std::to_string(value))); }
    void Acquire(std::string_view name, const OptBytes& data); // what was to be fetched

    // A value is what was fetched, or else what is to be written.
    bool Contains(std::string_view name) const { return FindValue(name) != nullptr; }
    OptBytes GetData(std::string_view name) const;
    OptText GetString(std::string_view name) const;
    std::int32_t GetInteger(std::string_view name) const; // the least number: there is none
    std::int64_t GetValue(std::string_view name) const;
    bool TryGetData(std::string_view name, OptBytes& to, const OptBytes& def) const;
    bool TryGetString(std::string_view name, OptText& to, const OptText& def) const;
    bool TryGetInteger(std::string_view name, std::int32_t& to, std::int32_t def) const;
    bool TryGetValue(std::string_view name, std::int64_t& to, std::int64_t def) const;

    int GetUserId() const { return userId_; }
    int GetFriendId() const { return friendId_; }
    int GetNumber() const { return number_; }
    bool Exist() const { return exist_; } // on the server
    void SetExist(bool exists) { exist_ = exists; }
    bool IsInsert() const { return isInsert_; }
    bool IsEmpty() const { return dataSet_.empty(); }
    std::vector<std::string> GetNames() const;

    GameDataRecord Copy(bool to_set) const; // only what is to be written, or only what is to be fetched
    void Pack(OutputStream& stream) const;  // for the server
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    std::string ToString() const;

private:
    Ptr<const Data> FindValue(std::string_view name) const;

    SecureInt userId_ = -1, friendId_, number_; // programs name a row by the friend, and leave the user out
    std::vector<Data> dataSet_;
    bool exist_ = true, isInsert_;
};

} // namespace lumistra
