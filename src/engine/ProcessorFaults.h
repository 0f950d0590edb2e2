#pragma once
// The last net under divisions: where the processor itself refuses one, the program goes on with an ArithmeticException, as
// Div and Mod would have thrown it.

namespace lumistra::engine {

class ProcessorFaults {
public:
    static void BecomeExceptions(); // for the whole process
};

} // namespace lumistra::engine
