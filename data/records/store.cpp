/*
 * Holds the tables that tie the JSON keys of the store's pages, products and offers to struct
 * members. The store bases build on one another: IStoreAsset has amounts and selling period,
 * IOrderedStoreAsset adds the order, and two further bases add a price in game money or real
 * money. A product names the base it needs, often together with StoreCell for its looks, and adds
 * its own keys. Each table is built at the first call of its Fields() and shared afterwards, so it
 * does not depend on the order in which source files are initialised.
 */
#include "data/records/store.h"

#include "data/marks.h"

// The dates come from ITiming, which is not named as a template argument. Each record with a
// period therefore lists them itself and picks its own keys: sellStartAt here, startAt in
// CashPurchaseEventData, saveStartAt in PointRewardData.
const JsonFields& IStoreAsset::Fields() {
  static const JsonFields list = jsonFields<IStoreAsset, IAsset>({
      {"quantity",      &IStoreAsset::quantity     },
      {"bonusQuantity", &IStoreAsset::bonusQuantity},
      {"sellStartAt",   &IStoreAsset::timeStartAt  },
      {"sellEndAt",     &IStoreAsset::timeEndAt    }
  });
  return list;
}

// The key orderIndex fills the member index. StoreMenuData and StoreHomeData use the same key but
// have a member called orderIndex, so search by key when following a value from the data.
const JsonFields& IOrderedStoreAsset::Fields() {
  static const JsonFields list = jsonFields<IOrderedStoreAsset, IStoreAsset>({
      {"orderIndex", &IOrderedStoreAsset::index}
  });
  return list;
}

// The price is added at this level and not in IOrderedStoreAsset because its type differs: whole
// int32_t amounts for game money, a double for real money.
const JsonFields& IOrderedStoreGameMoneyAsset::Fields() {
  static const JsonFields list = jsonFields<IOrderedStoreGameMoneyAsset, IOrderedStoreAsset>({
      {"price", &IOrderedStoreGameMoneyAsset::price}
  });
  return list;
}

// targetDevice and analyticsPrice are optional, so code has to check that they are there before it
// reads them. price is a plain double, and an absent one cannot be told from 0.
const JsonFields& IOrderedStoreRealMoneyAsset::Fields() {
  static const JsonFields list = jsonFields<IOrderedStoreRealMoneyAsset, IOrderedStoreAsset>({
      {"sku",            &IOrderedStoreRealMoneyAsset::sku           },
      {"targetDevice",   &IOrderedStoreRealMoneyAsset::targetDevice  },
      {"price",          &IOrderedStoreRealMoneyAsset::price         },
      {"analyticsPrice", &IOrderedStoreRealMoneyAsset::analyticsPrice}
  });
  return list;
}

// pointRewardID is a string marked CodesOf, so one menu entry can refer to several PointRewardData
// records. The banners have separate keys for KR and US and carry the plain Media::Image mark,
// where the pictures of StoreCell use Media::ImageByLanguage.
const JsonFields& StoreMenuData::Fields() {
  static const JsonFields list = jsonFields<StoreMenuData, IAsset>({
      {"unLock", &StoreMenuData::unLock},
      {"tabGroup", &StoreMenuData::tabGroup},
      {"orderIndex", &StoreMenuData::orderIndex},
      {"tabGroupName", &StoreMenuData::tabGroupName, TextCode()},
      {"tabName", &StoreMenuData::tabName, TextCode()},
      {"storeType", &StoreMenuData::storeType},
      {"badgeIcon", &StoreMenuData::badgeIcon},
      {"pointRewardID", &StoreMenuData::pointRewardID, CodesOf("PointRewardData")},
      {"bannerContentsKR", &StoreMenuData::bannerContentsKR, Url(Media::Image)},
      {"bannerContentsUS", &StoreMenuData::bannerContentsUS, Url(Media::Image)},
      {"timeStartAt", &StoreMenuData::timeStartAt},
      {"timeEndAt", &StoreMenuData::timeEndAt}
  });
  return list;
}

