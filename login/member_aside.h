#pragma once

// Whatever is chosen at the title takes the place of the stored account, and a member's can't be chosen there. So it
// waits aside until he goes on with it, or until another player is signed in.
namespace MemberAside {

void Put();
bool IsThere();
void TakeBack();  // in place of what is stored now; nothing without one
void Forget();

}  // namespace MemberAside
