/*
 * Gathers the game's scores into one block of bytes and hands it on with the launch of the outside
 * service. Open checks that the service is offered, saves, has WriteSendData build the block and
 * passes it on packed; the scores come from the subclass through GetScoreList.
 */
#include "online/spare/LobiManager.h"

#include "base/ByteArrayOutputStream.h"
#include "base/JLocale.h"
#include "native/ZelunPlugin.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/IntentUtil.h"
#include "services/Log.h"
#include "services/StreamUtil.h"

namespace lumistra {

LobiManager::LobiManager() : country_(JLocale::GetDefault().GetCountry()) {}

Bytes LobiManager::WriteSendData(int type, int number) const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, Config::PID);
    StreamUtil::WriteLong(stream, number);
    if (type == TYPE_RANKING) {
        const std::vector<std::vector<std::int64_t>> scores = GetScoreList();
        // Counts stand before their values, so that the lists can be told apart: a single ranking
        // {7, 1200} is written as 1, 2, 7, 1200.
        StreamUtil::WriteInt(stream, static_cast<std::int32_t>(scores.size()));
        for (const std::vector<std::int64_t>& list : scores) {
            StreamUtil::WriteInt(stream, static_cast<std::int32_t>(list.size()));
            for (const std::int64_t value : list) StreamUtil::WriteLong(stream, value);
        }
    }
    return stream.ToByteArray();
}

void LobiManager::Open(int type, int number) {
    if (!IsEnabled()) return;
    Log::InfoOnFailure("LobiManager: Open Lobi failed.", [&] {
        // If this throws, the launch below is not reached.
        ZelunBase::GetInstance()->SaveAll(); // the player leaves the program
        // This device has nobody who takes the data, and opens the companion program's guide instead.
        ZelunPlugin::LaunchLobi(IntentUtil::PackSendData(WriteSendData(type, number)), type, number);
    });
}

} // namespace lumistra
