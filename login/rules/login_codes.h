#pragma once
#include <cstdint>

// What follows when the server refuses a sign-in.
enum class AfterRefusal {
  Finish,         // whoever asked gets the code
  NoPlayer,       // the account is known, and nobody plays with it yet
  NoAccount,      // it isn't: not kept for the next start
  MakersFailed,   // the maker's account service doesn't answer: the player is told
  MakersRenewal,  // its token has to be renewed, then once more
  GoogleAgain,    // signed out there, and asked anew; so are the next two
  FacebookAgain,
  AppleAgain,
};

AfterRefusal AfterLogin(int32_t code);     // of a guest or member
AfterRefusal AfterLoginSNS(int32_t code);  // by an outside platform
