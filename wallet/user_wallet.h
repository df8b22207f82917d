#pragma once
#include "foundation/types.h"

// What the player can spend. The server's balances count: these follow them after each reply. Every change is announced
// on the event bus (event_keys.h), without a value.
namespace UserControl {

// --- Currencies: a paid and a free part, and both together. Spending takes the paid part first. False: it wasn't
// enough, and both parts are empty now, so ask for the balance before. Getting more is
//   SetFreeDiamond(Increased(FreeDiamond(), 50));  // rules/spending.h
int32_t Diamond(), PaidDiamond(), FreeDiamond();
void SetPaidDiamond(int32_t), SetFreeDiamond(int32_t);
bool DecreaseDiamond(int32_t amount);

int32_t RhythmPoint(), PaidRhythmPoint(), FreeRhythmPoint();
void SetPaidRhythmPoint(int32_t), SetFreeRhythmPoint(int32_t);
bool DecreaseRhythmPoint(int32_t amount);

int32_t QuarvCoin(), PaidQuarvCoin(), FreeQuarvCoin();
void SetPaidQuarvCoin(int32_t), SetFreeQuarvCoin(int32_t);
bool DecreaseQuarvCoin(int32_t amount);

int32_t Headphone(), PaidHeadphone(), FreeHeadphone();  // stamina
void SetPaidHeadphone(int32_t), SetFreeHeadphone(int32_t);
bool DecreaseHeadphone(int32_t amount);

// --- Headphones come back with time, as long as there are fewer than MaxRechagableHeadphone.
void UpdateHeadphone(bool forced);          // each frame. During a play only when forced
void UseHeadphone(int32_t headphoneCount);  // for a play. Throws InvalidOperation when there is none
TimeSpan HeadphoneRemainingTime();          // until the next one comes
int64_t HeadphoneRemainingTimeMs();
int64_t LastHeadphoneChargeMs();  // by the server's clock
void SetLastHeadphoneChargeMs(int64_t);

// --- Counted things.
int32_t NicknameChanger(), ThemeChanger();
void SetNicknameChanger(int32_t), SetThemeChanger(int32_t);
int32_t CardInvenMaxCount(), CardInvenExpandCount();  // cards that fit in, and how often room was bought
void SetCardInvenMaxCount(int32_t), SetCardInvenExpandCount(int32_t);
int32_t GetMaxExtendedInvenCount();  // cards that will fit in when all room is bought

// --- Settings, from the downloaded configuration.
inline int64_t HeadphoneChargeTermMs = 300'000;
inline int32_t MaxRechagableHeadphone = 5;
inline int32_t InitMaxCardInvenCount = 200;
inline int32_t MaxCardInvenExpandCount = 300;
inline int32_t NicknameChangeDiamondCost = 50;  // without a nickname changer
inline constexpr int32_t MaxHeadphone = 9999;   // gifts don't lead above it

}  // namespace UserControl
