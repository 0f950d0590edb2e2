#pragma once
// Somebody of the town who may become its mayor: names, faces and clothes.

namespace lumistra {

struct Townsperson {
    static constexpr int NAMES = 6; // of each gender

    static const char* NameOf(int gender, int index); // to be translated
    static int DrawName();                            // an index, never the last one
    static int DrawFace(int gender);
    static int DrawBody(int gender);
};

} // namespace lumistra
