/*
 * Lists, for each struct in KeyVault, which JSON key fills which member. Each Fields() builds its
 * list in a function-local static on the first call and returns a reference to that same object
 * afterwards, so the lists cost nothing until they are asked for and stay valid while the program
 * runs. The structs nest: the list of KeyVault names the sections, and a section made of further
 * structs relies on their own Fields(). The quoted names have to match the data file, and the
 * compiler checks only the member beside them. A new setting therefore needs a member, an entry
 * here and a key in the data.
 */
#include "net/key_vault.h"

// One set of ad units. AdsData holds four members of this type, so an entry added here becomes a
// key in the android and iOS sets, dev and release alike.
const JsonFields& KeyVault::AdsData::ADUnitID::Fields() {
  static const JsonFields list = jsonFields<ADUnitID>({
      {"lobbyID",           &ADUnitID::lobbyID          },
      {"messageID",         &ADUnitID::messageID        },
      {"rewardID",          &ADUnitID::rewardID         },
      {"normalCardPackID",  &ADUnitID::normalCardPackID },
      {"premiumCardPackID", &ADUnitID::premiumCardPackID},
      {"gamePlayID",        &ADUnitID::gamePlayID       },
      {"cardRefreshID",     &ADUnitID::cardRefreshID    }
  });
  return list;
}

// The two mediation keys are plain texts, while the other four entries are objects whose keys come
// from ADUnitID::Fields(). The dev sets are listed as well, although the getters answer from the
// live Android one.
const JsonFields& KeyVault::AdsData::Fields() {
  static const JsonFields list = jsonFields<AdsData>({
      {"mediationAppKeyAndroid", &AdsData::mediationAppKeyAndroid},
      {"mediationAppKeyIOS",     &AdsData::mediationAppKeyIOS    },
      {"androidDev",             &AdsData::androidDev            },
      {"androidRelease",         &AdsData::androidRelease        },
      {"iOSDev",                 &AdsData::iOSDev                },
      {"iOSRelease",             &AdsData::iOSRelease            }
  });
  return list;
}

const JsonFields& KeyVault::WebClientIdData::Fields() {
  static const JsonFields list = jsonFields<WebClientIdData>({
      {"webClientID", &WebClientIdData::webClientID}
  });
  return list;
}

// The two numbers differ in width: musicAutoSync is an int16_t and can't hold a song code above
// 32767, while materialCardGroup has 32 bits.
const JsonFields& KeyVault::GameControlData::Fields() {
  static const JsonFields list = jsonFields<GameControlData>({
      {"musicAutoSync",     &GameControlData::musicAutoSync    },
      {"materialCardGroup", &GameControlData::materialCardGroup}
  });
  return list;
}

// These two belong together: manifestType selects how GetManifestURL() builds the address, and
// manifestHead is the text that goes with it. Changing one in the data usually means looking at
// the other.
const JsonFields& KeyVault::NetworkControlData::Fields() {
  static const JsonFields list = jsonFields<NetworkControlData>({
      {"manifestHead", &NetworkControlData::manifestHead},
      {"manifestType", &NetworkControlData::manifestType},
  });
  return list;
}

// The real and the dev keys are separate entries. CurrentAndroidKey() and CurrentIOSKey() return
// the real ones, so editing a dev key in the data changes nothing for their callers.
const JsonFields& KeyVault::OfferwallData::Fields() {
  static const JsonFields list = jsonFields<OfferwallData>({
      {"realAndroidKey", &OfferwallData::realAndroidKey},
      {"devAndroidKey",  &OfferwallData::devAndroidKey },
      {"realIOSKey",     &OfferwallData::realIOSKey    },
      {"devIOSKey",      &OfferwallData::devIOSKey     }
  });
  return list;
}

