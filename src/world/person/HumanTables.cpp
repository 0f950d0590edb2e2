#include "world/person/HumanTables.h"

#include "core/Errors.h"

namespace lumistra {
namespace {

using Offset = HumanTables::Offset;
using StepOffsets = HumanTables::StepOffsets;
using Steps = std::array<Offset, 4>;
using enum HumanTables::Mood;

template <class Row, std::size_t N>
const Row& At(const std::array<Row, N>& rows, int index) {
    CheckIndex(index, N);
    return rows[index];
}

// --- Where the face sits on the body

constexpr StepOffsets Everywhere(Steps steps) {
    return {steps, steps, steps, steps};
}
constexpr StepOffsets Sides(Steps right, Steps left) {
    return {right, right, left, left};
}

constexpr StepOffsets face_walk_pos = Everywhere({{{0, -9}, {0, -8}, {0, -9}, {0, -8}}});
constexpr StepOffsets face_walkC_pos = Sides({{{1, -9}, {1, -8}, {1, -9}, {1, -8}}}, {{{-1, -9}, {-1, -8}, {-1, -9}, {-1, -8}}});
constexpr StepOffsets face_get_pos = Sides({{{0, -8}, {1, -8}, {0, -8}}}, {{{0, -8}, {-1, -8}, {0, -8}}});
constexpr StepOffsets face_sit_pos = {Steps{{{1, -8}, {1, -8}}}, Steps{{{0, -9}, {0, -9}}}, Steps{{{0, -9}, {0, -9}}},
                                      Steps{{{-1, -8}, {-1, -8}}}};
constexpr StepOffsets face_cheer_pos = Everywhere({{{0, -8}, {0, -9}, {0, -8}}});
constexpr StepOffsets face_c_bow_pos = Sides({{{0, -8}, {3, -7}, {0, -8}}}, {{{0, -8}, {-3, -7}, {0, -8}}});
constexpr StepOffsets face_c_clean_pos = Sides({{{0, -8}, {1, -8}}}, {{{0, -8}, {-1, -8}}});
constexpr StepOffsets face_c_cook_pos = Sides({{{1, -8}, {0, -8}}}, {{{-1, -8}, {0, -8}}});
constexpr StepOffsets face_c_barker_pos = Everywhere({{{0, -8}}});
constexpr StepOffsets face_c_barker_goods_pos = Everywhere({{{0, -9}}});
constexpr StepOffsets face_bicycle_move_pos = {
    Steps{{{-2, -17}, {-2, -16}, {-2, -17}, {-2, -16}}}, Steps{{{0, -19}, {0, -18}, {0, -19}, {0, -18}}},
    Steps{{{0, -19}, {0, -18}, {0, -19}, {0, -18}}}, Steps{{{2, -17}, {2, -16}, {2, -17}, {2, -16}}}};

// --- The poses, in the order of SEB_H_*. The first step of reaching and bowing never shows.

constexpr std::array<HumanTables::Mood, 4> Always(HumanTables::Mood mood) {
    return {mood, mood, mood, mood};
}

constexpr std::array<HumanTables::Pose, 22> POSES = {{
    // ends, steps, set, frames, face, moods, smiles
    {{4, 8, 12, 16}, 4, 0, {0, 1, 2, 3}, &face_walk_pos, Always(MOOD_CALM), true},          // WALK
    {{4, 8, 12, 16}, 4, 4, {0, 1, 2, 3}, &face_walkC_pos, Always(MOOD_CALM), true},         // WALK_CART
    {{4, 8, 12, 16}, 4, 4, {0, 1, 2, 3}, &face_walkC_pos, Always(MOOD_CALM), true},         // WALK_HAVE
    {{0, 7, 10}, 3, 8, {0, 1, 2}, &face_get_pos, Always(MOOD_CALM), false},                 // GET
    {{6, 12}, 2, 12, {0, 0}, &face_sit_pos, Always(MOOD_CALM), false},                      // SIT
    {{6, 12}, 2, 12, {0, 1}, &face_sit_pos, {MOOD_CALM, MOOD_SAD}, false},                  // SIT_EAT
    {{6, 12}, 2, 12, {0, 1}, &face_sit_pos, Always(MOOD_CALM), false},                      // SIT_EAT_NORMALFACE
    {{6, 12}, 2, 12, {0, 1}, &face_sit_pos, Always(MOOD_SAD), false},                       // SIT_EAT_MOUTH
    {{6}, 1, 12, {0, 0}, &face_sit_pos, Always(MOOD_GLAD), false},                          // SIT_GLAD
    {{3, 8, 11}, 3, 16, {0, 1, 2}, &face_cheer_pos, Always(MOOD_CALM), true},               // CHEER
    {{3, 8, 11}, 3, 16, {0, 1, 2}, &face_cheer_pos, Always(MOOD_GLAD), false},              // CHEER_GLAD
    {{3, 8, 11}, 3, 16, {0, 1, 2}, &face_cheer_pos, Always(MOOD_SAD), true},                // CHEER_SAD
    {{3, 8, 11}, 3, 16, {0, 1, 2}, &face_cheer_pos, Always(MOOD_SURPRISED), false},         // CHEER_SURPRISE
    {{3, 8, 11}, 3, 20, {0, 1, 2}, &face_cheer_pos, Always(MOOD_CALM), true},               // JAMP
    {{3, 8, 11}, 3, 20, {0, 1, 2}, &face_cheer_pos, Always(MOOD_GLAD), false},              // JAMP_GLAD
    {{125, 155}, 2, 12, {0, 1}, &face_sit_pos, Always(MOOD_CALM), false},                   // REST_NONE_ROOM
    {{0, 6, 9}, 3, 24, {0, 1, 2}, &face_c_bow_pos, {MOOD_CALM, MOOD_BOWED}, false},         // CLERK_BOW
    {{6, 12}, 2, 28, {0, 1}, &face_c_clean_pos, Always(MOOD_CALM), true},                   // CLERK_CLEAN
    {{6, 12}, 2, 28, {0, 1}, &face_c_cook_pos, Always(MOOD_CALM), true},                    // CLERK_COOK
    {{6}, 1, 32, {0}, &face_c_barker_pos, Always(MOOD_CALM), true},                         // CLERK_BARKER
    {{6}, 1, 16, {1}, &face_c_barker_goods_pos, Always(MOOD_CALM), true},                   // CLERK_BARKER_GOODS
    {{4, 8, 12, 16}, 4, 25, {0, 1, 2, 3}, &face_bicycle_move_pos, Always(MOOD_CALM), false} // BICYCLE_MOVE
}};

constexpr std::array<std::array<std::int8_t, FACINGS>, HumanTables::MOOD_END> FACE_FRAMES = {{
    {0, 8, 9, 1},     // calm
    {4, 12, 13, 5},   // glad
    {2, 10, 11, 3},   // sad, and the open mouth of who eats
    {6, 14, 15, 7},   // bowed
    {16, 18, 19, 17}, // surprised
}};

// --- Bubbles

template <class... Texts>
constexpr HumanTables::BubbleKind Says(int chance, int time, Texts... texts) {
    return {static_cast<std::int16_t>(chance),
            static_cast<std::int16_t>(time),
            sizeof...(Texts),
            {static_cast<std::int8_t>(texts)...}};
}
constexpr int ALWAYS = 10000;

constexpr std::array<HumanTables::BubbleKind, HumanTables::CF_ID_END> BUBBLES = {
    Says(ALWAYS, 30, 0, 1, 2, 3),                 // BARKER
    Says(ALWAYS, 30, 0, 4),                       // BARKER_SALE
    Says(ALWAYS, 30, 5, 6, 2),                    // BARKER_INSTORE
    Says(ALWAYS, 30, 7, 8),                       // BARKER_SALE_INSTORE
    Says(ALWAYS, 10, 9, 10),                      // BARKER_NOTICE
    Says(ALWAYS, 10, 9, 10),                      // BARKER_NOTICE2
    Says(ALWAYS, 30, 11, 2),                      // GREETING
    Says(ALWAYS, 30, 12),                         // GREETING_BOW
    Says(50, 30, 13),                             // GUEST_TALKWAIT
    Says(50, 30, 14, 15),                         // GUEST_TALKWAIT_GUEST
    Says(ALWAYS, 30, 16, 17),                     // GUEST_TALK1
    Says(ALWAYS, 30, 18, 19, 20),                 // GUEST_TALK2
    Says(ALWAYS, 30, 21, 22, 23),                 // GUEST_TALK1_C
    Says(ALWAYS, 30, 24, 25),                     // GUEST_TALK2_C
    Says(ALWAYS, 30, 26, 27),                     // GUEST_TALK1_G
    Says(ALWAYS, 30, 18, 19, 28),                 // GUEST_TALK2_G
    Says(ALWAYS, 30, 11, 29, 30),                 // GUEST_TALK1_GG
    Says(ALWAYS, 30, 31, 32, 33),                 // GUEST_TALK2_GG
    Says(ALWAYS, 30, 27, 34),                     // GUEST_TALK1_2
    Says(ALWAYS, 30, 18, 19, 35),                 // GUEST_TALK2_2
    Says(ALWAYS, 30, 21, 36, 23),                 // GUEST_TALK1_2C
    Says(ALWAYS, 30, 37, 31, 33),                 // GUEST_TALK2_2C
    Says(ALWAYS, 30, 38, 39, 40, 41),             // GUEST_SEE_HUGE
    Says(ALWAYS, 30, 42, 39, 40, 41, 43),         // GUEST_SEE_PAINTING
    Says(ALWAYS, 30, 42, 39, 40, 41, 44),         // GUEST_SEE_STONE
    Says(ALWAYS, 30, 42, 39, 40, 41, 19),         // GUEST_SEE_GLASS
    Says(200, 30, 2),                             // MCLASS_RECRUIT
    Says(200, 30, 5, 45, 46),                     // MCLASS_DANCE
    Says(ALWAYS, 10, 9, 10),                      // NOTICE
    Says(1500, 20, 47, 48, 49),                   // CLERK_STOCK
    Says(ALWAYS, 30, 50, 51, 52, 53),             // CLERK_REST
    Says(4000, 20, 54),                           // CLERK_REGI
    Says(15, 30, 55, 56, 57),                     // CLERK_IDLY
    Says(3000, 30, 58, 37, 19),                   // CLERK_LOOK
    Says(3000, 30, 59, 60),                       // CLERK_CLEAN
    Says(ALWAYS, 30, 15, 61, 19, 62),             // CLERK_RECOVER
    Says(ALWAYS, 30, 63),                         // NOTRETURN
    Says(ALWAYS, 30, 64, 65, 60, 66, 67, 68, 69), // REGI_RETURN
    Says(ALWAYS, 30, 60, 70),                     // REGI_GO
    Says(ALWAYS, 30, 71),                         // PASSER_USESHELF1
    Says(ALWAYS, 30, 37),                         // PASSER_USESHELF2
    Says(ALWAYS, 30, 72),                         // PASSER_USESHELF3
    Says(5000, 30, 73),                           // CLERK_SHOTAGE_MATERIAL
    Says(5000, 30, 74, 75),                       // TABLE_FULL
    Says(3000, 30, 76, 77),                       // USE_EMPTYSHELF
    Says(10, 30, 78, 79, 80),                     // ORDER_SHUTTER
    Says(10, 30, 81, 82),                         // WAIT_COOK
    Says(1500, 30, 83),                           // GO_REGI
    Says(1500, 30, 84),                           // SATISFACT
    Says(10, 30, 85, 80),                         // ORDER_INSHOP
};

constexpr std::array<const char*, HumanTables::FUKIDASHI_STR_END> FUKIDASHI_STR = {
    // 0
    " お得だよ! ", " ようこそ! ", " いらっしゃい ", " 寄ってみて! ", " いかが! ", " いかがですか ", " ご覧下さい ", " はいかが! ",
    " がオススメ ", " ! ",
    // 10
    " !! ", " こんにちは ", " ありがとう ", " ｷｮﾛｷｮﾛ ", " ふぅ… ", " ひと休み… ", " あのぉ… ", " えーと… ", " なるほど ",
    " ふむふむ ",
    // 20
    " がんばります! ", " はーい ", " どうしました ", " なんでしょう ", " 楽しい! ", " わいわい ", " ごにょごにょ ", " 実は… ",
    " へー ", " おっ! ",
    // 30
    " 久しぶり! ", " 楽しいね ", " これがね… ", " おもしろい ", " なにかな? ", " なかなか ", " そうか ", " むむむ ",
    " でっかい! ", " おお! ",
    // 40
    " わんだふる ", " 素晴らしい… ", " いいね ", " 芸術だ ", " 感動した! ", " はい! ", " ほいっ! ", " せっせ ", " 補充しよう ",
    " 空きがある ",
    // 50
    " ふー ", " よいしょ ", " ひと休み ", " くー ", " まいどあり! ", " がんばるぞ ", " なにしよう ", " えーと ", " きょろきょろ ",
    " ごしごし ",
    // 60
    " るんるん ", " ふぅ ", " りらっくす ", " 帰れない… ", " ほくほく ", " ほっこり ", " 帰ろう ", " またね ", " よかった ",
    " どうも ",
    // 70
    " 楽しみ! ", " 寄ろうかな ", " … ", " 材料がない… ", " 満席か… ", " 混んでるなぁ ", " 空だ… ", " 何もない… ", " 早すぎた… ",
    " ワクワク ",
    // 80
    " まだかな… ", " お腹すいた ", " 楽しみだ ", " ﾚｼﾞに行こう ", " 満足! ", " 並ぼっと ", " 空室 ", " 調理 ", " の部屋 ",
    " 通りづらい… "};

} // namespace

const StepOffsets HumanTables::HAVEOBJ_POS_RESTOBJ00_TEACUP = Sides({{{-1, -13}, {-1, -15}}}, {{{-6, -13}, {-6, -15}}});

const HumanTables::Pose& HumanTables::GetPose(int anime) {
    return At(POSES, anime);
}

int HumanTables::GetPoseLength(int anime) {
    const Pose& pose = GetPose(anime);
    return pose.ends[pose.steps - 1];
}

int HumanTables::GetAnimeIndex(int anime, int frame) {
    const Pose& pose = GetPose(anime);
    const int inRound = frame % GetPoseLength(anime);
    for (int step = 0; step < pose.steps; ++step)
        if (inRound < pose.ends[step]) return step;
    return 0;
}

int HumanTables::GetFaceFrame(Mood mood, int direct) {
    return At(At(FACE_FRAMES, mood), direct);
}

const HumanTables::BubbleKind& HumanTables::GetBubbleKind(int id) {
    return At(BUBBLES, id);
}
const char* HumanTables::GetBubbleText(int text) {
    return At(FUKIDASHI_STR, text);
}

} // namespace lumistra
