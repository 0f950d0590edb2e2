#pragma once
// For developers only: values to try out while the game runs, and a list of objects that must be unlocked.

namespace lumistra {

struct Development {
    inline static int TEST_VALUE1 = 0, TEST_VALUE2 = 0, TEST_VALUE3 = 0; // changed by the keys that the names tell
    static void Test_update_45v1();
    static void Test_update_89v2();
    static void Test_update_23v3();
    static void Test_printOut();
    static void Proc_logOutKeyTenant(); // which kinds of objects must be unlocked
};

} // namespace lumistra
