/*
 * Ties the keys of the server's JSON to the members of the record structs. Each Fields() pairs a
 * key, on the left, with a pointer to a member, on the right, and hands out the finished list by
 * reference. A record that holds other records, alone, optional or in a vector, names just the
 * member that holds them; the inner keys stand in the inner record's own Fields(). Key and member
 * differ in name in places, so a member can be renamed while its quoted key has to stay as the
 * server writes it.
 */
#include "net/records.h"

const JsonFields& LeaderCard::Fields() {
  // A static local is built when control first gets here, and since C++11 one thread builds it
  // while others wait. The list thus doesn't depend on the start-up order of globals, and the
  // returned reference holds until the program ends.
  static const JsonFields list = jsonFields<LeaderCard>({
      {"c", &LeaderCard::cardID},
      {"g", &LeaderCard::grade },
      {"l", &LeaderCard::level }
  });
  return list;
}

// The key "profileImage" fills profileCode; SearchUserInfo has the same key for a member that kept
// the name. leaderCard is optional, so a player without one can be told from a card whose numbers
// are 0.
const JsonFields& User::Fields() {
  static const JsonFields list = jsonFields<User>({
      {"objectID",        &User::objectID       },
      {"nickname",        &User::nickname       },
      {"specialUserCode", &User::specialUserCode},
      {"userType",        &User::userType       },
      {"profileImage",    &User::profileCode    },
      {"leaderCard",      &User::leaderCard     }
  });
  return list;
}

const JsonFields& Player::Fields() {
  // User is passed as the base, so objectID, nickname and the rest of what User declares aren't
  // repeated in these rows. "equipedLobbyBgList" is spelled with one p in the key too; correcting
  // the string would break the match with the server.
  static const JsonFields list = jsonFields<Player, User>({
      {"channel",              &Player::channel             },
      {"language",             &Player::language            },
      {"tutorialStep",         &Player::tutorialStep        },
      {"cardInvenExpandCount", &Player::cardInvenExpandCount},
      {"maxCardInvenCount",    &Player::maxCardInvenCount   },
      {"diamond",              &Player::diamond             },
      {"freeDiamond",          &Player::freeDiamond         },
      {"rhythmPoint",          &Player::rhythmPoint         },
      {"freeRhythmPoint",      &Player::freeRhythmPoint     },
      {"headphone",            &Player::headphone           },
      {"freeHeadphone",        &Player::freeHeadphone       },
      {"nicknameChanger",      &Player::nicknameChanger     },
      {"lastHeadphoneCharge",  &Player::lastHeadphoneCharge },
      {"quarvCoin",            &Player::quarvCoin           },
      {"freeQuarvCoin",        &Player::freeQuarvCoin       },
      {"themeChanger",         &Player::themeChanger        },
      {"myLobbyBg",            &Player::myLobbyBg           },
      {"lastLogin",            &Player::lastLogin           },
      {"artistPack",           &Player::artistPack          },
      {"equipedLobbyBgList",   &Player::equipedLobbyBgList  },
      {"musicBattleCode",      &Player::musicBattleCode     }
  });
  return list;
}

// The odd spelling of "cardObejctID" is part of the format, so the member may be corrected but not
// the string. The members start at -1 rather than 0, and the grade is a plain number here, not a
// CardGrade as in Card.
const JsonFields& CardInfo::Fields() {
  static const JsonFields list = jsonFields<CardInfo>({
      {"cardObejctID", &CardInfo::cardObejctID},
      {"cardID",       &CardInfo::cardID      },
      {"cardGrade",    &CardInfo::cardGrade   },
      {"cardLevel",    &CardInfo::cardLevel   }
  });
  return list;
}

// CardInfo serves twice, as the optional repCardInfo and as the element of repThemeCardList, so a
// change to its keys reaches both.
const JsonFields& PlayerInfo::Fields() {
  static const JsonFields list = jsonFields<PlayerInfo>({
      {"uiColorTop",       &PlayerInfo::uiColorTop      },
      {"uiColorBottom",    &PlayerInfo::uiColorBottom   },
      {"repCardInfo",      &PlayerInfo::repCardInfo     },
      {"repThemeCode",     &PlayerInfo::repThemeCode    },
      {"repThemeCardList", &PlayerInfo::repThemeCardList},
      {"repLobbyBgCode",   &PlayerInfo::repLobbyBgCode  },
      {"stateMsg",         &PlayerInfo::stateMsg        }
  });
  return list;
}

