#pragma once
#include "rhythm/seq/chart.h"

// Null when anything in the file is wrong. Charts are downloaded, so nothing in them is trusted, and no memory is taken
// for what the file can't hold.
std::unique_ptr<Chart> ReadChart(std::string_view file);
