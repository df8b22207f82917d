#pragma once
#include "data/records/store.h"

// Voices and autographs of single artists, to be bought and used one at a time.
class ArtistPackDataControl {
 public:
  struct Data {
    Shared<ArtistPackData> model;

    int16_t Code() const { return model->code; }
    bool VoiceUse() const { return model->voiceUse; }
    bool SignatureUse() const { return model->signatureUse; }
  };

  static Shared<Data> Find(int16_t code);                 // null: there is no such pack
  static void ChangePurchased(int16_t code, bool state);  // the player owns it, or not
  static void EquipArtistPack(int16_t code, bool isEquip, bool skipToast, std::function<void(bool isOk)>);
};

// Brings what belongs to a pack onto the device.
class InstallArtistPackAssist {
 public:
  static void Open(int16_t code, std::function<void(bool isOk)>);
};
