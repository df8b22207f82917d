#pragma once
#include "engine/store.h"
#include "wallet/user_prefs.h"

// Numbers and choices that this device remembers:
//   if (GameControl::SelectedRehearsal() == Rehearsal::REHEARSAL)
//   GameControl::SelectedRehearsal.Set(Rehearsal::STANDARD);

template <class T>
struct PlayerPreference {  // of the player who is signed in
  const char* key;
  T byDefault{};

  T operator()() const { return T(UserControl::Prefs::GetInt(key, int32_t(byDefault))); }
  void Set(T value) const { UserControl::Prefs::SetInt(key, int32_t(value)); }
};

struct DeviceNumber {  // of all players
  const char* key;
  int32_t byDefault = 0;

  int32_t operator()() const { return engine::preferences().getInt(key, byDefault); }
  void Set(int32_t value) const { engine::preferences().setInt(key, value); }
};
