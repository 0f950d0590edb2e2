#pragma once
// Base of components that exist once and stand under a name. A component lists its variables; a text among the program's
// resources may give them values, and those that are marked are handed to the properties of the same name, with their first
// letter large and without a "_" at the end:
//
//     struct ZelunSoundInterface : InterfaceBase<ZelunSoundInterface> { ... }; // the component "Sound"

#include "app/IApplication.h"
#include "core/Ref.h"
#include "services/TypeTable.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace lumistra {

class SceneComponent {
public:
    virtual ~SceneComponent() = default;

    void OnCreate();        // once, where the component wishes to be ready before its start
    static void StartNew(); // before each frame: those that have come since the last one

protected:
    virtual TypeInfo GetTypeInfo() = 0; // its variables and properties
    virtual void Init() { InitField(true); }
    void LoadSerializedObjects(); // lines "variable = value"; a wrong one is logged and passed over
    void InitField(bool onCreate);

    // By the names of the components.
    static std::map<std::string, std::unique_ptr<SceneComponent>>& Scene();
    static std::string NameOf(std::string_view type); // "ZelunSoundInterface": "Sound"

private:
    void Start();

    bool initialized_ = false, started_ = false;
};

template <class T>
class InterfaceBase : public SceneComponent {
public:
    static Ptr<IApplication> App() { return IApplication::GetCurrentApp(); }
    static std::string Name() { return NameOf(T::TYPE_NAME); }
    static bool Exist() { return Scene().contains(Name()); }
    // None, too, where another type has the name.
    static Ptr<T> GetInstance() { return Exist() ? Ptr<T>(dynamic_cast<T*>(Scene().at(Name()).get())) : nullptr; }
    static T& Instantiate() {
        if (!Exist()) Scene()[Name()] = std::make_unique<T>();
        return *GetInstance();
    }
};

} // namespace lumistra
