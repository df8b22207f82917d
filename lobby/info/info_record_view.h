#pragma once
#include "content/types.h"
#include "ui/view.h"

// The songs whose scores count in the weekly league, and beside them those of the arena.
class InfoRecordView : public View {
 public:
  enum class EVENT : int32_t { MusicRecord, ArenaMusicRecord };  // with the slot's place

  struct Record {
    Shared<DownloadPath> albumPath;  // null: the slot is empty
    std::string name;
    int32_t score = 0;
  };
  struct Params {
    std::string header;
    std::vector<Record> slotParams;
    std::string totalScoreHeader;
    int32_t totalScore = 0;
    std::string arenaHeader;
    std::vector<Record> arenaSlotParams;
    std::string arenaTotalScoreHeader;
    int32_t arenaTotalScore = 0;
    bool isLobbyModeArena = false, isArenaButton = false;
  };
  struct Slot {
    Ref<RawImage> album;
    Ref<Label> name, score;
    Ref<Object> arrow;
    std::vector<Ref<Object>> objsEnable;  // shown while it is empty, and while it isn't
    GROUP_FIELDS(Slot, album, name, score, arrow, objsEnable)
  };

  Shared<Params> GetParam();  // its record with nothing in it but isLobbyModeArena
  using View::Refresh;
  void Refresh(const Shared<Params>&);
  size_t SlotCount() const { return slots.size(); }
  size_t ArenaSlotCount() const { return arenaSlots.size(); }
  float Height() const { return height; }
  const Ref<Object>& ArenaScoreButtonBase() const { return arenaScoreButtonBase; }

  void OnClickRecord(Ref<Object> button);
  void OnClickRecordMove(Ref<Object> arrow);  // "Button_Left" or "Button_Right": the other songs

  void whenDestroyed() override;
  float height = 588;
  Ref<Label> header, arenaHeader;
  std::vector<Slot> slots, arenaSlots;
  Shared<Texture> albumTexture;  // of an empty slot
  Ref<Label> totalScoreHeader, totalScore, arenaTotalScoreHeader, arenaTotalScore;
  std::vector<Ref<Button>> recordButtons, arenaRecordButtons;  // one for each slot
  Ref<Animation> rankingAnimation;
  Ref<Object> arenaScoreButtonBase;
  FIELDS(InfoRecordView, View, height, header, arenaHeader, slots, arenaSlots, albumTexture, totalScoreHeader,
         totalScore, arenaTotalScoreHeader, arenaTotalScore, recordButtons, arenaRecordButtons, rankingAnimation,
         arenaScoreButtonBase, OnClickRecord, OnClickRecordMove)

 private:
  Shared<Params> param_;
  void ShowSlots(std::vector<Slot>&, const std::vector<Ref<Button>>&, const std::vector<Record>&);
};

// A member of a group, to be chosen.
class InfoMyMemberView : public View {
 public:
  enum class EVENT : int32_t { SelectMember };

  struct Params {
    std::string memberHeader, buttonText, memberName;
    Shared<DownloadPath> background;
  };
  Shared<Params> GetParam();
  using View::Refresh;
  void Refresh(const Shared<Params>&);
  void OnSelect() { DoEvent(EVENT::SelectMember); }

  Ref<Label> memberHeader, buttonText, memberName;
  Ref<RawImage> background;
  FIELDS(InfoMyMemberView, View, memberHeader, buttonText, memberName, background, OnSelect)

 private:
  Shared<Params> param_;
};
