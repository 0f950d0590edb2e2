/*
 * Gives access to the single AppData object and answers questions about the device's time zone,
 * country, language and edition.
 */
#include "world/AppData.h"

#include "base/JCalendar.h"
#include "base/JLocale.h"
#include "base/JTimeZone.h"
#include "core/Lasting.h"
#include "services/RecordStore.h"
#include "text/language/Language.h"

namespace lumistra {

AppData::AppData() : SaveRecorder(false) {}
AppData::~AppData() = default;

// Never destroyed: whatever still runs at the end of the program may ask for it.
AppData& AppData::GetInstance() {
    static AppData& instance = Lasting(new AppData);
    return instance;
}

// --- Device and edition

void AppData::ResourceReDownload() {
    // Clears this one bit and leaves the other flags alone. The counter and the stored records go
    // with it, so that the three agree.
    system.Int(system.SYSSAVEI_FLAG) &= ~system.SYSSAVE_FLAG_RES_DOWNLOADED;
    system.Int(system.SYSSAVEI_DLCNT) = 0;
    RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE).RemoveAllRecord();
}

JTimeZone AppData::GetSystemTimeZone() {
    const JTimeZone zone = JTimeZone::GetDefault();
    // A reference into the save, so the assignment is the note itself. A later change of zone is
    // returned but does not replace it. GetCalendar passes through here too.
    std::string& first = system.Text(system.SYSSAVES_TIME_ZONE);
    if (first.empty()) first = zone.GetID();
    return zone;
}
JCalendar AppData::GetCalendar(std::int64_t ms) {
    JCalendar calendar = JCalendar::GetInstance(GetSystemTimeZone());
    calendar.SetTimeInMillis(ms);
    return calendar;
}
std::string AppData::GetCountry() {
    return JLocale::GetDefault().GetCountry();
}
bool AppData::IsSC() {
    return Language::GetLanguageCode() == "zh-CN";
}
bool AppData::IsAmazon() {
    return MyConfig::IsAmazon();
}

} // namespace lumistra
