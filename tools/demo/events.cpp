#include "data/records/event.h"
#include "data/records/star_pass.h"
#include "net/version.h"
#include "tools/demo/lobbies.h"
#include "tools/demo/names.h"

// The event hub: two events of each kind, one of them ending soon, and the season pass.
namespace demo {

namespace {

constexpr int tiers = 30;

struct Times {
  double start, end;  // in days from now
};
constexpr Times running{-5, 20}, endingSoon{-20, 1.25}, toCome{20, 50};

EventManagementData& addToHub(World& world, EventManagementType type, int16_t eventCode, const Times& times) {
  auto& event = world.add<EventManagementData>();
  int scene = std::min<int>(event.code, lobbies) % lobbies + 1;  // the last two passes aren't open at the same time
  auto& name = lobbyName(scene);
  auto image = [&](const char* part, int width, int height, const std::string& caption) {
    return world.images(fmt::format("event/{}_{}", event.code, part),
                        {width, height, {}, caption, Figure::Lobby, scene}, languageEndings);
  };
  event.eventType = type;
  event.eventNameLocale = textOf(world, name);
  event.helpDescLocale = world.text("기간 안에 참여하세요.", "Join before it ends.");
  event.eventCode = eventCode;
  event.eventImageMain = image("main", 480, 180, name.english);
  event.eventImageHead = image("head", 640, 120, name.english);
  auto tail = [&](const char* caption) {
    return Picture{640, 120, {}, caption, Figure::Lobby, event.code % lobbies + 1};
  };
  event.eventImageTail =
      world.images(fmt::format("event/{}_tail", event.code), tail("미션을 완료하고\n리듬 포인트를 받으세요"),
                   tail("Clear the missions\nand win rhythm points"));
  event.eventImageTailbg = world.images(fmt::format("event/{}_tail_background", event.code),
                                        {
                                            640, 360, {38, 44, 112, 255}
  },
                                        languageEndings);
  event.timeStartAt = world.at(times.start);
  event.timeEndAt = world.at(times.end);
  event.index = event.code;
  return event;
}

void addCollecting(World& world, int16_t code, const Times& times) {
  auto& event = addToHub(world, EventManagementType::COLLECT, code, times);
  event.eventItemEndAt = *event.timeEndAt + 3 * day;
  auto& boxes = world.add<CollectEventData>(code);
  boxes.itemLocale = world.text("이벤트 티켓", "Event ticket");
  boxes.eventDescLocale = world.text("플레이하고 티켓을 모으세요.", "Play and collect tickets.");
  boxes.titleLocale = event.eventNameLocale;
  boxes.descLocale1 = world.text("일반 상자", "General box");
  boxes.descLocale2 = world.text("프리미엄 상자", "Premium box");
  boxes.openItemValue1 = 5;
  boxes.openItemValue2 = 15;
  boxes.openItemCooltime2 = 4;
  boxes.openItemMaxcount = 5;
  boxes.openItemValue3 = 30;
  boxes.paymentItem = int32_t(PaymentCategory::DIAMOND);
  constexpr const char* drawings = "resources/textures/attendance.png";
  boxes.eventItemImage = world.file("event/ticket.png", cutOut(drawings, 302, 978, 128, 96));
  boxes.eventBgImage = world.file("event/boxes.png", cutOut(drawings, 2, 14, 1000, 512));
}

void addPass(World& world, int16_t code, const Times& times) {
  auto& pass = world.add<StarPassData>(code);
  pass.passMaxTier = tiers;
  pass.tierPrice = 30;
  pass.analyticsData = fmt::format("pass {}", code);
  pass.timeStartAt = world.at(times.start);
  pass.timeEndAt = world.at(times.end);
  addToHub(world, EventManagementType::STARPASS, code, times);

  int16_t diamond = world.icon("Diamond"), points = world.icon("Rhythm point");
  constexpr int16_t experience = 100;
  for (int16_t tier = 1; tier <= tiers; tier++) {
    auto& free = world.add<FreePassRewardData>();
    free.index = free.passTier = tier;
    free.starPassID = code;
    if (tier % 3 != 2) free.freePassitemIcon = points, free.freePassRewardQuantity = 100 * tier;
    free.passExperience = tier < tiers ? experience : 0;
    free.passCumulativeExperience = int16_t((tier - 1) * experience);

    auto& premium = world.add<PremiumPassRewardData>();
    premium.starPassID = code;
    premium.passTier = tier;
    premium.premiumPassQuantity = 5 + tier;
    premium.premiumPassitemIcon = diamond;
    premium.preview = tier % 10 == 0;
    if (premium.preview)
      premium.previewImage =
          world.images(fmt::format("event/pass_{}", tier),
                       {320, 240, {}, fmt::format("Tier {}", tier), Figure::Lobby, tier / 10}, languageEndings);
  }
  auto& product = world.add<StarPassStoreData>(code);
  product.passName = world.text("스타 패스", "Star pass");
  product.description = world.text("프리미엄 보상을 받으세요.", "Opens the premium rewards.");
  product.productImage = world.images("event/pass", {480, 320, {}, "Star pass", Figure::Lobby, 4}, languageEndings);
  product.currencyCode = "KRW";
  product.analyticsData = pass.analyticsData;
  product.starPassID = code;
  product.sku = fmt::format("vimbrel.starpass.{}", code);
  product.targetDevice = VersionControl::TargetDevice;  // passes for all devices are sold on none
  product.price = 9900;
  product.timeStartAt = pass.timeStartAt;
  product.timeEndAt = pass.timeEndAt;
}

}  // namespace

void addEvents(World& world) {
  addCollecting(world, 1, running);
  addCollecting(world, 2, toCome);
  constexpr std::pair<EventManagementType, Times> ofMissions[] = {
      {EventManagementType::MISSION,  running   },
      {EventManagementType::MISSION,  endingSoon},
      {EventManagementType::NEWBIE,   running   },
      {EventManagementType::NEWBIE,   toCome    },
      {EventManagementType::COMEBACK, running   },
      {EventManagementType::COMEBACK, endingSoon},
  };
  int16_t code = 10;
  for (auto& [type, times] : ofMissions) {
    auto& event = addToHub(world, type, ++code, times);
    bool isSpecial = type == EventManagementType::NEWBIE || type == EventManagementType::COMEBACK;
    if (type == EventManagementType::NEWBIE && times.start < 0) event.timeEndAt.reset();  // newcomers take their time
    addEventMissions(world, code, isSpecial);
  }
  addPass(world, 1, running);
  addPass(world, 2, {running.end + 2, 50});  // in between there is none
  addPass(world, 3, {-10, 3});
}

}  // namespace demo
