#pragma once
// Does something at the end of a scope, however it is left:
//
//     g.PushFont(SMALL);
//     const Finally end{[&] { g.PopFont(); }};

namespace lumistra {

template <class Function>
struct Finally {
    Function function;
    ~Finally() { function(); }
};

} // namespace lumistra
