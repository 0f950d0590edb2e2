#include "game/draw/Disguise.h"

#include "world/tables/GuestData.h"

namespace lumistra {

// Guests have a body of their own. That of staff has the number of the uniform, plus 100 where women
// have a cut of their own (GuestData::GetBodyImg).
Disguise::Disguise(GuestData& person, int faceImg, int bodyImg, int gender)
    : person_(person), face_(person.faceImg_), body_(person.bodyImg_), uniform_(person.career_.uniform), gender_(person.gender_) {
    constexpr int UNIFORMS = 100;
    Show(faceImg, bodyImg, bodyImg % UNIFORMS, gender);
}
Disguise::~Disguise() {
    Show(face_, body_, uniform_, gender_);
}
void Disguise::Show(int face, int body, int uniform, int gender) {
    person_.faceImg_ = face;
    person_.bodyImg_ = body;
    person_.career_.uniform = uniform;
    person_.gender_ = gender;
}

} // namespace lumistra
