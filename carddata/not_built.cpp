#include "carddata/select_group_assist.h"

// What others ask of this folder before it is built: nobody chooses cards.

void SelectGroupAssist::Open_Message(int64_t, bool, int32_t, PaymentCategory, CompleteCallback done) { done(false); }
