#pragma once
// What the windows from the question to the end of a training hand on to each other.

#include "game/frame/SubForm.h"
#include "world/company/Training.h"

namespace lumistra {

class TrainingWindow : public SubForm {
public:
    Training training_; // with itemData_ it is for that thing to wear, else for guestData_
};

} // namespace lumistra
