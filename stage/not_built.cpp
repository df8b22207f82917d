#include "stage/tutorial_control.h"

// What others ask of this folder before it is built: nothing is done.

void TutorialControl::Open() {}
void TutorialControl::Close() {}