// The members are optional except target, where an empty string has to stand for no value.
const JsonFields& StatisticsInfo::Fields() {
  static const JsonFields list = jsonFields<StatisticsInfo>({
      {"category",  &StatisticsInfo::category },
      {"type",      &StatisticsInfo::type     },
      {"target",    &StatisticsInfo::target   },
      {"value",     &StatisticsInfo::value    },
      {"updatedAt", &StatisticsInfo::updatedAt},
      {"endAt",     &StatisticsInfo::endAt    }
  });
  return list;
}

// Both numbers are optional: test them before use, since a player may come without a profile image
// or a weekly league.
const JsonFields& SearchUserInfo::Fields() {
  static const JsonFields list = jsonFields<SearchUserInfo>({
      {"objectID",       &SearchUserInfo::objectID      },
      {"profileImage",   &SearchUserInfo::profileImage  },
      {"leagueWeeklyID", &SearchUserInfo::leagueWeeklyID},
      {"nickname",       &SearchUserInfo::nickname      }
  });
  return list;
}

// "userID" and "localPassword" also occur in DisconnectResponse, but fill members of other names
// there.
const JsonFields& Authentication::Fields() {
  static const JsonFields list = jsonFields<Authentication>({
      {"userObjectID",  &Authentication::userObjectID },
      {"provider",      &Authentication::provider     },
      {"userID",        &Authentication::userID       },
      {"localPassword", &Authentication::localPassword}
  });
  return list;
}

// The player comes under "user". nickname, specialUserCode and userType stand beside it as well as
// inside it, as members of User; these rows fill the outer ones only, and nothing here keeps the
// two sets equal.
const JsonFields& LoginResponse::Fields() {
  static const JsonFields list = jsonFields<LoginResponse>({
      {"user",             &LoginResponse::player          },
      {"specialUserCode",  &LoginResponse::specialUserCode },
      {"nickname",         &LoginResponse::nickname        },
      {"authObjectID",     &LoginResponse::authObjectID    },
      {"createdAt",        &LoginResponse::createdAt       },
      {"userType",         &LoginResponse::userType        },
      {"playTimeTakeable", &LoginResponse::playTimeTakeable},
      {"playTimeStatus",   &LoginResponse::playTimeStatus  }
  });
  return list;
}

// Uses the keys of Authentication under other member names: "userID" becomes accountCode and
// "localPassword" becomes accessToken. The provider stays a plain int32_t, so comparing it with an
// AuthProvider may take a cast.
const JsonFields& DisconnectResponse::Fields() {
  static const JsonFields list = jsonFields<DisconnectResponse>({
      {"provider",      &DisconnectResponse::provider   },
      {"userID",        &DisconnectResponse::accountCode},
      {"localPassword", &DisconnectResponse::accessToken}
  });
  return list;
}

// The flag is a number, not a bool, and its member keeps the key's spelling with the underscore.
const JsonFields& CheckQuarvSSORewardEntity::Fields() {
  static const JsonFields list = jsonFields<CheckQuarvSSORewardEntity>({
      {"enable_reward", &CheckQuarvSSORewardEntity::enable_reward}
  });
  return list;
}

// This record is also the element of recentProvidedList and the optional provide of CardIntensify,
// so its keys have to suit both. context stays raw Json because no single struct fits what the
// different items put there.
const JsonFields& RecentProvide::Fields() {
  static const JsonFields list = jsonFields<RecentProvide>({
      {"tag",                &RecentProvide::tag               },
      {"item",               &RecentProvide::item              },
      {"quantity",           &RecentProvide::quantity          },
      {"context",            &RecentProvide::context           },
      {"providableItemCode", &RecentProvide::providableItemCode}
  });
  return list;
}

