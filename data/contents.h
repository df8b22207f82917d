#pragma once
#include "engine/std.h"

// What lives on the master tables: the controls of all features, opened and closed in fixed orders. They register
// themselves (ports.h).

void OpenAssetContents();   // once the tables are loaded; also again, which replaces what was open
void CloseAssetContents();  // some stay open until they are opened again
void CloseAssetStorages();  // all master tables, shipped and downloaded

// False from the opening on, until UpdateNoticeControl has its notices from the server and says so here. The loading
// waits for it.
inline bool IsUpdateNoticeLoaded = false;