// StoreMenuID and LinkedStore both refer to StoreMenuData, but just LinkedStore is optional: a
// banner may have no linked store, and that has to be checked before the code is looked up.
const JsonFields& StoreHomeData::Fields() {
  static const JsonFields list = jsonFields<StoreHomeData, IAsset>({
      {"orderIndex", &StoreHomeData::orderIndex},
      {"StoreMenuID", &StoreHomeData::StoreMenuID, CodeOf("StoreMenuData")},
      {"LinkedStore", &StoreHomeData::LinkedStore, CodeOf("StoreMenuData")},
      {"bannerContentsKR", &StoreHomeData::bannerContentsKR, Url(Media::Image)},
      {"bannerContentsUS", &StoreHomeData::bannerContentsUS, Url(Media::Image)},
      {"timeStartAt", &StoreHomeData::timeStartAt},
      {"timeEndAt", &StoreHomeData::timeEndAt}
  });
  return list;
}

// This is a part of a product and no asset, so it names no base. Products combine it with a store
// base or IAsset. Its keys differ from those of the store bases, and a new key here should keep to
// that, or one name would stand for two members of the same product.
const JsonFields& StoreCell::Fields() {
  static const JsonFields list = jsonFields<StoreCell>({
      {"storeMenuID", &StoreCell::storeMenuID, CodeOf("StoreMenuData")},
      {"productImage", &StoreCell::productImage, Url(Media::ImageByLanguage)},
      {"productBgImage", &StoreCell::productBgImage, Url(Media::ImageByLanguage)},
      {"productName", &StoreCell::productName, TextCode()},
      {"productDescription", &StoreCell::productDescription, TextCode()},
      {"badgeIconType", &StoreCell::badgeIconType},
      {"sizeType", &StoreCell::sizeType},
      {"descriptionType", &StoreCell::descriptionType},
      {"buyCount", &StoreCell::buyCount},
      {"analyticsData", &StoreCell::analyticsData}
  });
  return list;
}

// Two bases work together: the real money base brings sku, price and order, StoreCell brings page,
// pictures and texts. What is left for this table is the currency and the icon.
// CashPurchaseEventData refers to these records through diamondStoreCode.
const JsonFields& DiamondStoreData::Fields() {
  static const JsonFields list = jsonFields<DiamondStoreData, IOrderedStoreRealMoneyAsset, StoreCell>({
      {"currencyCode", &DiamondStoreData::currencyCode},
      {"paymentIcon", &DiamondStoreData::paymentIcon, IconCode()}
  });
  return list;
}

// Some keys are the same as in StoreCell, but that is not a base here, so they are listed again. A
// change to the table of StoreCell does not reach this one. The texts are plain int32_t here,
// where StoreCell has them optional.
const JsonFields& CashPurchaseEventData::Fields() {
  static const JsonFields list = jsonFields<CashPurchaseEventData, IAsset>({
      {"productImage", &CashPurchaseEventData::productImage, Url(Media::ImageByLanguage)},
      {"paymentCategory", &CashPurchaseEventData::paymentCategory},
      {"diamondStoreCode", &CashPurchaseEventData::diamondStoreCode, CodeOf("DiamondStoreData")},
      {"buyCount", &CashPurchaseEventData::buyCount},
      {"startAt", &CashPurchaseEventData::timeStartAt},
      {"endAt", &CashPurchaseEventData::timeEndAt},
      {"productName", &CashPurchaseEventData::productName, TextCode()},
      {"productDescription", &CashPurchaseEventData::productDescription, TextCode()},
      {"productBgImage", &CashPurchaseEventData::productBgImage, Url(Media::ImageByLanguage)}
  });
  return list;
}

// The background has the key productBGImage here and productBgImage in StoreCell. Keys have to be
// spelt as in the data, so the two cannot be made alike in the code alone.
const JsonFields& FreeDiamondStoreData::Fields() {
  static const JsonFields list = jsonFields<FreeDiamondStoreData, IAsset>({
      {"index", &FreeDiamondStoreData::index},
      {"offerwallType", &FreeDiamondStoreData::offerwallType},
      {"productName", &FreeDiamondStoreData::productName, TextCode()},
      {"productSubtitle", &FreeDiamondStoreData::productSubtitle, TextCode()},
      {"productDescription", &FreeDiamondStoreData::productDescription, TextCode()},
      {"productImage", &FreeDiamondStoreData::productImage, Url(Media::ImageByLanguage)},
      {"productIconImage", &FreeDiamondStoreData::productIconImage, Url(Media::ImageByLanguage)},
      {"productBGImage", &FreeDiamondStoreData::productBGImage, Url(Media::ImageByLanguage)}
  });
  return list;
}

