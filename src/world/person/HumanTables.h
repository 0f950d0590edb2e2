#pragma once
// What is the same for everyone in the street: how poses run and look, how long things take, and what bubbles say.
// Human inherits it, so that everyone writes Human::GetAnimeIndex.

#include "world/tables/Places.h"

#include <array>
#include <cstdint>

namespace lumistra {

class HumanTables {
public:
    // --- Poses of the body, by their animation SEB_H_*

    // Pixels from the point where the body is drawn; y grows downward.
    struct Offset {
        std::int8_t x = 0, y = 0;
    };
    using StepOffsets = std::array<std::array<Offset, 4>, FACINGS>; // for each facing, for each step of the pose

    enum Mood : std::uint8_t { MOOD_CALM, MOOD_GLAD, MOOD_SAD, MOOD_BOWED, MOOD_SURPRISED, MOOD_END };

    struct Pose {
        std::array<std::int16_t, 4> ends; // when each of its steps is over; the last one is the length of a round
        std::int8_t steps;
        std::int8_t set;                   // the sprite set for facing 0; the others follow
        std::array<std::int8_t, 4> frames; // of each step in the set
        const StepOffsets* facePlaces;
        std::array<Mood, 4> moods; // of each step
        bool smiles;               // whether a smiling person shows it in this pose
    };
    static const Pose& GetPose(int anime);
    static int GetPoseLength(int anime); // steps of the game until the pose starts again
    // The step of a pose after so many steps of the game.
    static int GetAnimeIndex(int anime, int frame);
    static int GetFaceFrame(Mood mood, int direct);

    // The cup and the cushion of a rest without a staff room.
    static const StepOffsets HAVEOBJ_POS_RESTOBJ00_TEACUP;
    static constexpr Offset HAVEOBJ_POS_RESTOBJ00_CUSHION = {-10, -7};

    // --- Walking: the length of a step for a speed of 0 and of 1000

    static constexpr float MOVE_SPEED_MIN = 1, MOVE_SPEED_MAX = 12;
    static constexpr float MOVE_SPEED_MIN_CLERK = 2, MOVE_SPEED_MAX_CLERK = 18;
    static constexpr int MOVE_SPEED_EVA_GUEST = 209; // the speed of a normal walker

    // --- How long things take, in steps of the game. Rows of growing numbers are moments since the beginning.

    static constexpr int GET_LENGTH = 10; // of SEB_H_GET
    // Among colleagues: the first one speaks and falls silent, then the second one; the end.
    static constexpr std::array CLERK_TALK_CLERK_TIME = {5, 30, 40, 65, 85};
    static constexpr std::array BUYINTERESTMETER_ANIME = {5, 20, 30}; // begins to fill, is full, goes
    static constexpr std::array HEART_ANIME = {0, 10, 15, 30};        // no moments: how long each HEARTSTATE_... lasts
    static constexpr std::array CLERKRECOVER_ANIME = {20, 50, 60, 130, 140};

    // How urgent each task WORKID_TASK_* is to the planners.
    static constexpr std::array WORKTASK_PRIORITY = {
        100, // REGI
        1,   // STOCK
        60,  // COOKING_ORDER
        50,  // COOKING_BRINGCOOKING
        50,  // MINICLASSROOM
        1,   // TALK_GUEST
        1,   // TALK_CLERK
        0,   // KITCHEN_MOVE
        0,   // KITCHEN_MOVE_STOCK
        0,   // KITCHEN_COOKING
        110, // SHUTTER_OPEN
        110, // SHUTTER_CLOSE
        1,   // GET_TRESURE
        1,   // GET_TRASH
        200, // RESEARCHSTART
        100, // GUEST_TALK_GUEST
    };

    // --- Bubbles

    enum BubbleId {
        CF_ID_BARKER,
        CF_ID_BARKER_SALE,
        CF_ID_BARKER_INSTORE,
        CF_ID_BARKER_SALE_INSTORE,
        CF_ID_BARKER_NOTICE,
        CF_ID_BARKER_NOTICE2,
        CF_ID_GREETING,
        CF_ID_GREETING_BOW,
        CF_ID_GUEST_TALKWAIT,
        CF_ID_GUEST_TALKWAIT_GUEST,
        // Talks: 1 is said first, 2 is the answer. Between staff and a guest, who waited begins with the plain ones, who came
        // with C; likewise 2 and 2C among staff, G and GG among guests.
        CF_ID_GUEST_TALK1,
        CF_ID_GUEST_TALK2,
        CF_ID_GUEST_TALK1_C,
        CF_ID_GUEST_TALK2_C,
        CF_ID_GUEST_TALK1_G,
        CF_ID_GUEST_TALK2_G,
        CF_ID_GUEST_TALK1_GG,
        CF_ID_GUEST_TALK2_GG,
        CF_ID_GUEST_TALK1_2,
        CF_ID_GUEST_TALK2_2,
        CF_ID_GUEST_TALK1_2C,
        CF_ID_GUEST_TALK2_2C,
        CF_ID_GUEST_SEE_HUGE,
        CF_ID_GUEST_SEE_PAINTING,
        CF_ID_GUEST_SEE_STONE,
        CF_ID_GUEST_SEE_GLASS,
        CF_ID_MCLASS_RECRUIT,
        CF_ID_MCLASS_DANCE,
        CF_ID_NOTICE,
        CF_ID_CLERK_STOCK,
        CF_ID_CLERK_REST,
        CF_ID_CLERK_REGI,
        CF_ID_CLERK_IDLY,
        CF_ID_CLERK_LOOK,
        CF_ID_CLERK_CLEAN,
        CF_ID_CLERK_RECOVER,
        CF_ID_NOTRETURN,
        CF_ID_REGI_RETURN,
        CF_ID_REGI_GO,
        CF_ID_PASSER_USESHELF1,
        CF_ID_PASSER_USESHELF2,
        CF_ID_PASSER_USESHELF3,
        CF_ID_CLERK_SHOTAGE_MATERIAL,
        CF_ID_TABLE_FULL,
        CF_ID_USE_EMPTYSHELF,
        CF_ID_ORDER_SHUTTER,
        CF_ID_WAIT_COOK,
        CF_ID_GO_REGI,
        CF_ID_SATISFACT,
        CF_ID_ORDER_INSHOP,
        CF_ID_END,
    };

    struct BubbleKind {
        static constexpr int ALWAYS = 10000;
        int id;
        int chance;                       // of ALWAYS
        int time;                         // for which it shows
        std::array<const char*, 7> texts; // one of them is drawn; none behind the last
    };
    static const BubbleKind& GetBubbleKind(int id);

    // The face that tells how a guest liked the shop, in the icon family ICON_NICO.
    enum { NICO_CONTENT, NICO_HAPPY, NICO_DELIGHTED, NICO_UNHAPPY };
};

} // namespace lumistra
