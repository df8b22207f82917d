#pragma once
#include "engine/std.h"

// Jobs on threads of their own. The program's end waits for them, so a file that is being written gets finished. Any
// thread.
namespace Background {

void Run(std::function<void()> job);  // an error of the job is logged
// Lets a job wait. False: the program ends, and the job should, too.
bool Sleep(std::chrono::milliseconds time);
void End();  // wakes the waiting jobs, then waits until every job has ended; called when the program quits

}  // namespace Background