const JsonFields& RecentProvideWithEvents::Fields() {
  static const JsonFields list = jsonFields<RecentProvideWithEvents>({
      {"recentProvidedList", &RecentProvideWithEvents::recentProvidedList},
      {"effectedEvent",      &RecentProvideWithEvents::effectedEvent     }
  });
  return list;
}

// provideItem and quantity are optional because a message may carry no item; check both before
// showing or granting anything.
const JsonFields& Message::Fields() {
  static const JsonFields list = jsonFields<Message>({
      {"objectID",       &Message::objectID      },
      {"provideItem",    &Message::provideItem   },
      {"quantity",       &Message::quantity      },
      {"sender",         &Message::sender        },
      {"type",           &Message::type          },
      {"subject",        &Message::subject       },
      {"description",    &Message::description   },
      {"status",         &Message::status        },
      {"expiredAt",      &Message::expiredAt     },
      {"provideItemSub", &Message::provideItemSub},
      {"isLimited",      &Message::isLimited     }
  });
  return list;
}

// "category" fills paymentCategory. The count has 64 bits while the code has 32, so don't narrow
// the count to the code's type.
const JsonFields& ConsumableItemCount::Fields() {
  static const JsonFields list = jsonFields<ConsumableItemCount>({
      {"category", &ConsumableItemCount::paymentCategory},
      {"code",     &ConsumableItemCount::code           },
      {"count",    &ConsumableItemCount::count          }
  });
  return list;
}

// profileCode and bgCode are separate optionals, so either can be missing without looking like
// code 0.
const JsonFields& DuplicateItem::Fields() {
  static const JsonFields list = jsonFields<DuplicateItem>({
      {"objectID",    &DuplicateItem::objectID   },
      {"owner",       &DuplicateItem::owner      },
      {"profileCode", &DuplicateItem::profileCode},
      {"bgCode",      &DuplicateItem::bgCode     },
      {"createdAt",   &DuplicateItem::createdAt  }
  });
  return list;
}

const JsonFields& DuplicateItemCheck::Fields() {
  static const JsonFields list = jsonFields<DuplicateItemCheck>({
      {"isAvailableToPurchase", &DuplicateItemCheck::isAvailableToPurchase},
      {"items",                 &DuplicateItemCheck::items                }
  });
  return list;
}

// objectID and cardID are different numbers: the first has 64 bits and the second 32, so storing
// an objectID in an int32_t can cut it off.
const JsonFields& Card::Fields() {
  static const JsonFields list = jsonFields<Card>({
      {"objectID", &Card::objectID},
      {"energy",   &Card::energy  },
      {"score",    &Card::score   },
      {"level",    &Card::level   },
      {"cardID",   &Card::cardID  },
      {"grade",    &Card::grade   },
      {"isEquip",  &Card::isEquip },
      {"isLock",   &Card::isLock  },
      {"isPrism",  &Card::isPrism }
  });
  return list;
}

// card and provide are optional: look at intensifyResult first, and don't count on either of them
// being there.
const JsonFields& CardIntensify::Fields() {
  static const JsonFields list = jsonFields<CardIntensify>({
      {"intensifyResult", &CardIntensify::intensifyResult},
      {"card",            &CardIntensify::card           },
      {"provide",         &CardIntensify::provide        }
  });
  return list;
}

const JsonFields& CardBookCardData::Fields() {
  static const JsonFields list = jsonFields<CardBookCardData>({
      {"cardID",    &CardBookCardData::cardID   },
      {"grade",     &CardBookCardData::grade    },
      {"createdAt", &CardBookCardData::createdAt}
  });
  return list;
}

const JsonFields& CardBookThemePointData::Fields() {
  static const JsonFields list = jsonFields<CardBookThemePointData>({
      {"groupID",    &CardBookThemePointData::groupID   },
      {"themeID",    &CardBookThemePointData::themeID   },
      {"themePoint", &CardBookThemePointData::themePoint}
  });
  return list;
}

// The key "card" is singular but holds a list, cardList, whose elements are CardBookCardData and
// not Card; they have no objectID, level or flags.
const JsonFields& CardBookInfo::Fields() {
  static const JsonFields list = jsonFields<CardBookInfo>({
      {"card",            &CardBookInfo::cardList       },
      {"themePointList",  &CardBookInfo::themePointList },
      {"cardRewardCode",  &CardBookInfo::cardRewardCode },
      {"themeRewardCode", &CardBookInfo::themeRewardCode},
      {"totalBuff",       &CardBookInfo::totalBuff      }
  });
  return list;
}

