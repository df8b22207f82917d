#pragma once

// Who may begin a play, and who pays for it.
struct StartGate {
  bool isInTutorial = false;  // the first plays are free
  bool isArena = false;
  bool hasHeadphone = false;
  bool hasAdvertisement = false;  // one can be watched in place of a headphone

  bool IsOpen() const { return isInTutorial || hasHeadphone || hasAdvertisement; }
  bool AsksForAdvertisement() const { return hasAdvertisement && !hasHeadphone && !isArena; }
};
