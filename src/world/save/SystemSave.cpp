/*
 * Keeps the record that outlives single games: numbers, long numbers, texts and blocks in one
 * Property, reached by slot through Int, Long, Text and Block. LoadSystem sets the defaults first
 * and lays the stored record over them; a record that cannot be read leaves the defaults.
 * _SaveSystem gathers the purchases and the online client's block before it writes the whole.
 * While the game runs, purchases live in the product table, and they pass to and from their block
 * only after Init_billing.
 */
#include "world/save/SystemSave.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/StringEx.h"
#include "online/ZelunBase.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/StreamUtil.h"
#include "services/ZelunException.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/save/SaveDate.h"
#include "world/save/SaveRecords.h"
#include "world/tables/BillingData.h"

namespace lumistra {

namespace {

constexpr int LOUDEST = 5, NO_SAVE = -1;
constexpr const char *NO_RECORD = "記録がありません", *MONEY_OF_NO_GAME = "500000";

Ref<Property> MakeDefaults() {
    Array<std::int32_t> ints(SystemSave::SYSSAVEI_END);
    ints[SystemSave::SYSSAVEI_VER] = GameConstants::APPLI_VERSION;
    ints[SystemSave::SYSSAVEI_BGM_LEVEL] = ints[SystemSave::SYSSAVEI_SE_LEVEL] = LOUDEST;
    // Counts on the four date slots standing in a row in the enum. HasGame takes any number but -1
    // for a game, even 0.
    for (int slot = SystemSave::SYSSAVEI_SAVE1_DATE; slot <= SystemSave::SYSSAVEI_AUTO2_DATE; ++slot) ints[slot] = NO_SAVE;
    for (const int on :
         {SystemSave::SYSSAVEI_OPEN_HIGHSPEED, SystemSave::SYSSAVEI_QUALITY, SystemSave::SYSSAVEI_WALL,
          SystemSave::SYSSAVEI_PADMODE, SystemSave::SYSSAVEI_RESERVED19, SystemSave::SYSSAVEI_ADD_TAKE_SAVE_DATA,
          SystemSave::SYSSAVEI_SNS_SHARE, SystemSave::SYSSAVEI_REVIEWED, SystemSave::SYSSAVEI_REVIEWED_GET_PREZENT})
        ints[on] = 1;
    if (!Language::Japanese()) ints[SystemSave::SYSSAVEI_CURRENCY] = 1;

    Array<std::int64_t> longs(SystemSave::SYSSAVEL_END);
    for (int town = SystemSave::SYSSAVEL_TOWNMAP_HIGHSCORE00; town <= SystemSave::SYSSAVEL_TOWNMAP_HIGHSCORE09; ++town)
        longs[town] = -1;

    Array<OptText> texts(SystemSave::SYSSAVES_END);
    // Text hands out what is inside the entry without asking whether there is anything, so each
    // slot needs a text, if only an empty one.
    for (OptText& text : texts) text = "";
    texts[SystemSave::SYSSAVES_HIGHSCORE_NAME] = texts[SystemSave::SYSSAVES_MONEY_HIGHSCORE_NAME] = NO_RECORD;
    for (const int money : {SystemSave::SYSSAVES_SAVE1_MONEY, SystemSave::SYSSAVES_SAVE2_MONEY, SystemSave::SYSSAVES_AUTO1_MONEY,
                            SystemSave::SYSSAVES_AUTO2_MONEY})
        texts[money] = MONEY_OF_NO_GAME;

    Array<Ref<Bytes>> blocks(SystemSave::SYSSAVEB_END);
    // Block relies on this in the same way; each slot gets an object of its own.
    for (Ref<Bytes>& block : blocks) block = New<Bytes>();
    return New<Property>(Array<Ref<Property>>(), ints, longs, texts, blocks);
}

// When Load fails halfway, the whole Property is replaced, so nothing half-read stays in it. A
// failure in Load_billing resets the settings, too, but purchases already put into the product
// table remain there.
void Restore(SystemSave& save, const Bytes& record) {
    try {
        SaveRecords::Load(*save.sysSave_, record);
        save.Load_billing();
    } catch (const std::exception&) {
        Log::Error("The system save cannot be read", std::current_exception());
        save.InitSystemSaveData();
    }
}

} // namespace

SystemSave::SystemSave() : sysSave_(MakeDefaults()) {}

// The reference leads into the present Property. InitSystemSaveData and LoadSystem put another in
// its place, so fetch it anew after them.
std::int32_t& SystemSave::Int(SysSaveInt slot) {
    return (*sysSave_->ints)[slot];
}
std::int64_t& SystemSave::Long(SysSaveLong slot) {
    return (*sysSave_->lngs)[slot];
}
std::string& SystemSave::Text(SysSaveText slot) {
    return *(*sysSave_->strs)[slot];
}
Bytes& SystemSave::Block(SysSaveBlock slot) {
    return *(*sysSave_->bins)[slot];
}

void SystemSave::NoteError(std::string_view error, int longest) {
    std::string& log = Text(SYSSAVES_ERROR);
    log += error;
    // With `longest` 100 and a log of 130 characters, the oldest 30 go.
    if (const int length = StringEx::Length(log); length > longest) log = StringEx::SubstringJ(log, length - longest);
}

// Slot 1 of the automatic games is AUTO1_DATE + 1, which is AUTO2_DATE. Both slots must stay
// neighbours in the enums, and a slot of 2 would hit another field: here SAVE1_DATE + 2 is
// AUTO1_DATE.
SystemSave::SysSaveInt SystemSave::SaveDateSlot(int slot, bool isAuto) {
    return static_cast<SysSaveInt>((isAuto ? SYSSAVEI_AUTO1_DATE : SYSSAVEI_SAVE1_DATE) + slot);
}
SystemSave::SysSaveText SystemSave::SaveNameSlot(int slot, bool isAuto) {
    return static_cast<SysSaveText>((isAuto ? SYSSAVES_AUTO1_NAME : SYSSAVES_SAVE1_NAME) + slot);
}
SystemSave::SysSaveText SystemSave::SaveMoneySlot(int slot, bool isAuto) {
    return static_cast<SysSaveText>((isAuto ? SYSSAVES_AUTO1_MONEY : SYSSAVES_SAVE1_MONEY) + slot);
}

bool SystemSave::HasGame(int slot, bool isAuto) {
    return Int(SaveDateSlot(slot, isAuto)) != NO_SAVE;
}
void SystemSave::SetSummary(int slot, bool isAuto, const Bytes& record) {
    if (record.IsEmpty()) {
        // Name and money stay as they were; HasGame looks at the date alone.
        Int(SaveDateSlot(slot, isAuto)) = NO_SAVE;
        return;
    }
    Property game;
    game.Load(record);
    const Array<std::int32_t>& ints = game.ints.value();
    const SaveDate date{ints[GameSave::SAVEI_YEAR], ints[GameSave::SAVEI_MONTH], ints[GameSave::SAVEI_WEEK]};
    const std::int64_t money = game.lngs.value()[GameSave::SAVEL_MONEY];
    Text(SaveNameSlot(slot, isAuto)) = game.strs.value()[GameSave::SAVES_NAME].value();
    Text(SaveMoneySlot(slot, isAuto)) = std::to_string(money);
    // Year 2, month 5, week 3 become 20503. The date comes last, so that a record that fails above
    // does not make an empty slot look like a game.
    Int(SaveDateSlot(slot, isAuto)) = date.ToNumber();
}

void SystemSave::InitSystemSaveData() {
    sysSave_ = MakeDefaults();
}

// A damaged record costs the settings only: what it said about the saved games is found again in their own records. But when
// the disk fails, the record may be whole, and the failure is thrown.
bool SystemSave::LoadSystem() {
    const RecordStore store = RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM);
    if (store.GetNumRecords() == 0) return false;
    // Defaults first: if the record proves empty or damaged, they hold, and not the values from
    // before the call.
    InitSystemSaveData();
    try {
        const OptBytes record = store.ReadRecord(GameConstants::RSSYS_SYSSAVE);
        if (!record || record->IsEmpty()) return false;
        Restore(*this, *record);
    } catch (const IllegalFileException&) {
        Log::Error("The system save is damaged", std::current_exception());
    }
    // Also after a damaged record, since a stored one shows that this is not the first start.
    return true;
}

