#pragma once
#include "engine/engine.h"

// The services for offerwalls. Their answers come on the main thread, never in the call that asked.

// Placements by name, and reports about the player.
struct ITrackingKit {
  struct Placement {
    std::string name;
    bool isContentAvailable = false;
  };
  struct Events {
    std::function<void(const Placement&)> requestSuccess, contentReady, contentShow, contentDismiss;
    std::function<void(const Placement&, const std::string& error)> requestFailure;
    std::function<void(bool isOk)> userID;
    // It wants the game to sell or give something, and waits until that is completed.
    std::function<void(const Placement&, const std::string& what, std::function<void()> completed)> gameRequest;
  };
  virtual ~ITrackingKit() = default;
  virtual void Connect(const std::string& key, Events) = 0;
  virtual bool IsConnected() const = 0;
  virtual void SetUserID(const std::string&) = 0;
  virtual void RequestContent(const std::string& placement) = 0;
  virtual void ShowContent(const std::string& placement) = 0;
};
ITrackingKit& TrackingKit();

// One page of offers, for the region that has it.
struct IPageWallKit {
  virtual ~IPageWallKit() = default;
  virtual void Listen(std::function<void()> pageClosed) = 0;
  virtual void SetUserID(const std::string&) = 0;
  virtual void OpenPage() = 0;
};
IPageWallKit& PageWallKit();
