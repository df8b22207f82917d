#pragma once
#include "app/ports/port.h"
#include "content/types.h"
#include "net/enums.h"

enum class VoiceType : int32_t;

// The voice of one artist, as the player bought it.
struct IVoicePack {
  virtual ~IVoicePack() = default;
  virtual bool VoiceUse() const = 0;  // it has clips
  virtual bool Purchased() const = 0;
  virtual std::vector<Shared<DownloadPath>> GetVoiceList(VoiceType) const = 0;
  virtual int32_t GetCurrentPlayVoiceResourceCode(VoiceType) = 0;  // the next clip: its index in that list
};

// What this folder asks of later ones, beside app/ports/.
namespace Ports {

inline Port<bool()> UserControl_IsOpened{"UserControl_IsOpened"};  // somebody is signed in
inline Port<Language()> UserControl_Language{"UserControl_Language", Language::enUS};
inline Port<int32_t()> UserControl_ArtistPackCode{"UserControl_ArtistPackCode", -1};
inline Port<bool()> ArtistPackDataControl_IsOpened{"ArtistPackDataControl_IsOpened"};
inline Port<bool()> ArtistPackDataControl_IsOnArtistPack{"ArtistPackDataControl_IsOnArtistPack"};
inline Port<Shared<IVoicePack>(int32_t code)> ArtistPackDataControl_Find{"ArtistPackDataControl_Find"};  // null: none

// --- Cards, as the reports of events count and name them.
inline Port<int32_t(CardGrade)> InventoryControl_CountOf{"InventoryControl_CountOf"};  // owned ones
inline Port<int32_t(int32_t card)> CardControl_IntensifyPercentage{"CardControl_IntensifyPercentage"};

inline Port<bool()> UserControl_IsAgeLimit{"UserControl_IsAgeLimit"};  // the player is older than 12
inline Port<void()> CardStoreControl_SortDisplayList{"CardStoreControl_SortDisplayList"};
inline Port<bool()> CardStoreControl_IsExistsFreeNormalCardPack{"CardStoreControl_IsExistsFreeNormalCardPack"};
inline Port<bool()> CardStoreControl_IsExistsFreePremiumCardPack{"CardStoreControl_IsExistsFreePremiumCardPack"};

}  // namespace Ports
