// What the client's record and each game keep for the managers: a block for each, behind its length.

#include "game/service/ServiceManagers.h"
#include "services/Log.h"
#include "services/StreamUtil.h"

namespace lumistra {

namespace {

// A damaged block costs its own manager only.
void ReadBlock(InputStream& stream, const char* what, const auto& load) {
    const Bytes block = stream.HasMore() ? StreamUtil::Read(stream, true).value_or(Bytes()) : Bytes();
    Log::ErrorOnFailure(std::string("what the saves keep of ") + what, [&] { load(block); });
}

} // namespace

void ZelunService::OnWrite(OutputStream& stream) {
    const auto write = [&stream](const Bytes& block) { StreamUtil::Write(stream, block, true); };
    write(managers_->migration.Write());
    write(managers_->store.Write());
    write(managers_->friends.Write());
    write(managers_->lineup.Write());
    write(managers_->install.Write());
    write({}); // the wallet lives in the games
}

// Records from before two of the blocks existed say so in the flags.
void ZelunService::OnLoad(InputStream& stream) {
    Managers& to = *managers_;
    if (Check(FLAG_MIGRATION_SYSTEM_SAVE_DATA))
        ReadBlock(stream, "a move", [&](const Bytes& block) { to.migration.Load(block); });
    ReadBlock(stream, "the store", [&](const Bytes& block) { to.store.Load(block); });
    ReadBlock(stream, "friends", [&](const Bytes& block) { to.friends.Load(block); });
    ReadBlock(stream, "the lineup", [&](const Bytes& block) { to.lineup.Load(block); });
    if (Check(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA))
        ReadBlock(stream, "bonuses", [&](const Bytes& block) { to.install.Load(block); });
    On(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA);
    On(FLAG_MIGRATION_SYSTEM_SAVE_DATA);
}

void ZelunService::OnNewGame(bool take) {
    managers_->store.NewGame(take);
    managers_->friends.InitializeData();
    managers_->coins.NewGame();
}

void ZelunService::OnWriteGame(OutputStream& stream) {
    StreamUtil::Write(stream, managers_->store.WriteGame(), true);
    StreamUtil::Write(stream, Bytes(), true); // friends
    StreamUtil::Write(stream, Bytes(), true); // bonuses
    On(FLAG_INSTALL_BONUS_GAME_SAVE_DATA);    // stands in the next save: the flags of this one are written already
    StreamUtil::Write(stream, managers_->coins.WriteGame(), true);
}

void ZelunService::OnLoadGame(InputStream& stream) {
    const auto ignore = [](const Bytes&) {};
    ReadBlock(stream, "the store", [this](const Bytes& block) { managers_->store.LoadGame(block); });
    ReadBlock(stream, "friends", ignore);
    ReadBlock(stream, "bonuses", ignore);
    ReadBlock(stream, "the wallet", [this](const Bytes& block) { managers_->coins.LoadGame(block); });
    managers_->friends.InitializeData();
}

} // namespace lumistra
