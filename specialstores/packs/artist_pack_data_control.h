#pragma once
#include "data/records/store.h"
#include "device/audio/voice_control.h"
#include "device/ports.h"
#include "foundation/collections/ordered_map.h"

// Voices and autographs of single artists. The player buys them, and uses one at a time.
class ArtistPackDataControl {
 public:
  static constexpr std::string_view CLASSNAME = "ArtistPackDataControl";
  static inline bool IsOnArtistPack = false;  // they are sold at all

  // A pack, by the voice's situation: each has its clips, and goes through them by itself.
  class Data : public IVoicePack {
   public:
    explicit Data(Shared<ArtistPackData> row);
    Shared<ArtistPackData> model;
    bool purchased = false;
    std::array<Shared<DownloadPath>, 3> ArtistSignaturePathList;  // on the buttons Ready, Start and Select song

    int16_t Code() const { return model->code; }
    int16_t PlayType() const { return model->playType; }
    int32_t Artist() const { return model->artist; }
    bool VoiceUse() const override { return model->voiceUse; }
    bool SignatureUse() const { return model->signatureUse; }
    bool Purchased() const override { return purchased; }

    using Paths = std::vector<Shared<DownloadPath>>;
    Paths GetVoiceList(VoiceType) const override;                       // none for what isn't spoken in
    int32_t GetCurrentPlayVoiceResourceCode(VoiceType) override;        // the clip to play now: its index in that list
    int16_t GetNextPlayIndex(VoiceType) const;                          // when they take turns; -1: not spoken in
    const Paths& VoiceResourcePrePathList() const { return preview_; }  // lines to try out before it is bought
    const Paths& VoiceResourcePathList() const;                         // the clips of all situations

    // --- Its files are on the device, as new as their addresses. Each call asks the disk.
    bool IsInstalledSign() const, IsInstalledVoice() const, IsInstalledAll() const;
    Paths SignatureFiles() const, VoiceFiles() const;  // what has to be there

   private:
    static constexpr size_t situations = 21;
    Paths preview_;
    mutable std::optional<std::array<Paths, situations>> clips_;
    mutable Paths allClips_;
    std::array<int16_t, situations> next_{};

    const std::array<Paths, situations>& Clips() const;
  };
  using Packs = OrderedMap<int16_t, Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static const Packs& Map();
  static Shared<Data> Find(int16_t code);        // null: there is no such pack
  static Shared<Data> CurrentUsingArtistPack();  // null: none

  static void GetMyArtistPack(std::function<void(int32_t result)>);                  // which the player owns
  static void DownloadArtistPack(const Shared<Data>&, std::function<void()> ended);  // also when it failed
  static void ChangePurchased(int16_t code, bool state);                             // the player owns it, or not
  static void EquipArtistPack(int16_t code, bool isEquip, bool skipToast, std::function<void(bool isOk)>);
};