// eventCode is a string, and a product of an event has the text "1" in it, so compare it as text
// and not as a number.
const JsonFields& RhythmPointStoreData::Fields() {
  static const JsonFields list = jsonFields<RhythmPointStoreData, IOrderedStoreGameMoneyAsset, StoreCell>({
      {"eventCode", &RhythmPointStoreData::eventCode},
      {"paymentIcon", &RhythmPointStoreData::paymentIcon, IconCode()}
  });
  return list;
}

// The key itemCategory fills a plain int16_t of the same name here. In SpecialStoreData the same
// key fills paymentCategory, which is an enum.
const JsonFields& HeadphoneStoreData::Fields() {
  static const JsonFields list = jsonFields<HeadphoneStoreData, IOrderedStoreGameMoneyAsset, StoreCell>({
      {"eventCode", &HeadphoneStoreData::eventCode},
      {"itemCategory", &HeadphoneStoreData::itemCategory},
      {"paymentIcon", &HeadphoneStoreData::paymentIcon, IconCode()}
  });
  return list;
}

// Two keys differ from their members: product fills cardPackCode, and cardpackimage fills
// iconImage, which is an icon number and no picture address. description is a text of its own
// beside the productDescription that comes with StoreCell.
const JsonFields& CardStoreData::Fields() {
  static const JsonFields list = jsonFields<CardStoreData, IOrderedStoreGameMoneyAsset, StoreCell>({
      {"product", &CardStoreData::cardPackCode},
      {"paymentCategory", &CardStoreData::paymentCategory},
      {"cardpackimage", &CardStoreData::iconImage, IconCode()},
      {"description", &CardStoreData::description, TextCode()},
      {"eventCode", &CardStoreData::eventCode},
      {"paymentIcon", &CardStoreData::paymentIcon, IconCode()},
      {"paymentType", &CardStoreData::paymentType}
  });
  return list;
}

// The base is IAsset32, where other records in these tables build on IAsset. name is a string
// although it has a TextCode mark, unlike the numbers that texts have elsewhere. The key
// selectedCode fills iconExtra, a list of strings in which 0 means no icon, so an entry has to be
// checked before an icon is looked up.
const JsonFields& CardPackYearData::Fields() {
  static const JsonFields list = jsonFields<CardPackYearData, IAsset32>({
      {"name", &CardPackYearData::name, TextCode()},
      {"category", &CardPackYearData::category},
      {"themeList", &CardPackYearData::themeList, CodesOf("ThemeData")},
      {"selectedCode", &CardPackYearData::iconExtra, IconCode()}
  });
  return list;
}

// currentExpandCount places a record in the series of steps: one with 20 stands for the step that
// comes after 20 places were gained.
const JsonFields& CardInvenExpandStoreData::Fields() {
  static const JsonFields list = jsonFields<CardInvenExpandStoreData, IOrderedStoreGameMoneyAsset, StoreCell>({
      {"currentExpandCount", &CardInvenExpandStoreData::currentExpandCount},
      {"paymentCategory", &CardInvenExpandStoreData::paymentCategory},
      {"productSmallImage", &CardInvenExpandStoreData::productSmallImage},
      {"eventCode", &CardInvenExpandStoreData::eventCode},
      {"paymentIcon", &CardInvenExpandStoreData::paymentIcon, IconCode()}
  });
  return list;
}

// The store bases are not used, because quantity and bonusQuantity are optional here and there are
// two prices instead of one. Order, amounts and dates are therefore listed by hand, and a key
// added to IStoreAsset does not reach this table. StoreCell still brings the looks and buyCount.
const JsonFields& SpecialStoreData::Fields() {
  // The keys that end in {} belong to std::array members. payment, price and paymentIcon have two
  // slots each, so a change to the number of ways to pay touches all three. Each slot is optional
  // and may be empty.
  static const JsonFields list = jsonFields<SpecialStoreData, IAsset, StoreCell>({
      {"itemCategory", &SpecialStoreData::paymentCategory},
      {"itemDetailCode", &SpecialStoreData::itemDetailCode},
      {"orderIndex", &SpecialStoreData::index},
      {"description", &SpecialStoreData::description, TextCode()},
      {"payment{}", &SpecialStoreData::payment},
      {"price{}", &SpecialStoreData::price},
      {"quantity", &SpecialStoreData::quantity},
      {"bonusQuantity", &SpecialStoreData::bonusQuantity},
      {"productSmallImage", &SpecialStoreData::productSmallImage},
      {"inventory", &SpecialStoreData::inventory},
      {"parentsID", &SpecialStoreData::parentsID, CodeOf("SpecialStoreData")},
      {"sellStartAt", &SpecialStoreData::timeStartAt},
      {"sellEndAt", &SpecialStoreData::timeEndAt},
      {"onedaySell", &SpecialStoreData::onedaySell},
      {"paymentIcon{}", &SpecialStoreData::paymentIcon, IconCode()}
  });
  return list;
}

