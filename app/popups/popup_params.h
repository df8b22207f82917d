#pragma once
#include "engine/engine.h"

// What a popup shows. Popups that show more derive their own record from it. The opener may go on changing the record:
// an open popup looks at its present values.
struct PopupParams {
  std::string icon;   // "icon_fail": of notices, a picture of textures/notice
  std::string title;  // a part without text or picture is hidden, also below
  std::string message;
  std::vector<std::string> messageList;  // one for each message of the layout, in place of `message`

  Shared<Texture> imageTexture;
  Vec2 imageTextureScale{1, 1};
  bool imageTextureNativeSize = false;

  std::string btnOkText, btnCancelText;
  bool btnOkIsImage = false, btnCancelIsImage = false;  // the button is a picture, and shown without a text
  bool useBtnX = true;
  bool backBtnIsOk = false;  // else the back key counts as X
  bool backBtnLock = false;

  bool useBlind = false;  // darkens what lies behind it
  bool hideScene = true;  // or hides it
  bool foremost = false;  // in front of all others
  float contentsHeight = 0;
  bool recycle = true;  // may be used again when the same popup opens soon
  std::any extraData;   // the opener's own

  virtual ~PopupParams() = default;
};

// How a popup was closed.
struct PopupResult {
  bool isOk = false, isX = false;
  bool isUserAction = false;          // by a button, not by the back key or by code
  Ref<Button> button;                 // that one
  int32_t selectedButtonIndex = 0;    // in popups with several choices
  std::vector<std::string> userData;  // typed texts

  virtual ~PopupResult() = default;
  virtual void Clear() {  // keeps choice and texts
    isOk = isX = isUserAction = false;
    button = nullptr;
  }
};
