#pragma once

// What the server tells along with its replies: balances, new mail, mission progress, a new access token.
void ListenToPushes();  // the first call counts
