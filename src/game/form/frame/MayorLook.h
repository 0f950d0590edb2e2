#pragma once
// Dresses a person as the mayor for as long as this lives, and draws the mayor on stage.

#include "game/data/GuestData.h"
#include "game/sim/player/UserData.h"

namespace lumistra {

class MayorLook {
public:
    explicit MayorLook(GuestData& person)
        : person_(person), gender_(person.gender_), face_(person.faceImg_), body_(person.bodyImg_),
          uniform_(person.clerkInfo_[GuestData::CLERKINFO_UNIFORM]) {
        constexpr int UNIFORMS = 100;
        const Mayor::MayorP& mayor = UserData::GetInstance().mayorP_;
        const int body = mayor[Mayor::MAYORP_NPC_BODYIMG];
        Set(mayor[Mayor::MAYORP_NPC_GENDER], mayor[Mayor::MAYORP_NPC_FACEIMG], body, body % UNIFORMS);
    }
    ~MayorLook() { Set(gender_, face_, body_, uniform_); }
    MayorLook(const MayorLook&) = delete;

private:
    void Set(int gender, int face, int body, int uniform) {
        person_.gender_ = gender;
        person_.faceImg_ = face;
        person_.bodyImg_ = body;
        person_.clerkInfo_[GuestData::CLERKINFO_UNIFORM] = uniform;
    }
    GuestData& person_;
    const int gender_, face_, body_, uniform_;
};

// Between two badges; facing as everywhere in windows, 1 to the right and 2 to the left.
void DrawMayor(Graphics& g, int x, int y, const Ref<GuestData>& person, int pose, int step, int facing, int frame);

} // namespace lumistra
