#pragma once
#include "engine/engine.h"

// What plays the outside services on this machine: advertisements, offerwalls, purchases, push messages, links into the
// game, and what a phone says of itself. Each has a name and a value that steers it, from the setting "standin.NAME" or
// from a test:
//   ./play --set standin.video=closed
//   StandIns::Set("video", "showError:no network");
// Main thread.
namespace StandIns {

void Set(std::string_view name, std::string_view value);  // throws for an unknown name or value
void Clear();                                             // back to the settings; forgets all calls

std::string Value(std::string_view name);
bool Is(std::string_view name, std::string_view value);
// Of "showError:no network", for "showError": "no network".
std::optional<std::string> Argument(std::string_view name, std::string_view word);
int32_t Number(std::string_view name, std::string_view word, int32_t otherwise);

// Throws when one of these settings names no stand-in, or a value that it doesn't know: before the game starts.
void Check(const std::map<std::string, std::string>& settings);

// --- What each was asked, for tests: "load lobby".
void Note(std::string_view name, std::string call);
const std::vector<std::string>& Calls(std::string_view name);

inline Event<std::string_view> Changed;  // that one has another value now

}  // namespace StandIns