// Three keys differ from their members: "liveThemeCard" is the card's number, not a nested record,
// so 12 there becomes cardID 12; "liveThemeSound" fills soundState and "liveThemeGif" fills
// videoState. The two states are optional, so a missing one differs from state 0.
const JsonFields& LiveThemeCard::Fields() {
  static const JsonFields list = jsonFields<LiveThemeCard>({
      {"objectID",       &LiveThemeCard::objectID    },
      {"liveThemeCard",  &LiveThemeCard::cardID      },
      {"isEquip",        &LiveThemeCard::isEquip     },
      {"isBackground",   &LiveThemeCard::isBackground},
      {"liveThemeSound", &LiveThemeCard::soundState  },
      {"liveThemeGif",   &LiveThemeCard::videoState  }
  });
  return list;
}

// The members begin with capitals but the keys don't. The grade is a plain int32_t, unlike the
// CardGrade in Card.
const JsonFields& FirstClearReward::Fields() {
  static const JsonFields list = jsonFields<FirstClearReward>({
      {"cardID", &FirstClearReward::CardID},
      {"level",  &FirstClearReward::Level },
      {"grade",  &FirstClearReward::Grade }
  });
  return list;
}

// "progressId" ends in a small d while "starPassID" ends in a capital one; JSON keys are matched
// by exact letters, so keep both as they are.
const JsonFields& MissionInfo::Fields() {
  static const JsonFields list = jsonFields<MissionInfo>({
      {"code",            &MissionInfo::code           },
      {"category",        &MissionInfo::category       },
      {"status",          &MissionInfo::status         },
      {"progress",        &MissionInfo::progress       },
      {"progressId",      &MissionInfo::progressId     },
      {"createdAt",       &MissionInfo::createdAt      },
      {"conditionScript", &MissionInfo::conditionScript},
      {"eventCode",       &MissionInfo::eventCode      },
      {"groupCode",       &MissionInfo::groupCode      },
      {"startedAt",       &MissionInfo::startedAt      },
      {"endedAt",         &MissionInfo::endedAt        },
      {"starPassID",      &MissionInfo::starPassID     }
  });
  return list;
}

// A fresh record has type 0, which is neither Picture (1) nor Video (2), and status 0, which is
// NotHave. Receivable is 1 and Have is 2, so an enumerator put in between would shift the numbers
// after it.
const JsonFields& MusicContentInfo::Fields() {
  static const JsonFields list = jsonFields<MusicContentInfo>({
      {"contentsCode", &MusicContentInfo::contentsCode},
      {"type",         &MusicContentInfo::type        },
      {"status",       &MusicContentInfo::status      },
      {"tabCode",      &MusicContentInfo::tabCode     }
  });
  return list;
}

const JsonFields& ARRewardStatus::Fields() {
  static const JsonFields list = jsonFields<ARRewardStatus>({
      {"contentsCode", &ARRewardStatus::contentsCode},
      {"status",       &ARRewardStatus::status      }
  });
  return list;
}

// "startAt" and "endAt" fill timeStartAt and timeEndAt. Either may be missing, so a notice can be
// open at one end; test each before comparing it with the clock.
const JsonFields& SimpleNotice::Fields() {
  static const JsonFields list = jsonFields<SimpleNotice>({
      {"code",         &SimpleNotice::code        },
      {"commentKR",    &SimpleNotice::commentKR   },
      {"commentEN",    &SimpleNotice::commentEN   },
      {"intervalTime", &SimpleNotice::intervalTime},
      {"isEnable",     &SimpleNotice::isEnable    },
      {"startAt",      &SimpleNotice::timeStartAt },
      {"endAt",        &SimpleNotice::timeEndAt   }
  });
  return list;
}

const JsonFields& StageStart::Fields() {
  static const JsonFields list = jsonFields<StageStart>({
      {"simpleNotice", &StageStart::simpleNotice},
      {"version",      &StageStart::version     }
  });
  return list;
}

