#pragma once
// Shows a person with the looks of somebody else for as long as this lives.

#include "world/tables/Names.h"

namespace lumistra {

class Disguise {
public:
    Disguise(GuestData& person, int faceImg, int bodyImg, int gender);
    ~Disguise();
    Disguise(const Disguise&) = delete;
    Disguise& operator=(const Disguise&) = delete;

private:
    void Show(int face, int body, int uniform, int gender);

    GuestData& person_;
    const int face_, body_, uniform_, gender_;
};

} // namespace lumistra
