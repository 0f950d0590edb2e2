#pragma once
// Static objects are made when they are first asked for and never destroyed, so that threads and objects which outlive main may
// still use them:
//
//     constexpr auto& The = Only<State>;
//     The().count = 1;

namespace lumistra {

// The one object of a type that has no other. Owner tells those of a common type apart.
template <class T, class Owner = T>
T& Only() {
    static T& object = *new T;
    return object;
}

// For one that begins with a value: static State& state = Lasting(new State(value));
template <class T>
T& Lasting(T* object) {
    return *object;
}

} // namespace lumistra