void SystemSave::_SaveSystem() {
    try {
        // Must come before ToByteArray, which packs the blocks as they are at that moment.
        Save_billing();
        // Before its Init the client has nothing to tell, and the stored record must stay.
        if (Bytes client = ZelunBase::GetInstance()->Write(); !client.IsEmpty())
            Block(SYSSAVEB_ZELUN_SERVICE) = std::move(client);
        Block(SYSSAVEB_RESERVED22) = Bytes(); // an older version may have left something
        RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SYSSAVE, sysSave_->ToByteArray());
    } catch (const std::exception&) {
        Log::Error("The system save could not be written", std::current_exception());
    }
}

void SystemSave::Init_billing() {
    // The flag goes first, because Load_billing does nothing without it.
    billingSave_ = true;
    Load_billing();
}
// The block is a count, then id and purchases of each product, four bytes each: three products
// take 4 + 3 * 8 = 28 bytes.
void SystemSave::Load_billing() {
    if (!billingSave_ || Block(SYSSAVEB_BI_BILLING).IsEmpty()) return;
    Array<BillingData>& products = AppData::GetInstance().tables.billingData_;
    ByteArrayInputStream stream(Block(SYSSAVEB_BI_BILLING));
    for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
        const int id = StreamUtil::ReadInt(stream), purchased = StreamUtil::ReadInt(stream);
        // The id serves as the row in the table. An id without a row is skipped only after both
        // its numbers were read, so the next pair still starts in the right place.
        if (id >= 0 && id < products.Length()) products[id].purchased_ = purchased;
    }
}
void SystemSave::Save_billing() {
    if (!billingSave_) return;
    const Array<BillingData>& products = AppData::GetInstance().tables.billingData_;
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, products.Length());
    for (const BillingData& product : products) {
        StreamUtil::WriteInt(stream, product.id_);
        StreamUtil::WriteInt(stream, product.purchased_);
    }
    Block(SYSSAVEB_BI_BILLING) = stream.ToByteArray();
}

} // namespace lumistra
