// What the worker does while the street is shown: it reads the tables, the title's pictures and ten packs.

#include "app/ResourceManager.h"
#include "app/SoundBase.h"
#include "base/Hooks.h"
#include "game/draw/PictureSets.h"
#include "game/frame/Screens.h"
#include "game/kit/ThreadLoadResource.h"
#include "game/service/MyLineup.h"
#include "game/service/Offers.h"
#include "game/service/ZelunService.h"
#include "game/start/BootForm.h"
#include "game/start/TitleForm.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

#include <utility>

namespace lumistra {

namespace {

constexpr int NO_ATLAS = -1, ATLAS = 512;
// Each row ties a pack's record and atlas setting to the member of PictureSets that keeps it. The
// table feeds the load list, the lookup in SetOf and the total in loadMax_, so a new row is
// loaded, stored and counted without a change elsewhere.
constexpr std::pair<ResourcePack, Ref<ResourceManager> PictureSets::*> PACKS[] = {
    {{GameConstants::RSRES_COM, NO_ATLAS}, &PictureSets::resCom_},
    {{GameConstants::RSRES_MAPCHIP, NO_ATLAS}, &PictureSets::resMapChip_},
    {{GameConstants::RSRES_MAPCHIP_NIGHT, NO_ATLAS}, &PictureSets::resMapChipNight_},
    {{GameConstants::RSRES_MAPCHIPTOWN_NIGHT, ATLAS}, &PictureSets::resMapChipTownNight_},
    {{GameConstants::RSRES_EFFECT, NO_ATLAS}, &PictureSets::resEffect_},
    {{GameConstants::RSRES_HUMAN, ATLAS}, &PictureSets::resHuman_},
    {{GameConstants::RSRES_CLERK, ATLAS}, &PictureSets::resClerk_},
    {{GameConstants::RSRES_FREEPLAY, NO_ATLAS}, &PictureSets::resFreePlay_},
    {{GameConstants::RSRES_INSTALL, NO_ATLAS}, &PictureSets::resInstall_},
};

// Gives a reference to the holder itself, so that the loader's callbacks can read the present set
// and also put another in its place. The sounds are handled apart because their set belongs to
// AppData, not to PictureSets.
Ref<ResourceManager>& SetOf(int record) {
    if (record == GameConstants::RSRES_SOUND) return AppData::GetInstance().sound.resSound_;
    for (const auto& [pack, set] : PACKS)
        if (pack.rsId == record) return PictureSets::GetInstance().*set;
    throw ArgumentException("未対応のリソースID : " + std::to_string(record));
}

// Music goes round for ever, effects are heard once; each has its own volume. Further music is counted from 100 on.
void LoadSounds(ResourceManager& set) {
    constexpr int FURTHER_MUSIC = 100;
    set.Load(GameConstants::RESOURCE_RECORD_NAMES[GameConstants::RSRES_SOUND]);
    for (int i = 0; i < set.sound.Length(); ++i) {
        // A number may have no sound, and such gaps are passed over.
        if (!set.sound[i]) continue;
        const bool isMusic = i < GameConstants::MUSIC_END || i >= FURTHER_MUSIC;
        set.sound[i]->SetSoundType(isMusic ? SoundBase::TYPE_BGM : SoundBase::TYPE_SE);
        if (isMusic) set.sound[i]->SetLoop(SoundBase::LOOP_INFINITY);
    }
}

// The places of the pictures in their atlases stand in a record of their own, since they change only with the game's pictures.
// Without it a start takes longer, and that is all.
Bytes KnownLayout() {
    // A record that is absent and one that cannot be read both end as empty bytes, so the caller
    // has a single case to handle.
    try {
        return RecordStore::ReadRecord(GameConstants::RS_LAYOUT, 0).value_or(Bytes());
    } catch (const std::exception&) {
        Log::Error("reading the places of the pictures", std::current_exception());
        return {};
    }
}
void KeepLayout(const Bytes& layout) {
    // Nothing may escape here: this runs within Load, and an exception would make Run show the
    // error screen although all packs are loaded.
    try {
        RecordStore::WriteRecord(GameConstants::RS_LAYOUT, 0, layout);
    } catch (const std::exception&) {
        Log::Error("keeping the places of the pictures", std::current_exception());
    }
}

} // namespace

void BootForm::Run() {
    AppData& game = AppData::GetInstance();
    try {
        // The larger of the two is kept, so an older program never lowers the version noted in the
        // system save.
        game.system.Int(SystemSave::SYSSAVEI_VER) =
            std::max<int>(game.system.Int(SystemSave::SYSSAVEI_VER), GameConstants::APPLI_VERSION);
        // Reads the old mark and sets it to 1 in one step, so isFirst holds only if it was still
        // 0. The mark reaches storage with SaveSystem below, which a failure in Load skips.
        const bool isFirst = std::exchange(game.system.Int(SystemSave::SYSSAVEI_FIRST_BOOT), 1) == 0;
        state_ = STATE_LOAD;
        Load();
        OnUiThread([&] { game.SaveSystem(); });
        ZelunService::GetInstance().Start();
        // The state stays at STATE_LOAD on this way out, so Update neither opens the title nor
        // tells of an error meanwhile.
        if (!CheckUsable()) return; // the program ends
        if (Offers::Adverts()) state_ = STATE_ADVERT;
        MyLineup::GetInstance()->Load_advertise(isFirst);
        state_ = STATE_FINISH;
    } catch (const std::exception&) {
        Log::Error("loading the game", std::current_exception());
        error_ = "読み込みに失敗しました。";
        // Update reads error_ on the other thread only after it has seen this state, so the text
        // must be complete before the store.
        state_ = STATE_ERROR;
    }
}

void BootForm::Load() {
    AppData& game = AppData::GetInstance();
    // Nine packs make this TABLES + 11. It is set before the first step is counted, since DrawBar
    // shows nothing while the total is 0.
    loadMax_ = MasterData::TABLES + 2 + static_cast<int>(std::size(PACKS)); // with the title's pictures and the sounds
    const JarInflater tables(RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE).ReadSharedRecord(GameConstants::RSRES_XLS));
    game.tables.LoadTables(tables, [this] { ++loadCnt_; });
    ++loadCnt_;
    Screens::GetInstance().frmTitle_->LoadArt();
    CreateResourceManager();
}

void BootForm::CreateResourceManager() {
    AppData& game = AppData::GetInstance();
    std::vector<ResourcePack> list = {{GameConstants::RSRES_SOUND, NO_ATLAS}};
    for (const auto& [pack, set] : PACKS) list.push_back(pack);
    // The first callback hands out the set now held for a record, the second stores the one that
    // takes its place.
    ThreadLoadResource loader(
        std::move(list), [](int record) { return SetOf(record); },
        [](int record, const Ref<ResourceManager>& set) { SetOf(record) = set; });
    loader.RegistLoadSound(GameConstants::RSRES_SOUND, LoadSounds);
    KeepLayout(loader.Load(KnownLayout(), loadCnt_, loadMax_));
    // Run saves the system data after Load, so the emptied block is written with it.
    game.system.Block(SystemSave::SYSSAVEB_IMG_ATLAS) = Bytes(); // where earlier versions kept it
}

} // namespace lumistra
