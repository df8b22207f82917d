#include "data/records/help.h"

#include "data/records/account.h"
#include "tools/demo/guide_texts.h"
#include "tools/demo/lobbies.h"
#include "tools/demo/media.h"
#include "tools/demo/notices.h"

// What explains the game, and small things of players' profiles.
namespace demo {

namespace {

void addTopics(World& world) {
  constexpr struct {
    int16_t code, group;  // the code is a GuideType
    const char *korean, *english;
  } topics[] = {
      {0,  1, "게임 방법",   "How to play"     },
      {1,  2, "주간 리그",   "Weekly league"   },
      {2,  3, "인벤토리",    "Inventory"       },
      {3,  3, "카드 등급",   "Card grades"     },
      {4,  3, "레벨 업",     "Levels"          },
      {5,  3, "등급 업",     "Upgrades"        },
      {6,  4, "내 정보",     "My profile"      },
      {7,  4, "미션",        "Missions"        },
      {8,  4, "배경 상점",   "Background store"},
      {9,  4, "라이브 테마", "Live themes"     },
      {10, 3, "카드북",      "Card book"       },
      {11, 2, "나의 기록",   "My records"      },
      {12, 2, "월드 레코드", "World records"   },
      {13, 5, "일반 설정",   "General settings"},
      {14, 5, "사운드 설정", "Sound settings"  },
      {15, 5, "화면 설정",   "Visual settings" },
      {16, 3, "테마 선택",   "Choosing a theme"},
      {17, 2, "뮤직 배틀",   "Music battle"    },
      {21, 2, "빔브렐 리그", "Vimbrel league"  },
  };
  constexpr const char* groups[][2] = {
      {"플레이", "Play"       },
      {"경쟁",   "Competition"},
      {"카드",   "Cards"      },
      {"로비",   "Lobby"      },
      {"설정",   "Settings"   }
  };
  auto pageOf = [&](const auto& plan, int page, const char* korean, const char* english) {
    auto name = fmt::format("help/{}_{}", plan.code, page);
    bool isPlay = plan.code == 0 && page <= 2;  // these are drawn
    auto image = isPlay ? world.file(name + ".png", cutOut("tools/demo/guide.png", page - 1, 960))
                        : world.image(name, {720, 406, colorOf(plan.code), plan.english, Figure::Lobby,
                                             (plan.code + page) % lobbies + 1});
    return Json(Json::Object{
        {"image", image},
        {"description", world.text(korean, english)},
    });
  };
  for (auto& plan : topics) {
    auto& topic = world.add<HelpData>(plan.code);
    topic.group = plan.group;
    topic.groupName = world.text(groups[plan.group - 1][0], groups[plan.group - 1][1]);
    topic.tabTitle = topic.contentTitle = world.text(plan.korean, plan.english);
    topic.index = int16_t(100 - plan.code);  // what came last stands first
    if (plan.code == 0 || plan.code == 10) topic.index = 0;
    Json::Array pages;
    if (plan.code == 0) {
      pages = {pageOf(plan, 1, "노트(1)가 밝은 선(2)에 닿을 때 그 레인을 누르세요. 선에 가까울수록 점수가 높습니다.",
                      "When a note (1) reaches the bright line (2), touch its lane. The closer to the line, the higher "
                      "the score."),
               pageOf(plan, 2, "긴 노트(1)는 끝(2)이 선에 내려올 때까지 손가락을 떼지 마세요.",
                      "Hold a long note (1) with your finger until its end (2) has come down to the line."),
               pageOf(plan, 3, "노트를 놓치지 않으면 콤보가 이어집니다.", "Miss no note, and your combo goes on.")};
    } else {
      auto& texts = *std::ranges::find(guideTexts, plan.code, &GuideText::topic);
      for (int page = 1; page <= 2; page++)
        pages.push_back(pageOf(plan, page, texts.korean[page - 1], texts.english[page - 1]));
    }
    constexpr int16_t longest = 2, withOwnPictures = 13;
    if (plan.code == longest)
      pages.push_back(
          pageOf(plan, 3,
                 "그룹을 고르면 그 그룹의 카드만 보입니다. 카드를 길게 누르면 잠글 수 있고, 잠근 카드는 팔거나 "
                 "재료로 쓸 수 없습니다. 카드를 강화하면 점수가 오르고, 같은 테마의 카드를 모두 모으면 보너스가 "
                 "생깁니다. 자리가 모자라면 상점에서 늘릴 수 있습니다.",
                 "Choose a group to see its cards alone. Hold a card to lock it: locked cards can be neither "
                 "sold nor used up. Enhanced cards bring a higher score, and a theme whose cards you have all "
                 "brings a bonus on top. When you run out of space, you can get more of it in the store. "
                 "Cards that you don't need can be sold or used to enhance others."));
    topic.contentsKR = topic.contentsUS = Json(pages).text();
    if (plan.code == withOwnPictures) {
      for (auto& page : pages)
        page["image"] = world.image("help/13_english", {960, 541, colorOf(3), plan.english, Figure::Lobby, 4});
      topic.contentsUS = Json(pages).text();
    }
  }
}

// Popups that explain one thing: with no, one and two pictures.
void addPopupHelps(World& world) {
  int16_t group = world.icon("Group"), face = world.icon("Mission");
  for (int code = 1; code <= 5; code++) {
    auto& popup = world.add<PopupHelpData>(code);
    popup.titleLocale = world.text("도움말", "Help");
    popup.Image1 = {face, 0};
    popup.Image2 = {0, 0};
    popup.description = {world.text("화면을 눌러 보세요.", "Touch the screen."),
                         world.text("준비가 끝났습니다.", "You are ready.")};
  }
  auto rows = world.all<PopupHelpData>();
  auto &ofGroups = *rows[0], &ofCards = *rows[2];
  ofGroups.Image1 = {0, group, group};
  ofGroups.Image2 = {0, 0, face};
  ofGroups.description = {
      world.text("다른 플레이어에게 보일 사진을 고르는 곳입니다.",
                 "Here you choose the picture that other players see."),
      world.text("먼저 그룹을 고르세요.", "Choose a group first."),
      world.text("그다음 멤버를 고르면 그 사진이 보입니다.", "Then choose a member: that picture is yours.")};
  ofCards.Image1 = {face};
  ofCards.Image2 = {0};
  ofCards.description = {world.text("카드를 길게 누르면 자세히 볼 수 있습니다.", "Hold a card to see more of it.")};
}

void addSocial(World& world) {
  constexpr const char* colors[] = {"FFFFFF", "FFD24A", "7AE0FF"};
  for (int16_t type = 0; type < 3; type++) {  // SPECIAL_USER_TYPE
    auto& user = world.add<SpecialUserData>(type);
    user.nicknameColor = colors[type];
    if (type) user.imageCode = world.icon("Star");
    user.effectCode = int16_t(type + 1);
  }
  auto addCampaign = [&world](int16_t code, const std::vector<int32_t>& tags, const std::string& link) -> auto& {
    auto& campaign = world.add<ShareHashtagData>(code);
    campaign.HashtagCount = int16_t(tags.size());
    campaign.HashtagCode = toText(tags);
    campaign.MarketLocale = world.text("지금 플레이하세요!", "Play now!");
    campaign.MarketLink = link;
    return campaign;
  };
  int32_t name = world.text("#빔브렐", "#Vimbrel");
  addCampaign(1, {name, world.text("#리듬게임", "#RhythmGame")}, "http://127.0.0.1:8080/");
  auto& winter = addCampaign(2, {name, world.text("#윈터스테이지", "#WinterStage")}, "http://127.0.0.1:8080/winter");
  winter.timeStartAt = world.at(-1);
  winter.timeEndAt = world.at(6);

  auto& notice = world.add<UpdateNoticeData>(1);
  notice.targetLanguage = Language::enUS;
  notice.subject = "New songs";
  notice.description = "Today's release is here.";
  notice.image = world.image("notice/1", {640, 360, colorOf(8), "New songs", Figure::Lobby, 3});
  notice.timeStartAt = world.at(-1);
  notice.timeEndAt = world.at(6);
}

}  // namespace

void addHelp(World& world) {
  addTopics(world);
  addPopupHelps(world);
  addFullHelp(world);
  addNotices(world);
  addSocial(world);
}

}  // namespace demo
