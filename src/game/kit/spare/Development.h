#pragma once
// For developers only: values to try out while the game runs, and a list of objects that must be unlocked.

namespace lumistra {

struct Development {
    inline static int TEST_VALUE1 = 0, TEST_VALUE2 = 0, TEST_VALUE3 = 0;
    static void Test_update_45v1(); // key 4 lowers value 1 and key 5 raises it, and so on, in builds with Config::DEBUG_CMD
    static void Test_update_89v2();
    static void Test_update_23v3();
    static void Test_printOut();
    static void Proc_logOutKeyTenant(); // which kinds of objects must be unlocked
};

} // namespace lumistra
