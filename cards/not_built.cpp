#include "cards/change_group_assist.h"

// What others ask of this folder before it is built: nobody chooses a group.
void ChangeGroupAssist::Open(bool, std::function<void(bool, int32_t)> done) { done(false, -1); }
