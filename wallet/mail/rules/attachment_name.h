#pragma once
#include "net/enums.h"

// The text that names what a message brings, and what it is filled with.
struct AttachmentText {
  enum Filling { Plain, Quantity, SubAndQuantity } filling = Plain;
  int32_t code = 399;  // "a gift"
};
AttachmentText TextOfAttachment(PaymentCategory);

int32_t GradeIndexOf(std::string_view letter);  // "R": 0, "S": 1, "A": 2, "B": 3, else 4