// The codes of six kinds of store share one record with a single count. The short keys are easy to
// mix up: "hpStoreCode" fills headphonecode and "rpStoreCode" fills rythemcode.
const JsonFields& BuyCount::Fields() {
  static const JsonFields list = jsonFields<BuyCount>({
      {"cardpackStoreCode",  &BuyCount::cardpackcode },
      {"hpStoreCode",        &BuyCount::headphonecode},
      {"diamondStoreCode",   &BuyCount::diamondcode  },
      {"rpStoreCode",        &BuyCount::rythemcode   },
      {"specialStoreCode",   &BuyCount::specialcode  },
      {"recommendStoreCode", &BuyCount::recommendcode},
      {"buyCnt",             &BuyCount::buyCount     }
  });
  return list;
}

const JsonFields& LimitedBuyCount::Fields() {
  static const JsonFields list = jsonFields<LimitedBuyCount>({
      {"code",        &LimitedBuyCount::code       },
      {"remainCount", &LimitedBuyCount::remainCount}
  });
  return list;
}

// totalCount is text, so convert it before comparing: as strings, "10" sorts before "9".
const JsonFields& MembershipReward::Fields() {
  static const JsonFields list = jsonFields<MembershipReward>({
      {"code",       &MembershipReward::code      },
      {"product",    &MembershipReward::product   },
      {"totalCount", &MembershipReward::totalCount},
      {"lastUpdate", &MembershipReward::lastUpdate}
  });
  return list;
}

// themeList holds strings, whereas CardBookThemePointData has its themeID as a number; the two
// can't be compared directly.
const JsonFields& PointRewardInfo::Fields() {
  static const JsonFields list = jsonFields<PointRewardInfo>({
      {"pointDataCode", &PointRewardInfo::pointDataCode},
      {"point",         &PointRewardInfo::point        },
      {"isAvailable",   &PointRewardInfo::isAvailable  },
      {"grade",         &PointRewardInfo::grade        },
      {"themeList",     &PointRewardInfo::themeList    },
      {"category",      &PointRewardInfo::category     }
  });
  return list;
}

const JsonFields& PurchaseEventStatus::Fields() {
  static const JsonFields list = jsonFields<PurchaseEventStatus>({
      {"code",  &PurchaseEventStatus::code },
      {"count", &PurchaseEventStatus::count}
  });
  return list;
}

const JsonFields& ArtistPackContext::Fields() {
  static const JsonFields list = jsonFields<ArtistPackContext>({
      {"owner",          &ArtistPackContext::owner         },
      {"artistPackCode", &ArtistPackContext::artistPackCode},
      {"createdAt",      &ArtistPackContext::createdAt     }
  });
  return list;
}

const JsonFields& AvailablePopupStore::Fields() {
  static const JsonFields list = jsonFields<AvailablePopupStore>({
      {"storeCode", &AvailablePopupStore::storeCode},
      {"count",     &AvailablePopupStore::count    },
      {"endDate",   &AvailablePopupStore::endDate  }
  });
  return list;
}

// cardID is optional because an entry needn't be a card. The type is nested, so the member
// pointers need the full MyStoreInfo::MyStore name.
const JsonFields& MyStoreInfo::MyStore::Fields() {
  static const JsonFields list = jsonFields<MyStoreInfo::MyStore>({
      {"objectID",        &MyStoreInfo::MyStore::objectID       },
      {"cardID",          &MyStoreInfo::MyStore::cardID         },
      {"availableCount",  &MyStoreInfo::MyStore::availableCount },
      {"goodsType",       &MyStoreInfo::MyStore::goodsType      },
      {"myStoreDataCode", &MyStoreInfo::MyStore::myStoreDataCode}
  });
  return list;
}

const JsonFields& MyStoreInfo::Fields() {
  static const JsonFields list = jsonFields<MyStoreInfo>({
      {"infoDataCode", &MyStoreInfo::infoDataCode},
      {"storeList",    &MyStoreInfo::storeList   },
      {"resetCount",   &MyStoreInfo::resetCount  }
  });
  return list;
}
