#include "wallet/mail/message_control.h"

void MessageControl::Close() {}
