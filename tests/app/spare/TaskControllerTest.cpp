// Scripted sequences: the frames of a timeline, chains beside a task, and a sequence that is saved in its middle.

#include "app/spare/TaskController.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

// The first number of each Id is also the index of its sign in DoTask.
const Id WALK(1, "Sequence", "WALK"), WAVE(2, "Sequence", "WAVE"), TALK(3, "Sequence", "TALK");

// Writes down who acts; a task ends after as many steps as its first number says.
class TaskControllerTest : public testing::Test {
protected:
    void DoTask(Task& task, bool& end) {
        // WALK writes W, WAVE writes h and TALK writes t.
        static constexpr const char* SIGNS[] = {"-", "W", "h", "t"};
        journal += SIGNS[task.Id.Value()];
        // Frame counts from 0, so a task with the number 2 ends in its step at Frame 1; with 0 it
        // still gets one step.
        end = task.Frame + 1 >= task[0];
    }
    TaskController::DoTaskDelegate Steps() {
        return [this](TaskController&, Task& task, bool& end) { DoTask(task, end); };
    }
    // Runs until the controller is empty and returns the signs, with a space behind each update.
    // The limit of 100 keeps a chain that never ends from hanging the test. Taking the journal
    // leaves it empty for the next call.
    std::string Play(TaskController& controller) {
        for (int frame = 0; frame < 100 && !controller.Empty(); ++frame) {
            controller.Update();
            journal += " ";
        }
        return std::exchange(journal, "");
    }

    std::string journal;
};

TEST_F(TaskControllerTest, ATimelineIsReadInSegments) {
    std::vector<int> starts, walks, ends;
    TaskController controller([&](TaskController&, Task& task, bool& end) {
        // The checks lay segments end to end: one of length 0 at the start, one of 10 steps, one
        // of 5. They are made in the same order in each step, and the task ends with the last
        // segment.
        TaskFrameChecker& at = task.FrameChecker();
        if (at.Check(0)) starts.push_back(task.Frame);
        if (at.Check(10)) walks.push_back(at);
        if (at.Check(5)) ends.push_back(task.Frame);
        end = at.IsFinished();
    });
    controller.Add(New<Task>(WALK));
    for (int frame = 0; frame < 30 && !controller.Empty(); ++frame) controller.Update();
    EXPECT_EQ(starts, std::vector{0});
    EXPECT_EQ(walks, (std::vector{0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
    EXPECT_EQ(ends, (std::vector{10, 11, 12, 13, 14}));
    EXPECT_TRUE(controller.Empty());
}

TEST_F(TaskControllerTest, ChainsRunBesideTheirTask) {
    TaskController controller(Steps());
    controller.Add(New<Task>(WALK, std::vector{2}));
    // What is added up to EndChilds goes into a chain beside WALK, the task added last. The total
    // of 2 therefore counts WALK and TALK, while SearchAll finds the two waves as well.
    controller.BeginChilds();
    controller.Add(New<Task>(WAVE, std::vector{1}));
    controller.Add(New<Task>(WAVE, std::vector{2}));
    controller.EndChilds();
    controller.Add(New<Task>(TALK, std::vector{1}));
    EXPECT_EQ(controller.GetTotal(), 2);
    EXPECT_EQ(controller.SearchAll(WAVE).size(), 2u);

    ByteArrayOutputStream saved;
    // Saved before the first step, so both controllers have the same sequence ahead of them. The
    // new one is given its own delegate.
    controller.Serialize(saved);
    TaskController later(Steps());
    ByteArrayInputStream stream(saved.ToByteArray());
    later.Deserialize(stream);
    const std::string played = Play(controller);
    // The t must be the last sign: a wave that still ran would write its h behind it.
    EXPECT_EQ(played.substr(played.size() - 2), "t ") << "it waits for the chains: " << played;
    EXPECT_EQ(Play(later), played);
}

TEST_F(TaskControllerTest, AStepMayChangeItsChain) {
    const auto play = [&](const std::function<void(TaskController&)>& change) {
        TaskController controller([&](TaskController& own, Task& task, bool& end) {
            // The change is made in the middle of WALK's own step. The task is used again after
            // it, so it must outlive even a Clear.
            if (task.Id == WALK.Value()) change(own);
            DoTask(task, end);
        });
        controller.Add(New<Task>(WALK, std::vector{1}));
        controller.Add(New<Task>(TALK, std::vector{1}));
        return Play(controller);
    };
    const Ref<Task> wave = New<Task>(WAVE, std::vector{2});
    // The insert puts the wave between WALK and TALK. It acts in the update in which WALK ends,
    // and TALK in the one in which the wave ends, hence "Wh ht ".
    EXPECT_EQ(play([&](TaskController& own) {
                  own.BeginInsert();
                  own.Add(wave);
              }),
              "Wh ht ");
    // WALK finishes its step and TALK never has a turn.
    EXPECT_EQ(play([](TaskController& own) { own.Clear(); }), "W ");
}

TEST_F(TaskControllerTest, LongChainsAreSaved) {
    constexpr int TASKS = 3000;
    TaskController controller(Steps()), later(Steps());
    // This task is there to be replaced: the total after reading is 3000, not 3001.
    later.Add(New<Task>(TALK));
    for (int i = 0; i < TASKS; ++i) controller.Add(New<Task>(WALK, std::vector{i}));
    ByteArrayOutputStream saved;
    controller.Serialize(saved);
    ByteArrayInputStream stream(saved.ToByteArray());
    later.Deserialize(stream);
    EXPECT_EQ(later.GetTotal(), TASKS);
    // Each task carries its position as its number, so the last one must have 2999.
    EXPECT_EQ((*later.Last())[0], TASKS - 1);
    later.Add(New<Task>(WAVE));
    EXPECT_EQ(later.GetTotal(), TASKS + 1) << "it comes behind those of the record";
}

} // namespace
} // namespace lumistra::test