// linkData refers to further records of this same kind, so code that follows the links must be
// ready to come back to where it began. pointReward names a single PointRewardData, where the
// pointRewardID of a menu entry may name several.
const JsonFields& RecommendStoreData::Fields() {
  static const JsonFields list = jsonFields<RecommendStoreData, IOrderedStoreRealMoneyAsset, StoreCell>({
      {"description", &RecommendStoreData::description, TextCode()},
      {"liveThemePackageID", &RecommendStoreData::liveThemePackageID, CodeOf("LiveThemePackageData")},
      {"product", &RecommendStoreData::product},
      {"paymentCategory", &RecommendStoreData::paymentCategory},
      {"paymentType", &RecommendStoreData::paymentType},
      {"sellType", &RecommendStoreData::sellType},
      {"totalBuyCount", &RecommendStoreData::totalBuyCount},
      {"linkData", &RecommendStoreData::linkData, CodesOf("RecommendStoreData")},
      {"currencyCode", &RecommendStoreData::currencyCode},
      {"pointReward", &RecommendStoreData::pointReward, CodeOf("PointRewardData")},
      {"getPoint", &RecommendStoreData::getPoint},
      {"paymentIcon", &RecommendStoreData::paymentIcon, IconCode()},
      {"descriptionImage", &RecommendStoreData::descriptionImage, Url(Media::ImageByLanguage)},
      {"onedaySell", &RecommendStoreData::onedaySell}
  });
  // onedaySell changes the meaning of the buyCount from StoreCell: with a limit of 3, a player may
  // buy 3 a day when it is true and 3 in total when it is not.
  return list;
}

// pointColor has its opacity in the last two digits: FF000080 is red at about half opacity, since
// hexadecimal 80 is 128 of 255. A reader that expects the opacity first would get another colour.
const JsonFields& PointRewardData::Fields() {
  static const JsonFields list = jsonFields<PointRewardData, IAsset>({
      {"pointMaximum", &PointRewardData::pointMaximum},
      {"description", &PointRewardData::description, TextCode()},
      {"quantity", &PointRewardData::quantity},
      {"rewardName", &PointRewardData::rewardName, TextCode()},
      {"pointColor", &PointRewardData::pointColor},
      {"saveStartAt", &PointRewardData::timeStartAt},
      {"saveEndAt", &PointRewardData::timeEndAt}
  });
  return list;
}

// Take care with the texts: the key popupMessage fills the member description, while the key
// description fills detailDescription. Matching them by name would swap the message and the
// details.
const JsonFields& PopupStoreData::Fields() {
  // buyCount is a member of its own, as StoreCell is no base here, and its zero means something
  // else: not for sale, where 0 in StoreCell means no limit. Code shared by both has to tell them
  // apart.
  static const JsonFields list = jsonFields<PopupStoreData, IOrderedStoreRealMoneyAsset>({
      {"productImage", &PopupStoreData::productImage, Url(Media::ImageByLanguage)},
      {"popupSubject", &PopupStoreData::subject, TextCode()},
      {"popupMessage", &PopupStoreData::description, TextCode()},
      {"description", &PopupStoreData::detailDescription, TextCode()},
      {"printSight", &PopupStoreData::printSight},
      {"actionType", &PopupStoreData::actionType},
      {"actionCount", &PopupStoreData::actionCount},
      {"dayCount", &PopupStoreData::dayCount},
      {"analyticsData", &PopupStoreData::analyticsData},
      {"currencyCode", &PopupStoreData::currencyCode},
      {"buyCount", &PopupStoreData::buyCount},
      {"onedaySell", &PopupStoreData::onedaySell},
      {"userCheck", &PopupStoreData::userCheck},
      {"displayPeriod", &PopupStoreData::displayPeriod}
  });
  // PrintSight and ActionType count from 0, so INGAME and GAME_OVER are both 2. A value inserted
  // in the middle would shift the numbers of those after it.
  return list;
}

