#pragma once
// Base of components that exist once and stand under a name. A component lists its variables; a text among the program's
// resources may give them values, which are handed to the properties of the same name, with their first letter large and
// without a "_" at the end:
//
//     struct ZelunLampInterface : InterfaceBase<ZelunLampInterface> { // the component "Lamp"
//         static constexpr const char* TYPE_NAME = "ZelunLampInterface";
//         TypeInfo GetTypeInfo() override {
//             const auto setWatts = [this](const std::any& value) { SetWatts(std::any_cast<int>(value)); };
//             return {"lumistra", TYPE_NAME, {Field("watts_", watts_)}, {{"Watts", {}, setWatts}}};
//         }
//         int watts_ = 0;
//     };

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
    void LoadSerializedObjects();  // lines "variable = value"; a wrong one is logged and passed over
    void InitField(bool onCreate); // hands over the variables whose turn is at the creation, or at the start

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
