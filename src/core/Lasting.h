#pragma once
// Static objects are made when they are first asked for and never destroyed, so that threads and objects which outlive main may
// still use them:
//
//     static State& state = Lasting(new State);

namespace lumistra {

template <class T>
T& Lasting(T* object) {
    return *object;
}

} // namespace lumistra
