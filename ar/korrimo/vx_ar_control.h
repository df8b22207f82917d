#pragma once
#include "engine/engine.h"
#include "foundation/record.h"

// The table of the outside studio's AR contents, as it came with the game, and the pictures that start them. A part of
// the AR scene.
namespace korrimo {

class VXARControl : public Component {
 public:
  enum class ContentsType : int32_t { Video, Minigame, VideoCall };

  struct Data {
    int32_t Code = 0, GroupCode = 0;
    int32_t MemberCode = 0;  // from 1 on
    ContentsType ContentType{};
    std::string ARImagePath, ARVideoPath;
    std::vector<std::string> Context;  // of a call: the member's name and profile name
    static const JsonFields& Fields();
  };

  static Ref<VXARControl> Instance();  // null once the AR scene is left by its button
  static std::string_view NameOf(ContentsType);

  const std::vector<std::string>& ContentType() const { return contentType_; }  // in use, each once
  const Data* GetData(int32_t code) const;                                      // null: there is none
  const Data* GetDataForImage(std::string_view imageName) const;
  const std::vector<std::string>* GetContext(int32_t code) const;
  std::string GetVideoPath(int32_t code) const;  // empty: it has none
  int32_t GetMemberCount() const;
  struct Picture {
    std::string name;
    Shared<Texture> texture;
  };
  const std::vector<Picture>& GetTextures() const { return pictures_; }  // of all rows; without those that are missing
  static void MemberCodeSetting(std::vector<Data>&);                     // by the names of the pictures

  void OnCloseBtn();
  void whenCreated() override;
  void whenDestroyed() override;
  FIELDS(VXARControl, Component, OnCloseBtn)

 private:
  std::vector<Data> datas_;
  std::vector<Picture> pictures_;
  std::vector<std::string> contentType_;
  void Load();
};

}  // namespace korrimo
