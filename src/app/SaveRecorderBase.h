#pragma once
// What the form manager needs of the game's recorder of saves: it holds the saves back during each update.

#include "core/Ref.h"

namespace lumistra {

class SaveRecorderBase {
public:
    SaveRecorderBase() { objectInstance_ = this; }
    virtual ~SaveRecorderBase() {
        if (objectInstance_ == this) objectInstance_ = nullptr;
    }
    SaveRecorderBase(const SaveRecorderBase&) = delete;

    static Ptr<SaveRecorderBase> GetInstance() { return objectInstance_; }

    virtual void Lock() = 0;
    virtual void Unlock(bool forced) = 0;
    // An update failed half-way: gives the lock up, and what was reserved is not written.
    virtual void DropReserved() = 0;

private:
    inline static Ptr<SaveRecorderBase> objectInstance_;
};

} // namespace lumistra
