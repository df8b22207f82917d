#pragma once
#include "engine/engine.h"

// What the game needs of a browser inside it. The host hears "ls" when a page begins to load, "le" or "lecb" when it
// has loaded (lecb: one can go back), "lf" when it can't be, and the address of a link that speaks to the game.
struct IWebPage {
  virtual ~IWebPage() = default;
  virtual void LoadURL(const std::string&) = 0;
  virtual void SetVisibility(bool) = 0;
  virtual bool GetVisibility() const = 0;
  virtual void GoBack() = 0;

  struct Host {
    std::vector<std::string> channels;  // the queries that speak to the game hold one of these keys
    std::function<void(const std::string&)> message, error;
  };
};

// Shows texts and links of a page; scripts don't run. Goes with the object.
Ref<Component> MakePageView(Ref<Object> parent, IWebPage::Host);
