#pragma once

// What the bench "store" also prints: its screens.
void MeasureStoreWindow();
void MeasurePackPreview();
