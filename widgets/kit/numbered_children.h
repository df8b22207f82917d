#pragma once
#include "foundation/types.h"

// The children that have a number for a name, in the order of the numbers. Others are left out.
std::vector<Ref<Object>> NumberedChildren(const Object&);