// The two keys of one platform are kept as a pair, so that CurrentKeyInfo() can hand both out with
// a single reference and they can't come from different sets.
const JsonFields& KeyVault::SecondOfferwallData::KeyInfo::Fields() {
  static const JsonFields list = jsonFields<KeyInfo>({
      {"appKey",  &KeyInfo::appKey },
      {"hashKey", &KeyInfo::hashKey}
  });
  return list;
}

// Each entry is an object with appKey and hashKey, as opposed to OfferwallData, where each entry
// is a text. CurrentKeyInfo() returns realAndroid.
const JsonFields& KeyVault::SecondOfferwallData::Fields() {
  static const JsonFields list = jsonFields<SecondOfferwallData>({
      {"devAndroid",  &SecondOfferwallData::devAndroid },
      {"realAndroid", &SecondOfferwallData::realAndroid},
      {"devIOS",      &SecondOfferwallData::devIOS     },
      {"realIOS",     &SecondOfferwallData::realIOS    }
  });
  return list;
}

// Both texts are stored with their {0} still in them. Whoever uses one has to fill it in first.
const JsonFields& KeyVault::LoginControlData::Fields() {
  static const JsonFields list = jsonFields<LoginControlData>({
      {"sequentialLoginEnter", &LoginControlData::sequentialLoginEnter},
      {"sequentialLoginLeave", &LoginControlData::sequentialLoginLeave}
  });
  return list;
}

const JsonFields& KeyVault::QuarvAccountAPIData::Fields() {
  static const JsonFields list = jsonFields<QuarvAccountAPIData>({
      {"apiHeader", &QuarvAccountAPIData::apiHeader}
  });
  return list;
}

// The addresses are templates and keep their placeholders here; the getters of ETCData return the
// finished ones. The order of {0} and {1} isn't the same for all: in registerURL the language is
// {1}, in the other four it is {0}. The four language flags are separate booleans, so the data can
// switch on several at once.
const JsonFields& KeyVault::ETCData::Fields() {
  static const JsonFields list = jsonFields<ETCData>({
      {"sequentialRequestHeader", &ETCData::sequentialRequestHeader},
      {"shortProjectName",        &ETCData::shortProjectName       },
      {"tosURL",                  &ETCData::tosURL                 },
      {"termsURL",                &ETCData::termsURL               },
      {"privacyURL",              &ETCData::privacyURL             },
      {"privacyPolicyURL",        &ETCData::privacyPolicyURL       },
      {"registerURL",             &ETCData::registerURL            },
      {"isArabicLanguage",        &ETCData::isArabicLanguage       },
      {"isTurkishLanguage",       &ETCData::isTurkishLanguage      },
      {"isChineseLanguage",       &ETCData::isChineseLanguage      },
      {"isJapaneseLanguage",      &ETCData::isJapaneseLanguage     }
  });
  return list;
}

const JsonFields& KeyVault::SelectGroupCardPackImageData::Fields() {
  static const JsonFields list = jsonFields<SelectGroupCardPackImageData>({
      {"selectGroupCardPack", &SelectGroupCardPackImageData::selectGroupCardPack}
  });
  return list;
}

// Two item codes, one for each kind of coin. Both are int16_t, so a code in the data must not
// exceed 32767.
const JsonFields& KeyVault::ProvidableItemCashQuarvCoinData::Fields() {
  static const JsonFields list = jsonFields<ProvidableItemCashQuarvCoinData>({
      {"quarvCoin",     &ProvidableItemCashQuarvCoinData::quarvCoin    },
      {"freeQuarvCoin", &ProvidableItemCashQuarvCoinData::freeQuarvCoin}
  });
  return list;
}

// deckInfoIndex is an int16_t beside the 32-bit cardMaxLevel, so the two don't accept the same
// range of values.
const JsonFields& KeyVault::RehearsalDeckSettingData::Fields() {
  static const JsonFields list = jsonFields<RehearsalDeckSettingData>({
      {"cardMaxLevel",  &RehearsalDeckSettingData::cardMaxLevel },
      {"deckInfoIndex", &RehearsalDeckSettingData::deckInfoIndex}
  });
  return list;
}

