#pragma once
// How the lists compare their elements.

namespace lumistra {

// The same value or the same object; for references also equal objects, where their class defines that.
template <class T>
bool IsEqual(const T& a, const T& b) {
    if (a == b) return true;
    if constexpr (requires { a.Get(), bool(*a == *b); }) return a && b && *a == *b; // only references have Get
    return false;
}

} // namespace lumistra