// This product builds on IAsset alone, since not every background has a price: price,
// paymentCategory and targetDevice are optional, and sellType 3 is free. The keys bgPrice and
// bgSku fill price and sku, which the real money products read from price and sku.
const JsonFields& LobbyBgStoreData::Fields() {
  static const JsonFields list = jsonFields<LobbyBgStoreData, IAsset>({
      {"lobbyBgID", &LobbyBgStoreData::lobbyBgID, CodeOf("LobbyBgData")},
      {"orderIndex", &LobbyBgStoreData::orderIndex},
      {"sellType", &LobbyBgStoreData::sellType},
      {"sellName", &LobbyBgStoreData::sellName, TextCode()},
      {"description", &LobbyBgStoreData::description, TextCode()},
      {"paymentCategory", &LobbyBgStoreData::paymentCategory},
      {"bgPrice", &LobbyBgStoreData::price},
      {"bgSku", &LobbyBgStoreData::sku},
      {"targetDevice", &LobbyBgStoreData::targetDevice},
      {"analyticsPrice", &LobbyBgStoreData::analyticsPrice},
      {"currencyCode", &LobbyBgStoreData::currencyCode},
      {"sellStartAt", &LobbyBgStoreData::timeStartAt},
      {"sellEndAt", &LobbyBgStoreData::timeEndAt},
      {"isLink", &LobbyBgStoreData::isLink},
      {"eventManagementID", &LobbyBgStoreData::eventManagementID, CodeOf("EventManagementData")},
      {"analyticsData", &LobbyBgStoreData::analyticsData},
      {"StoreMenuID", &LobbyBgStoreData::StoreMenuID, CodeOf("StoreMenuData")},
      {"isNonPurchasable", &LobbyBgStoreData::isNonPurchasable}
  });
  return list;
}

// The struct derives from IOrderedStoreGameMoneyAsset, but the table names no base, because the
// amount has the key value here and not quantity. Even code, the dates, the order and the price
// are therefore listed by hand. A key added to one of the store bases has to be added here as
// well.
const JsonFields& MyStoreData::Fields() {
  static const JsonFields list = jsonFields<MyStoreData>({
      {"code", &MyStoreData::code},
      {"value", &MyStoreData::quantity},
      {"bonusQuantity", &MyStoreData::bonusQuantity},
      {"sellStartAt", &MyStoreData::timeStartAt},
      {"sellEndAt", &MyStoreData::timeEndAt},
      {"orderIndex", &MyStoreData::index},
      {"price", &MyStoreData::price},
      {"productIcon", &MyStoreData::productIcon, IconCode()},
      {"icon", &MyStoreData::icon, IconCode()},
      {"descLocale", &MyStoreData::descLocale, TextCode()},
      {"productBgImage", &MyStoreData::productBgImage, Url(Media::ImageByLanguage)},
      {"productType", &MyStoreData::productType},
      {"paymentType", &MyStoreData::paymentType},
      {"bestProduct", &MyStoreData::bestProduct},
      {"goodsType", &MyStoreData::goodsType},
      {"grade", &MyStoreData::grade},
      {"limited", &MyStoreData::limited}
  });
  // goodsType starts as FixCard and not as None: the empty braces give 0, and as None is -1,
  // FixCard is 0, ProvidableItem 1 and RandomBox 2.
  return list;
}

// The three keys that end in {} belong to arrays of five slots each, so payment type, icon and
// price of a reset have the valid indexes 0 to 4. Their slots are not optional and start at 0.
// resetPrice is separate from the price that comes with the base.
const JsonFields& MyStoreInfoData::Fields() {
  static const JsonFields list = jsonFields<MyStoreInfoData, IOrderedStoreGameMoneyAsset>({
      {"resetPaymentType{}", &MyStoreInfoData::resetPaymentType},
      {"icon{}", &MyStoreInfoData::icon, IconCode()},
      {"resetPrice{}", &MyStoreInfoData::resetPrice},
      {"resetlimited", &MyStoreInfoData::resetlimited},
      {"descLocale", &MyStoreInfoData::descLocale, TextCode()},
      {"storeMenuID", &MyStoreInfoData::storeMenuID, CodeOf("StoreMenuData")}
  });
  return list;
}