// memberArr takes a whole JSON list of numbers under one key. The step bounds are kept as texts
// such as "3-1", measure 3 and beat 1, and aren't split here; steps 2 to 5 each need both a start
// and an end entry.
const JsonFields& KeyVault::InGameTutorialData::Fields() {
  static const JsonFields list = jsonFields<InGameTutorialData>({
      {"musicCode",  &InGameTutorialData::musicCode },
      {"memberArr",  &InGameTutorialData::memberArr },
      {"step2Start", &InGameTutorialData::step2Start},
      {"step2End",   &InGameTutorialData::step2End  },
      {"step3Start", &InGameTutorialData::step3Start},
      {"step3End",   &InGameTutorialData::step3End  },
      {"step4Start", &InGameTutorialData::step4Start},
      {"step4End",   &InGameTutorialData::step4End  },
      {"step5Start", &InGameTutorialData::step5Start},
      {"step5End",   &InGameTutorialData::step5End  }
  });
  return list;
}

const JsonFields& KeyVault::SupportEmailAddressData::Fields() {
  static const JsonFields list = jsonFields<SupportEmailAddressData>({
      {"eMail", &SupportEmailAddressData::eMail}
  });
  return list;
}

const JsonFields& KeyVault::DeepLinkData::Fields() {
  static const JsonFields list = jsonFields<DeepLinkData>({
      {"appPageLink", &DeepLinkData::appPageLink}
  });
  return list;
}

// One server of the list. code is the number by which Find() and the other lookups are asked,
// whereas serverCode is the text that goes into addresses; mixing up the two keys in the data
// would upset both.
const JsonFields& KeyVault::ServerSetting::DataSet::Fields() {
  static const JsonFields list = jsonFields<DataSet>({
      {"name",         &DataSet::name        },
      {"code",         &DataSet::code        },
      {"serverCode",   &DataSet::serverCode  },
      {"isRealServer", &DataSet::isRealServer}
  });
  return list;
}

// The only key holds a list, each element of which is described by DataSet::Fields(). A further
// server thus needs a new element in the data and no change here.
const JsonFields& KeyVault::ServerSetting::Fields() {
  static const JsonFields list = jsonFields<ServerSetting>({
      {"serverList", &ServerSetting::serverList}
  });
  return list;
}

// The top level of the data file, with one key for each section. A new section needs an entry here
// besides its own Fields(), since this list is what ties its member to the file.
const JsonFields& KeyVault::Fields() {
  static const JsonFields list = jsonFields<KeyVault>({
      {"adsData",                         &KeyVault::adsData                        },
      {"webClientIdData",                 &KeyVault::webClientIdData                },
      {"gameControlData",                 &KeyVault::gameControlData                },
      {"networkControlData",              &KeyVault::networkControlData             },
      {"offerwallData",                   &KeyVault::offerwallData                  },
      {"secondOfferwallData",             &KeyVault::secondOfferwallData            },
      {"loginControlData",                &KeyVault::loginControlData               },
      {"quarvAccountAPIData",             &KeyVault::quarvAccountAPIData            },
      {"etcData",                         &KeyVault::etcData                        },
      {"selectGroupCardPackImageData",    &KeyVault::selectGroupCardPackImageData   },
      {"providableItemCashQuarvCoinData", &KeyVault::providableItemCashQuarvCoinData},
      {"rehearsalDeckSettingData",        &KeyVault::rehearsalDeckSettingData       },
      {"inGameTutorialData",              &KeyVault::inGameTutorialData             },
      {"supportEmailAddressData",         &KeyVault::supportEmailAddressData        },
      {"deepLinkData",                    &KeyVault::deepLinkData                   },
      {"serverSetting",                   &KeyVault::serverSetting                  }
  });
  return list;
}
