/*
 * Shows one picture from banner.dat at a time, scaled to the height of the strip. Draw drives
 * everything: it drops the picture while the strip is hidden, starts the advert after a while, and
 * calls Load when there is no picture or its turn is over. Once the advert has started the
 * pictures stop changing, and when it has loaded Visible turns false and the strip gives way.
 */
#include "game/service/spare/GameBanner.h"

#include "app/IApplication.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "native/AdMobView.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"

#include <iterator>

namespace lumistra {

namespace {
constexpr int FRIENDS = 0; // the only picture that leads nowhere
}

// A strip that begins at or below the lower edge of the screen counts as hidden, too.
bool GameBanner::Visible() const {
    const Ptr<AdMobView> advert = Canvas::GetInstance().GetAdMobView();
    return GetY() < IApplication::GetCurrentApp()->GetHeight() && !(advert && advert->IsLoad());
}

std::vector<int> GameBanner::Candidates() const {
    if (!image_) return {FRIENDS}; // always the first one
    std::vector<int> candidates;
    for (int i = 0; i < static_cast<int>(std::size(FILENAMES)); ++i)
        if (i != current_) candidates.push_back(i);
    return candidates;
}

void GameBanner::Load() {
    // Set before anything can fail, so a picture that could not be replaced stays for another full
    // turn.
    currentBeginTime_ = JSystem::CurrentTimeMillis();
    try {
        OptBytes data = Storage::Read(Storage::MEDIA_RESOURCE, false, "banner.dat");
        if (!data) return;
        const JarInflater archive(std::move(*data));
        std::vector<int> candidates = Candidates();
        // Names the archive does not have are dropped before the draw, so each remaining one is
        // equally likely.
        std::erase_if(candidates, [&](int i) { return archive.GetSize(FILENAMES[i]) == -1; });
        if (candidates.empty()) return;
        current_ = candidates[random_.NextInt(static_cast<int>(candidates.size()))];
        image_ = Image::Load(archive.GetData(FILENAMES[current_]).value());
    } catch (const std::exception&) {
        Log::Info("a banner", std::current_exception());
        image_ = nullptr;
        current_ = -1;
    }
}

void GameBanner::Draw(Graphics& g) {
    constexpr std::int64_t TURN = 20000, ADVERT_COMES = 10000;
    if (!Visible()) {
        // Forgetting the picture makes Candidates begin with that of friends when the strip shows
        // again.
        image_ = nullptr;
        current_ = -1;
        return;
    }
    const std::int64_t now = JSystem::CurrentTimeMillis();
    const Ptr<AdMobView> advert = Canvas::GetInstance().GetAdMobView();
    // The ten seconds run from the making of the banner, not from its latest picture.
    if (advert && !advert->IsStart() && now - showBeginTime_ >= ADVERT_COMES) advert->Start();
    const bool takesTurns = !advert || !advert->IsStart();
    // Without a picture each frame looks for one.
    if (takesTurns && (!image_ || now - currentBeginTime_ > TURN)) Load();
    const auto x = static_cast<float>(GetX()), y = static_cast<float>(GetY());
    const auto width = static_cast<float>(GetWidth()), height = static_cast<float>(GetHeight());
    g.FillRect(x, y, width, height, Graphics::BLACK);
    if (!image_) return;
    // Keeps the picture's proportions: at a height of 50, one of 320 by 100 becomes 160 wide,
    // centred on the black strip.
    const float scaled = height * static_cast<float>(image_->GetWidth()) / static_cast<float>(image_->GetHeight());
    if (!CheckTouch(0)) g.SetRenderMode(Graphics::OP_ADD, 240); // a touched one is brighter
    g.DrawScaledImage(image_, x + (width - scaled) / 2, y, scaled, height, 0, 0, image_->GetWidth(), image_->GetHeight());
    g.SetRenderMode();
    // Only the picture can be touched, not the black beside it; current_ goes along as the value
    // that OnTouchEvent compares.
    AddTouchComponent(0, static_cast<int>((width - scaled) / 2), 0, static_cast<int>(scaled), GetHeight(), current_, nullptr);
}

void GameBanner::OnTouchEvent(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_CLICK && e.component->value != FRIENDS && !service_settings::SITE_ANDROID.empty())
        Canvas::OpenBrowser(Config::URL_SITE);
}

} // namespace lumistra
