#pragma once
#include "content/types.h"
#include "data/records/cards.h"

// Pictures of the members of one group. No table of them is loaded, so nothing opens this and Find gives null.
class MemberControl {
 public:
  class Data {
   public:
    explicit Data(Shared<MemberData> row);
    Shared<MemberData> model;
    Shared<DownloadPath> LargeImagePath, ButtonImagePath, SignImagePath, EmptyLiveImagePath;
    Shared<DownloadPath> UIReadyBTPath, UIStartBTPath, UIMusicSelectBTPath;

    int16_t Code() const { return model->code; }
    std::string Name() const, Greeting() const, Profile() const;
    int32_t ProfileCode() const { return model->profileCode; }
    float voiceScriptPositionX() const { return model->voiceScrpitPositionX; }
    float voiceScriptPositionY() const { return model->voiceScrpitPositionY; }
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);
};
