#include "cards/card_look_assist.h"

void CardLookAssist::Open(Shared<CardItem>, Step, Step back) { back(); }
void CardLookAssist::OpenInfo(Shared<CardItem>, Step, Step closed) { closed(); }
