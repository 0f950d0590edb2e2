/*
 * Saves settings in forked child processes and reads them in the parent, so the values must have
 * passed through what Save wrote and not through memory. The parent first touches the store after
 * both children have ended.
 */
#include "engine/KeyValueStore.h"

#include "engine/Files.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::engine {
namespace {

// What another run of the program does with its settings.
void InAnotherRun(void (*action)()) {
    const pid_t run = ::fork();
    if (run == 0) {
        action();
        // Leaves without destructors or exit handlers, which the child has inherited from the
        // parent, so nothing but Save can have written the settings.
        std::_Exit(0);
    }
    int status = 0;
    ::waitpid(run, &status, 0);
    EXPECT_EQ(status, 0);
}

TEST(KeyValueStore, KeepsWhatWasSaved) {
    const test::DataFolder folder;
    InAnotherRun([] {
        KeyValueStore::SetText("old", "x");
        KeyValueStore::Save();
    });
    InAnotherRun([] {
        KeyValueStore::DeleteAll();
        KeyValueStore::SetInt("number", -5);
        KeyValueStore::SetFloat("fraction", 0.1f);
        // Tab, newline and backslash could be taken for separators in a text format, so both the
        // key and the value contain them.
        KeyValueStore::SetText("a\tkey\\n", "two\nlines\\\t");
        KeyValueStore::SetText("empty", "");
        KeyValueStore::Save();
        KeyValueStore::SetInt("number", 6); // lost with the run
    });
    EXPECT_FALSE(KeyValueStore::Has("old"));
    EXPECT_EQ(KeyValueStore::GetInt("number", 1), -5);
    EXPECT_EQ(KeyValueStore::GetFloat("fraction"), 0.1f);
    EXPECT_EQ(KeyValueStore::GetText("a\tkey\\n"), "two\nlines\\\t");
    // An empty text is a stored value and does not fall back to the default.
    EXPECT_EQ(KeyValueStore::GetText("empty", "x"), "");

    EXPECT_EQ(KeyValueStore::GetText("missing", "x"), "x");
    EXPECT_EQ(KeyValueStore::GetInt("empty", 7), 7) << "a text is no number";
    KeyValueStore::Delete("number");
    EXPECT_FALSE(KeyValueStore::Has("number"));
}

} // namespace
} // namespace lumistra::engine
