// Who somebody is: the chance that makes new staff, faces that open up over the years, and names in the player's language.

#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"

#include <algorithm>
#include <string_view>

namespace lumistra {

namespace {

constexpr int STARS = 5;
// Weights of 1 to 5 stars while the player's shops are unknown, and when they are famous.
constexpr std::array<std::array<int, STARS>, 2> RANDOM_STARNUM = {{{45, 35, 20, 2, 1}, {5, 15, 30, 30, 20}}};

// Fame 0 gives the value for unknown shops, TP_POINT_STOREEVA_MAX the one for famous shops.
int ByFame(int fame, int unknown, int famous) {
    return static_cast<int>(
        RuleMath::RateConvert(static_cast<std::int64_t>(fame), 0, TownTenantData::TP_POINT_STOREEVA_MAX, unknown, famous));
}

// English puts the given name first and sets the space itself, whatever between holds, so
// GetName12 also returns two separate words there.
std::string FullName(const GuestData& person, std::string_view between) {
    const std::string family = GuestData::GetName1(person), given = GuestData::GetName2(person);
    if (Language::GetLanguageCode() == "en-US") return given + " " + family;
    return family + std::string(between) + given;
}

} // namespace

// The order of the draws matters: gender picks the names and faces, the stars steer growth type
// and level, and these two set the gains. Update_param comes last, when all of them stand.
void GuestData::SetRandomParam(bool isStartLv1) {
    constexpr int LUCK = 3; // that each parameter may be better or worse by
    gender_ = RuleMath::Random(2);
    name1_ = OneOf(RANDOM_FAMILYNAME);
    name2_ = OneOf(RANDOM_NAME[gender_]);
    charaType_ = CHARATYPE_CLERK;

    const int fame = MapchipTown::GetTownPointValueStoreEva(TownTenantData::TP01_BUSINESS);
    std::array<int, STARS> weights{};
    // Each weight moves on its own from the first row to the second, so they are no percentages:
    // the first row adds up to 103.
    for (std::size_t i = 0; i < weights.size(); ++i) weights[i] = ByFame(fame, RANDOM_STARNUM[0][i], RANDOM_STARNUM[1][i]);
    starNum_ = 1 + RuleMath::GetAryRateIndex2(weights);
    DrawGrowType();
    DrawFace();
    // The stars add from -1 (one star) to 7 (five). Without fame the draw is 0 to 8, so one star
    // gives -1 to 7, lifted to LV_MIN where it is lower; at full fame five stars give 7 to 57.
    lv_ = isStartLv1 ? LV_MIN : std::max(RuleMath::Random(ByFame(fame, 8, 50) + 1) + 2 * starNum_ - 3, LV_MIN);
    for (int i = 0; i < CLERKP_MAX; ++i) {
        const int gain = GetAddParam(i, lv_, LV_MIN, GetGrowTypeData());
        // The luck shifts a gain by -3 to 3, but never below 1: a gain of 2 ends at 1 to 5.
        lvUpAddP_.At(i) = std::max(gain + RuleMath::Random(2 * LUCK + 1) - LUCK, 1);
    }
    Update_param();
}

// Mostly one that fits the stars; where there is none, any lower one.
void GuestData::DrawGrowType() {
    constexpr int FITS = 70, IS_NEAR = 15;
    std::vector<int> near, nearWeights, lower;
    for (const GrowTypeData& type : AppData::GetInstance().tables.growTypeData_) {
        // Halving pairs the stars: 1 and 2 want rank 1, 3 and 4 want rank 2, 5 wants rank 3.
        const int above = (starNum_ + 1) / 2 - type.rank_;
        if (above >= -1 && above <= 1) {
            near.push_back(type.id_);
            nearWeights.push_back(above == 0 ? FITS : IS_NEAR);
        }
        // Types two or more ranks too high land in neither list and are never drawn.
        if (above >= 2) lower.push_back(type.id_);
    }
    xlsInitGrowType_ = near.empty() ? OneOf(lower) : near[RuleMath::GetAryRateIndex2(nearWeights)];
    growType_ = xlsInitGrowType_;
}

// Nobody looks like the hero.
void GuestData::DrawFace() {
    constexpr int TRIES = 99;
    const std::vector<Face> faces = GetDispFaceDataList(gender_);
    const Ref<GuestData> hero = UserData::GetInstance().staff.GetHeroClerkData();
    // The limit ends the search even where the hero's face is the only one; faceImg_ then stays as
    // it was.
    for (int i = 0; i < TRIES; ++i) {
        const Face& face = OneOf(faces);
        if (hero && hero->faceImg_ == face.image) continue;
        faceImg_ = face.image;
        return;
    }
}

std::vector<GuestData::Face> GuestData::GetDispFaceDataList(int gender, bool chYear) {
    const int years = std::max<int>(AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_MANAGESTORE_YEAR), 0);
    std::vector<Face> faces;
    std::ranges::copy_if(RANDOM_FACEIMG, std::back_inserter(faces), [&](const Face& face) {
        // A gender of -1 takes both. With chYear, a face of years 3 stays out until the saved year
        // is 3.
        return (gender == -1 || face.gender == gender) && (!chYear || face.years <= years);
    });
    return faces;
}

int GuestData::GetBodyImg(int gender, int uniformId) {
    // A woman in uniform 3 gets image 103, in uniform 12 plain 12.
    constexpr int CUT_FOR_BOTH = 10, FIRST_OF_WOMEN = 100; // from the first number on one cut suits everybody
    return gender == GENDER_WOMAN && uniformId < CUT_FOR_BOTH ? uniformId + FIRST_OF_WOMEN : uniformId;
}

std::string GuestData::GetName1(const GuestData& guestData) {
    return Language::TranslateText(guestData.name1_);
}
std::string GuestData::GetName2(const GuestData& guestData) {
    return Language::TranslateText(guestData.name2_);
}

std::string GuestData::GetCallName(const GuestData& guestData) {
    return Language::Japanese() ? GetName1(guestData) : GetName12(guestData);
}

std::string GuestData::GetName12(const GuestData& guestData) {
    return FullName(guestData, "");
}
std::string GuestData::GetName1_2(const GuestData& guestData) {
    return FullName(guestData, " ");
}

} // namespace lumistra
