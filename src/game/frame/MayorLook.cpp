/*
 * Lends a person the mayor's face, body and gender from the user's data, through an object whose
 * lifetime bounds the change.
 */
#include "game/frame/MayorLook.h"

#include "ContentIds.h"
#include "game/draw/WindowDrawing.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

namespace lumistra {

Disguise DressAsMayor(GuestData& person) {
    const Mayor::Term& mayor = UserData::GetInstance().mayor.mayor_;
    return Disguise(person, mayor.face, mayor.body, mayor.gender);
}

void DrawMayor(Graphics& g, int x, int y, const Ref<GuestData>& person, const PersonPose& pose) {
    const int badges = y - 19 - pose.lift;
    // Needs its name: an unnamed result would be destroyed before DrawPerson runs.
    const Disguise disguise = DressAsMayor(*person); // while it is drawn
    WindowTools::DrawPerson(g, x, y, person, pose);
    WindowDrawing::DrawComSeb(g, x + 1, badges, content::RESCOM_SEB_WINOBJ_MAYOR00, 1);
    WindowDrawing::DrawComSeb(g, x - 21, badges, content::RESCOM_SEB_WINOBJ_MAYOR00, 0);
}

} // namespace lumistra
