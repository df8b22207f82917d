#pragma once

// In the selection of songs, to somebody who wanted to play without a headphone left: tells of it, then opens the store
// that sells them.
void OfferHeadphones();
