#pragma once
#include "engine/std.h"

struct IDisposable {
  virtual ~IDisposable() = default;
  virtual void Dispose() = 0;
};

// What is open, by tag, so that a whole group is closed in one call: "Asset" the master tables, "Account" the player's
// tables from sign-in on, "Storage" those that a server reply filled. Any thread.
namespace DisposeMap {
void AddObject(const std::string& tag, std::shared_ptr<IDisposable>);
bool RemoveObject(const std::string& tag, const IDisposable&);  // its first registration; false when there is none
bool DisposeAllByTag(const std::string& tag);                   // first registered first; false for an unknown tag
void DisposeAll();
void Reset();  // forgets everything, disposes nothing
}  // namespace DisposeMap