// StoreCell is no base here, so page, pictures and texts are listed by hand. The pictures are
// marked Media::Image and not Media::ImageByLanguage as in StoreCell. artistPackID leads to the
// ArtistPackData with the voices and buttons.
const JsonFields& ArtistStoreData::Fields() {
  static const JsonFields list = jsonFields<ArtistStoreData, IOrderedStoreRealMoneyAsset>({
      {"storeMenuID", &ArtistStoreData::storeMenuID, CodeOf("StoreMenuData")},
      {"product", &ArtistStoreData::product},
      {"group", &ArtistStoreData::group, CodeOf("GroupData")},
      {"artistPackID", &ArtistStoreData::artistPackID, CodeOf("ArtistPackData")},
      {"badgeIconType", &ArtistStoreData::badgeIconType},
      {"paymentType", &ArtistStoreData::paymentType},
      {"currencyCode", &ArtistStoreData::currencyCode},
      {"productImage", &ArtistStoreData::productImage, Url(Media::Image)},
      {"productName", &ArtistStoreData::productName, TextCode()},
      {"description", &ArtistStoreData::description, TextCode()},
      {"descriptionImage", &ArtistStoreData::descriptionImage, Url(Media::Image)},
      {"analyticsData", &ArtistStoreData::analyticsData},
      {"isNonPurchasable", &ArtistStoreData::isNonPurchasable}
  });
  return list;
}

// The button keys are spelt differently from their members, such as UIMusicSeletBT for
// uiMusicSelectBtn. The key has to stay as the data spells it, while the member can be renamed
// freely.
const JsonFields& ArtistPackData::Fields() {
  static const JsonFields list = jsonFields<ArtistPackData, IAsset>({
      {"playType", &ArtistPackData::playType},
      {"artist", &ArtistPackData::artist, CodeOf("ArtistData")},
      {"voiceUse", &ArtistPackData::voiceUse},
      {"signatureUse", &ArtistPackData::signatureUse},
      {"UIReadyBT", &ArtistPackData::uiReadyBtn, Url(Media::Image)},
      {"UIStartBT", &ArtistPackData::uiStartBtn, Url(Media::Image)},
      {"UIMusicSeletBT", &ArtistPackData::uiMusicSelectBtn, Url(Media::Image)},
      {"voicePreview", &ArtistPackData::voicePreview, Url(Media::Sound)},
      {"voiceReady", &ArtistPackData::voiceReady, Url(Media::Sound)},
      {"voiceStart", &ArtistPackData::voiceStart, Url(Media::Sound)},
      {"voiceIngame", &ArtistPackData::voiceIngame, Url(Media::Sound)},
      {"voiceMiss", &ArtistPackData::voiceMiss, Url(Media::Sound)},
      {"voiceUltrarave", &ArtistPackData::voiceUltrarave, Url(Media::Sound)},
      {"voiceClear", &ArtistPackData::voiceClear, Url(Media::Sound)},
      {"voiceGameover", &ArtistPackData::voiceGameover, Url(Media::Sound)},
      {"voiceExit", &ArtistPackData::voiceExit, Url(Media::Sound)},
      {"voiceUpgrade", &ArtistPackData::voiceUpgrade, Url(Media::Sound)},
      {"voiceShop", &ArtistPackData::voiceShop, Url(Media::Sound)},
      {"voiceChallClear", &ArtistPackData::voiceChallClear, Url(Media::Sound)},
      {"voiceChallFailed", &ArtistPackData::voiceChallFailed, Url(Media::Sound)},
      {"voiceChallGameover", &ArtistPackData::voiceChallGameover, Url(Media::Sound)},
      {"voiceRetry", &ArtistPackData::voiceRetry, Url(Media::Sound)},
      {"voiceChallRetry", &ArtistPackData::voiceChallRetry, Url(Media::Sound)},
      {"voiceAttendance", &ArtistPackData::voiceAttendance, Url(Media::Sound)},
      {"voicePowerUp", &ArtistPackData::voicePowerUp, Url(Media::Sound)},
      {"voiceTierUp", &ArtistPackData::voiceTierUp, Url(Media::Sound)},
      {"voiceMissionClear", &ArtistPackData::voiceMissionClear, Url(Media::Sound)},
      {"voiceMusicSelect", &ArtistPackData::voiceMusicSelect, Url(Media::Sound)},
      {"voiceLobbyTouch", &ArtistPackData::voiceLobbyTouch, Url(Media::Sound)}
  });
  // The voices are lists of strings except voiceMusicSelect, which is one string with a JSON array
  // in it and has to be parsed before a voice can be picked. With three voices in a list, playType
  // 0 takes the first, 1 goes through them in turn and 2 takes any of the three.
  return list;
}
