#pragma once

// Hands the downloaded configuration to the controls whose settings it changes. What it lacks stays as it is.
void ApplyConfig();
