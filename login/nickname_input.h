#pragma once
#include "app/popups/input_popup.h"
#include "app/popups/notices/notice.h"

// The input of a nickname. It tells what is wrong with one while it is typed; one that the rules allow goes to `take`,
// which closes the input when the player has that name.
Shared<InputPopup::Params> NicknameInput(const ViewControl::Texts&, std::string placeHolder,
                                         std::function<void(Ref<InputPopup>)> take);
