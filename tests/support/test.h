#pragma once
// What every test file has: the engine, its headless driver and GoogleTest.
#include <gtest/gtest.h>

#include "engine/drive.h"
#include "engine/engine.h"
