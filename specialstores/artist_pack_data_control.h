#pragma once
#include "content/types.h"
#include "data/records/store.h"

// Voices and autographs of single artists, to be bought and used one at a time.
class ArtistPackDataControl {
 public:
  static inline bool IsOnArtistPack = false;  // they are sold at all

  struct Data {
    Shared<ArtistPackData> model;

    bool purchased = false;
    std::vector<Shared<DownloadPath>> VoiceResourcePrePathList() const;  // lines to try out before it is bought
    std::array<Shared<DownloadPath>, 3> ArtistSignaturePathList;         // on the buttons Ready, Start and Select song

    int16_t Code() const { return model->code; }
    bool VoiceUse() const { return model->voiceUse; }
    bool SignatureUse() const { return model->signatureUse; }
    bool IsInstalledAll() const;  // its files are on the device
  };

  static Shared<Data> Find(int16_t code);                                            // null: there is no such pack
  static Shared<Data> CurrentUsingArtistPack();                                      // null: none
  static void GetMyArtistPack(std::function<void(int32_t result)>);                  // which the player owns
  static void DownloadArtistPack(const Shared<Data>&, std::function<void()> ended);  // also when it failed
  static void ChangePurchased(int16_t code, bool state);                             // the player owns it, or not
  static void EquipArtistPack(int16_t code, bool isEquip, bool skipToast, std::function<void(bool isOk)>);
};

// Brings what belongs to a pack onto the device.
class InstallArtistPackAssist {
 public:
  static void Open(int16_t code, std::function<void(bool isOk)>);
};
