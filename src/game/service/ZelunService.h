#pragma once
// The game's own client of the online services. It keeps what the store, friends and coins have to remember, in the system save
// and in each game, and gives what was bought when the player is in a game.

#include "core/Array.h"
#include "online/ZelunBase.h"

#include <memory>
#include <string_view>

namespace lumistra {

class ZelunService : public ZelunBase {
public:
    enum Flags {
        // of the system
        FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA = 1, // the record has this block
        FLAG_MIGRATION_SYSTEM_SAVE_DATA = 2,
        // of a game
        FLAG_BILLING_LIST_ERR = 0x10000, // the shop has explained why it is empty
        FLAG_BILLING_IN = 0x20000,       // this one and the next three are kept in the saves, and nobody sets them here
        FLAG_BILLING_OUT = 0x40000,
        FLAG_BILLING_NOTES = 0x80000,
        FLAG_BILLING_CONFIRM = 0x100000,
        FLAG_INSTALL_BONUS_GAME_SAVE_DATA = 0x200000, // set at each save of a game, and read by nobody
    };

    static ZelunService& GetInstance(); // made at the first call, by the boot
    bool CheckAppliVersion();           // asks whether there is a newer version

    void Finish() override;
    void Update() override;
    void Save() override;
    void SaveAll() override;           // the game, too, in one commit; throws when they are not safely stored
    bool MaySaveGame() const override; // never between two steps of a window
    void OnSaveGameBegin() override;
    void DeliverAgain(); // also after a delivery that has failed

protected:
    void OnInit() override;
    void OnStart() override;
    void OnLoad(InputStream& stream) override;
    void OnWrite(OutputStream& stream) override;
    void OnNewGame(bool take) override;
    void OnLoadGame(InputStream& stream) override;
    void OnWriteGame(OutputStream& stream) override;
    void Connected(std::string_view cgi, const OptBytes& send, bool split) override;

private:
    struct Managers;

    ZelunService();
    ~ZelunService() override;
    void AskForUpdate();
    void RefreshStore();
    void DeliverPurchases();

    std::unique_ptr<Managers> managers_;
    bool autoProvision_ = true; // off after a failure, until the next start or a look into the shop
    int lastFormId_ = -1;       // of the view that was last looked at for deliveries
};

} // namespace lumistra
