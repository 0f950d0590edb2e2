// The poses with their frames and faces, and the bubbles with their texts.

#include "world/person/HumanTables.h"

#include "core/Errors.h"
#include "world/person/HumanTypes.h"

#include <algorithm>
#include <functional>

namespace lumistra {
namespace {

using Offset = HumanTables::Offset;
using StepOffsets = HumanTables::StepOffsets;
using Steps = std::array<Offset, 4>;
using enum HumanTables::Mood;

// Looks up one row of a table by position. N is deduced from the table itself, so the bound
// follows when rows are added. The check has to come before the read, because operator[] of
// std::array does none of its own.
template <class Row, std::size_t N>
const Row& At(const std::array<Row, N>& rows, int index) {
    CheckIndex(index, N);
    return rows[index];
}

// --- Where the face sits on the body

constexpr StepOffsets Everywhere(Steps steps) {
    // The outer array has one entry for each facing, the inner one an offset for each step of the
    // pose.
    return {steps, steps, steps, steps};
}
// Facings 0 and 1 take the first list, 2 and 3 the second. A list may be shorter than four steps;
// the rest becomes {0, 0}, so a pose must not have more steps than its list gives.
constexpr StepOffsets Sides(Steps right, Steps left) {
    return {right, right, left, left};
}

// The face nods by one in turn. With the ends of WALK at 4, 8, 12 and 16, it moves every four
// frames.
constexpr StepOffsets face_walk_pos = Everywhere({{{0, -9}, {0, -8}, {0, -9}, {0, -8}}});
// The same nod as in plain walking, but one aside, mirrored for facings 2 and 3.
constexpr StepOffsets face_walkC_pos = Sides({{{1, -9}, {1, -8}, {1, -9}, {1, -8}}}, {{{-1, -9}, {-1, -8}, {-1, -9}, {-1, -8}}});
constexpr StepOffsets face_get_pos = Sides({{{0, -8}, {1, -8}, {0, -8}}}, {{{0, -8}, {-1, -8}, {0, -8}}});
// Here facings 1 and 2 go together, and 0 mirrors 3. Sides pairs 0 with 1 and 2 with 3, so it
// cannot build this table.
constexpr StepOffsets face_sit_pos = {Steps{{{1, -8}, {1, -8}}}, Steps{{{0, -9}, {0, -9}}}, Steps{{{0, -9}, {0, -9}}},
                                      Steps{{{-1, -8}, {-1, -8}}}};
constexpr StepOffsets face_cheer_pos = Everywhere({{{0, -8}, {0, -9}, {0, -8}}});
// With the ends 0, 6 and 9 of CLERK_BOW, the face is at (3, -7) for six frames and back at (0, -8)
// for three; x is -3 for facings 2 and 3.
constexpr StepOffsets face_c_bow_pos = Sides({{{0, -8}, {3, -7}, {0, -8}}}, {{{0, -8}, {-3, -7}, {0, -8}}});
constexpr StepOffsets face_c_clean_pos = Sides({{{0, -8}, {1, -8}}}, {{{0, -8}, {-1, -8}}});
// The reverse order of cleaning: the face is aside in the first step and back in the second.
constexpr StepOffsets face_c_cook_pos = Sides({{{1, -8}, {0, -8}}}, {{{-1, -8}, {0, -8}}});
constexpr StepOffsets face_c_barker_pos = Everywhere({{{0, -8}}});
// CLERK_BARKER_GOODS uses set 16 with frame 1, as the second step of CHEER does, and there the
// face is at -9 too. Whoever moves one should look at the other.
constexpr StepOffsets face_c_barker_goods_pos = Everywhere({{{0, -9}}});
// Paired like the sitting pose, 1 with 2 and 0 mirroring 3, with the nod of walking.
constexpr StepOffsets face_bicycle_move_pos = {
    Steps{{{-2, -17}, {-2, -16}, {-2, -17}, {-2, -16}}}, Steps{{{0, -19}, {0, -18}, {0, -19}, {0, -18}}},
    Steps{{{0, -19}, {0, -18}, {0, -19}, {0, -18}}}, Steps{{{2, -17}, {2, -16}, {2, -17}, {2, -16}}}};

// --- The poses, in the order of SEB_H_*. The first step of reaching and bowing never shows.

constexpr std::array<HumanTables::Mood, 4> Always(HumanTables::Mood mood) {
    return {mood, mood, mood, mood};
}

// A row is found by its position alone, so a new pose goes to the same place here as in the enum.
// The ends add up and are exclusive: {6, 12} shows step 0 in frames 0 to 5 and step 1 in 6 to 11.
// Each row needs at least one step and a last end above 0, since GetAnimeIndex divides by it.
// CLERK_BOW names two moods for three steps; the third is then zero, which FACE_FRAMES reads as
// its first row, calm.
constexpr std::array<HumanTables::Pose, HumanTypes::SEB_H_END> POSES = {{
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

// One row for each mood, one column for each facing. The rows must keep the order of Mood, as the
// mood itself is the index. Glad in facing 2, for example, gives 13.
constexpr std::array<std::array<std::int8_t, FACINGS>, HumanTables::MOOD_END> FACE_FRAMES = {{
    {0, 8, 9, 1},     // calm
    {4, 12, 13, 5},   // glad
    {2, 10, 11, 3},   // sad, and the open mouth of who eats
    {6, 14, 15, 7},   // bowed
    {16, 18, 19, 17}, // surprised
}};

// --- Bubbles

constexpr int ALWAYS = HumanTables::BubbleKind::ALWAYS;

// Each row repeats its id so that the assertion below can compare it with its place. A row holds
// from one to seven texts, and the blanks around them are part of the text.
constexpr std::array<HumanTables::BubbleKind, HumanTables::CF_ID_END> BUBBLES = {{
    {HumanTables::CF_ID_BARKER, ALWAYS, 30, {" お得だよ! ", " ようこそ! ", " いらっしゃい ", " 寄ってみて! "}},
    {HumanTables::CF_ID_BARKER_SALE, ALWAYS, 30, {" お得だよ! ", " いかが! "}},
    {HumanTables::CF_ID_BARKER_INSTORE, ALWAYS, 30, {" いかがですか ", " ご覧下さい ", " いらっしゃい "}},
    {HumanTables::CF_ID_BARKER_SALE_INSTORE, ALWAYS, 30, {" はいかが! ", " がオススメ "}},
    {HumanTables::CF_ID_BARKER_NOTICE, ALWAYS, 10, {" ! ", " !! "}},
    {HumanTables::CF_ID_BARKER_NOTICE2, ALWAYS, 10, {" ! ", " !! "}},
    {HumanTables::CF_ID_GREETING, ALWAYS, 30, {" こんにちは ", " いらっしゃい "}},
    {HumanTables::CF_ID_GREETING_BOW, ALWAYS, 30, {" ありがとう "}},
    {HumanTables::CF_ID_GUEST_TALKWAIT, 50, 30, {" ｷｮﾛｷｮﾛ "}},
    {HumanTables::CF_ID_GUEST_TALKWAIT_GUEST, 50, 30, {" ふぅ… ", " ひと休み… "}},
    {HumanTables::CF_ID_GUEST_TALK1, ALWAYS, 30, {" あのぉ… ", " えーと… "}},
    {HumanTables::CF_ID_GUEST_TALK2, ALWAYS, 30, {" なるほど ", " ふむふむ ", " がんばります! "}},
    {HumanTables::CF_ID_GUEST_TALK1_C, ALWAYS, 30, {" はーい ", " どうしました ", " なんでしょう "}},
    {HumanTables::CF_ID_GUEST_TALK2_C, ALWAYS, 30, {" 楽しい! ", " わいわい "}},
    {HumanTables::CF_ID_GUEST_TALK1_G, ALWAYS, 30, {" ごにょごにょ ", " 実は… "}},
    {HumanTables::CF_ID_GUEST_TALK2_G, ALWAYS, 30, {" なるほど ", " ふむふむ ", " へー "}},
    {HumanTables::CF_ID_GUEST_TALK1_GG, ALWAYS, 30, {" こんにちは ", " おっ! ", " 久しぶり! "}},
    {HumanTables::CF_ID_GUEST_TALK2_GG, ALWAYS, 30, {" 楽しいね ", " これがね… ", " おもしろい "}},
    {HumanTables::CF_ID_GUEST_TALK1_2, ALWAYS, 30, {" 実は… ", " なにかな? "}},
    {HumanTables::CF_ID_GUEST_TALK2_2, ALWAYS, 30, {" なるほど ", " ふむふむ ", " なかなか "}},
    {HumanTables::CF_ID_GUEST_TALK1_2C, ALWAYS, 30, {" はーい ", " そうか ", " なんでしょう "}},
    {HumanTables::CF_ID_GUEST_TALK2_2C, ALWAYS, 30, {" むむむ ", " 楽しいね ", " おもしろい "}},
    {HumanTables::CF_ID_GUEST_SEE_HUGE, ALWAYS, 30, {" でっかい! ", " おお! ", " わんだふる ", " 素晴らしい… "}},
    {HumanTables::CF_ID_GUEST_SEE_PAINTING, ALWAYS, 30, {" いいね ", " おお! ", " わんだふる ", " 素晴らしい… ", " 芸術だ "}},
    {HumanTables::CF_ID_GUEST_SEE_STONE, ALWAYS, 30, {" いいね ", " おお! ", " わんだふる ", " 素晴らしい… ", " 感動した! "}},
    {HumanTables::CF_ID_GUEST_SEE_GLASS, ALWAYS, 30, {" いいね ", " おお! ", " わんだふる ", " 素晴らしい… ", " ふむふむ "}},
    {HumanTables::CF_ID_MCLASS_RECRUIT, 200, 30, {" いらっしゃい "}},
    {HumanTables::CF_ID_MCLASS_DANCE, 200, 30, {" いかがですか ", " はい! ", " ほいっ! "}},
    {HumanTables::CF_ID_NOTICE, ALWAYS, 10, {" ! ", " !! "}},
    {HumanTables::CF_ID_CLERK_STOCK, 1500, 20, {" せっせ ", " 補充しよう ", " 空きがある "}},
    {HumanTables::CF_ID_CLERK_REST, ALWAYS, 30, {" ふー ", " よいしょ ", " ひと休み ", " くー "}},
    {HumanTables::CF_ID_CLERK_REGI, 4000, 20, {" まいどあり! "}},
    {HumanTables::CF_ID_CLERK_IDLY, 15, 30, {" がんばるぞ ", " なにしよう ", " えーと "}},
    {HumanTables::CF_ID_CLERK_LOOK, 3000, 30, {" きょろきょろ ", " むむむ ", " ふむふむ "}},
    {HumanTables::CF_ID_CLERK_CLEAN, 3000, 30, {" ごしごし ", " るんるん "}},
    {HumanTables::CF_ID_CLERK_RECOVER, ALWAYS, 30, {" ひと休み… ", " ふぅ ", " ふむふむ ", " りらっくす "}},
    {HumanTables::CF_ID_NOTRETURN, ALWAYS, 30, {" 帰れない… "}},
    {HumanTables::CF_ID_REGI_RETURN,
     ALWAYS,
     30,
     {" ほくほく ", " ほっこり ", " るんるん ", " 帰ろう ", " またね ", " よかった ", " どうも "}},
    {HumanTables::CF_ID_REGI_GO, ALWAYS, 30, {" るんるん ", " 楽しみ! "}},
    {HumanTables::CF_ID_PASSER_USESHELF1, ALWAYS, 30, {" 寄ろうかな "}},
    {HumanTables::CF_ID_PASSER_USESHELF2, ALWAYS, 30, {" むむむ "}},
    {HumanTables::CF_ID_PASSER_USESHELF3, ALWAYS, 30, {" … "}},
    {HumanTables::CF_ID_CLERK_SHOTAGE_MATERIAL, 5000, 30, {" 材料がない… "}},
    {HumanTables::CF_ID_TABLE_FULL, 5000, 30, {" 満席か… ", " 混んでるなぁ "}},
    {HumanTables::CF_ID_USE_EMPTYSHELF, 3000, 30, {" 空だ… ", " 何もない… "}},
    {HumanTables::CF_ID_ORDER_SHUTTER, 10, 30, {" 早すぎた… ", " ワクワク ", " まだかな… "}},
    {HumanTables::CF_ID_WAIT_COOK, 10, 30, {" お腹すいた ", " 楽しみだ "}},
    {HumanTables::CF_ID_GO_REGI, 1500, 30, {" ﾚｼﾞに行こう "}},
    {HumanTables::CF_ID_SATISFACT, 1500, 30, {" 満足! "}},
    {HumanTables::CF_ID_ORDER_INSHOP, 10, 30, {" 並ぼっと ", " まだかな… "}},
}};
// With less_equal, two equal ids also count as unsorted, so the ids must strictly rise. As many
// rising ids as CF_ID_END, all from 0 to below it, leave no gap: each equals its index. Swapped or
// doubled rows stop the build.
static_assert(std::ranges::is_sorted(BUBBLES, std::ranges::less_equal(), &HumanTables::BubbleKind::id),
              "each kind stands at the place of its id");

} // namespace

// Unlike the faces built with Sides, the two sides are not mirrored: x is -1 on one and -6 on the
// other. Only two steps are given; between them y goes from -13 to -15.
const StepOffsets HumanTables::HAVEOBJ_POS_RESTOBJ00_TEACUP = Sides({{{-1, -13}, {-1, -15}}}, {{{-6, -13}, {-6, -15}}});

const HumanTables::Pose& HumanTables::GetPose(int anime) {
    return At(POSES, anime);
}

// As the ends add up, the last one in use is the length of a round: 16 for WALK, 10 for GET.
// Entries after it are filler and not read.
int HumanTables::GetPoseLength(int anime) {
    const Pose& pose = GetPose(anime);
    return pose.ends[pose.steps - 1];
}

// Turns a running frame count into a step, and the pose repeats without end. SIT_EAT at frame 20:
// 20 % 12 is 8, not below 6 but below 12, so step 1. GET at frame 10 starts again at 0, which is
// not below its first end 0, so it also gives step 1.
int HumanTables::GetAnimeIndex(int anime, int frame) {
    const Pose& pose = GetPose(anime);
    const int inRound = frame % GetPoseLength(anime);
    // The first end above the frame wins, which is right only while the ends of a row never fall.
    for (int step = 0; step < pose.steps; ++step)
        if (inRound < pose.ends[step]) return step;
    // Not reached: the remainder is below the last end, so the loop has returned by then.
    return 0;
}

// Both indices are checked, first the mood for its row, then the facing within it.
int HumanTables::GetFaceFrame(Mood mood, int direct) {
    return At(At(FACE_FRAMES, mood), direct);
}

// The id serves directly as the index, with no search; the assertion on the order of BUBBLES makes
// that right.
const HumanTables::BubbleKind& HumanTables::GetBubbleKind(int id) {
    return At(BUBBLES, id);
}

} // namespace lumistra
