#include "world/town/Townsperson.h"

#include "text/language/Language.h"
#include "world/Chance.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// By gender.
constexpr const char* MAYORP_NAME[2][Townsperson::NAMES] = {{"すずき", "ごり山", "さる森", "黒しま", "しの村", "ごとう"},
                                                            {"いち川", "ふたば", "いなば", "さかい", "よし村", "だて"}};
// The first two men in other languages: "_2" asks for another translation than the text without it has.
constexpr const char* MAYORP_NAME_EN[] = {"すずき_2", "ごり山_2"};

} // namespace

const char* Townsperson::NameOf(int gender, int index) {
    const bool isOther = !Language::Japanese() && gender == GuestData::GENDER_MALE && index < std::ssize(MAYORP_NAME_EN);
    return isOther ? MAYORP_NAME_EN[index] : MAYORP_NAME[gender][index];
}

int Townsperson::DrawName() {
    return RuleMath::Random(NAMES - 1);
}

int Townsperson::DrawFace(int gender) {
    const auto faces = GuestData::GetDispFaceDataList(gender, false);
    return OneOf(faces).image;
}

int Townsperson::DrawBody(int gender) {
    constexpr int UNIFORMED = 30; // percent
    return GuestData::GetBodyImg(gender, Happens(UNIFORMED) ? 1 : 0);
}

} // namespace lumistra
