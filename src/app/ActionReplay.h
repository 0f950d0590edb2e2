#pragma once

namespace lumistra {

class FormBase;

// Records and repeats the player's input, for developers in the engine's editor. Not built yet.
class ActionReplay {
public:
    static void Create() {}
    static void Init() {}
    static void Start(const FormBase&) {}
    static void Restore() {}
};

} // namespace lumistra
