#pragma once
#include "settings/help_assist.h"

// The player has seen all that explains the screens: it doesn't open by itself any more.
inline void KnowAllHelp() {
  for (auto topic = 0; topic <= int(HelpControl::STATE::MusicBattle); ++topic)
    HelpAssist::MarkSeen(HelpControl::STATE(topic));
}
