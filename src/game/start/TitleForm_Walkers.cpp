// The guests who walk by below the title: those who are known in the game saved last, else the first ones of all.

#include "game/draw/Motion.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "game/start/TitleForm.h"
#include "world/AppData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

// Goes through the table once for guests who have been met and, if there are none, a second time
// for those with FLAG_INIT. The second list may be empty too, which StepWalkers allows for.
std::vector<Ref<GuestData>> TitleForm::FindGuests() {
    constexpr int STATE_SIZE = 2; // 0: nobody has met them
    AppData& game = AppData::GetInstance();
    const Bytes& states = game.system.Block(SystemSave::SYSSAVEB_GUEST_STATE);
    const auto choose = [&](const auto& isWanted) {
        std::vector<Ref<GuestData>> guests;
        for (int i = 0; i < game.tables.guestData_.Length(); ++i) {
            const Ref<GuestData>& guest = game.tables.guestData_[i];
            // The test gets the place in the whole table, not the place among the guests, because
            // the saved states are laid out by that index.
            if (guest->charaType_ == GuestData::CHARATYPE_GUEST && isWanted(i, *guest)) guests.push_back(guest);
        }
        return guests;
    };
    std::vector<Ref<GuestData>> guests = choose([&](int i, const GuestData&) {
        const int at = i * STATE_SIZE;
        // Guest 7 has bytes 14 and 15, and either one being other than 0 is enough. A block
        // shorter than the table counts the guests beyond its end as not met.
        return at + 1 < states.Length() && (states[at] != 0 || states[at + 1] != 0);
    });
    return !guests.empty() ? guests : choose([](int, const GuestData& guest) { return guest.Check(GuestData::FLAG_INIT); });
}

// Moves each walker by one pixel per call. A slot without a guest is free, so leaving the view is
// what makes room for the next one.
void TitleForm::StepWalkers() {
    constexpr int OUTSIDE = 10, SOONEST = 20, WAITS = 51, LOWEST = -52, ROWS = 19;
    const int width = view_->GetGameWidth();
    for (Walker& walker : walkers_) {
        if (!walker.guest) continue;
        ++walker.frame;
        walker.x += walker.isRight ? 1 : -1;
        if (walker.x < -OUTSIDE || walker.x > width + OUTSIDE) walker.guest = nullptr;
    }
    if (--untilNext_ > 0 || guests_.empty()) return;
    // The next wait, 20 to 70 calls, is drawn before a slot is sought. When all slots are taken,
    // this turn is simply dropped.
    untilNext_ = SOONEST + random_.NextInt(WAITS);
    const auto free = std::ranges::find_if(walkers_, [](const Walker& walker) { return !walker.guest; });
    if (free == walkers_.end()) return;
    free->guest = guests_[random_.NextInt(static_cast<int>(guests_.size()))];
    free->isRight = random_.NextInt(2) == 1;
    free->x = free->isRight ? 0 : width;
    // Counted from the bottom of the view, from -52 up to -70; DrawWalkers adds the height.
    free->y = LOWEST - random_.NextInt(ROWS);
    free->frame = 0;
}

void TitleForm::DrawWalkers(Graphics& g) const {
    std::vector<const Walker*> order;
    for (const Walker& walker : walkers_)
        if (walker.guest) order.push_back(&walker);
    // Whoever stands lower is drawn later and covers those behind. The stable sort keeps walkers
    // of equal height in the order of their slots, so they do not flicker.
    std::ranges::stable_sort(order, {}, &Walker::y);
    for (const Walker* walker : order) {
        WindowTools::DrawPerson(g, walker->x, view_->GetGameHeight() + walker->y, walker->guest,
                                {.step = StepOf(walker->frame, 4, 5),
                                 .facing = walker->isRight ? TO_THE_RIGHT : TO_THE_LEFT,
                                 .count = walker->frame});
    }
}

} // namespace lumistra
