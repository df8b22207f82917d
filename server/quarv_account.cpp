#include "server/quarv_account.h"

#include "engine/web.h"
#include "foundation/string.h"
#include "server/account.h"
#include "server/card_book.h"
#include "server/cipher.h"
#include "server/manifest.h"
#include "server/pages.h"
#include "server/world.h"

namespace standin {

namespace {

enum Code {
  Ok = 200,
  BadID = -101,
  BadPassword = -102,
  BadEmail = -103,
  IDTaken = -104,
  EmailTaken = -105,
  WrongPassword = -106,
  NotSigningUp = -107,
  WrongCode = -109,
  NoSuchAccount = -112,
  NotConfirmed = -113,
  AccessTokenExpired = -114,
  RefreshTokenExpired = -115,
  UnknownToken = -116,
  NoSuchEmail = -117,
  NoSuchID = -119,
  SignedUpAlready = -120,
  CodeExpired = -121,
  BadParameter = -300,
  InvalidRequest = -400,
  WrongGrant = -404,
  WrongHeader = -406,
};

constexpr int64_t second = 1000, minute = 60 * second, day = 24 * 60 * minute;
constexpr int64_t accessSeconds = 3600, codeLasts = 10 * minute, refreshLasts = 30 * day;
constexpr size_t keptMails = 20, keptTokens = 32;
constexpr std::string_view home = "/account", devHome = "/account-dev";
constexpr std::string_view gamesPage = "/v1/page/games", passwordPage = "/v1/page/password";

std::string digestOf(std::string_view token) { return digest(token, "quarv"); }
std::string digestOf(const QuarvAccount& account, std::string_view secret) { return digest(secret, account.id); }

std::string lowered(std::string text) {
  std::ranges::transform(text, text.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
  return text;
}
std::string forPage(std::string_view text) {
  std::string safe;
  for (char c : text) safe += c == '<' ? "&lt;" : c == '>' ? "&gt;" : c == '&' ? "&amp;" : std::string(1, c);
  return safe;
}

// A member is missing, or something is another than the service expects.
struct Refusal {
  Code code;
  std::string what{};
};

struct Call {
  World& world;
  std::deque<QuarvService::Mail>& mails;
  bool isDev;
  Language language;  // of the pages
  Json given;         // the body, or the query's texts
  Json reply = Json::Object{};

  std::string_view home() const { return isDev ? devHome : standin::home; }
  std::string text(std::string_view name) const {
    auto value = given[name].as<std::string>();
    if (!value || value->empty()) throw Refusal{BadParameter, fmt::format("\"{}\" is missing", name)};
    return *value;
  }
  template <class T>
  T value(std::string_view name) const {
    auto value = given[name].as<T>();
    if (!value) throw Refusal{BadParameter, fmt::format("\"{}\" is missing", name)};
    return *value;
  }

  std::vector<QuarvAccount>& all() const { return world.players.quarvAccounts; }
  QuarvAccount* find(const std::function<bool(const QuarvAccount&)>& fits) const {
    auto found = std::ranges::find_if(all(), [&](auto& each) { return each.isDev == isDev && fits(each); });
    return found == all().end() ? nullptr : &*found;
  }
  QuarvAccount* withID(std::string_view id) const {
    return find([id](auto& each) { return lowered(each.id) == lowered(std::string(id)); });
  }
  QuarvAccount& withEmail() const {
    auto address = lowered(text("email"));
    auto found = find([&](auto& each) { return each.email == address; });
    return found ? *found : throw Refusal{NoSuchEmail};
  }
  QuarvAccount& withPassword(Code unknown = WrongPassword) const {
    auto id = text("id"), password = text("pass");
    auto account = withID(id);
    if (!account) throw Refusal{unknown};
    if (account->password != digestOf(*account, password)) throw Refusal{WrongPassword};
    return *account;
  }
  QuarvAccount& withToken(std::string_view name, bool renews) const {
    auto known = digestOf(text(name));
    for (auto& account : all())
      for (auto& token : account.tokens) {
        if (token.digest != known || token.renews != renews || account.isDev != isDev) continue;
        if (token.endsAt <= world.now()) throw Refusal{renews ? RefreshTokenExpired : AccessTokenExpired};
        return account;
      }
    throw Refusal{UnknownToken};
  }

  void mail(const QuarvAccount& to, Words subject, Words text, std::string code) const {
    mails.push_front({to.email, subject, text, std::move(code)});
    if (mails.size() > keptMails) mails.pop_back();
  }
  void mailCode(QuarvAccount& account) const {
    auto code = randomText(3);
    code[0] = char('0' + code[0] % 10);
    account.code = digestOf(account, code);
    account.codeEndsAt = world.now() + codeLasts;
    mail(account, {"인증 코드", "Your code"}, {"게임에 이 코드를 입력하세요:", "Type this code in the game:"}, code);
  }
  void hasGrant(std::string_view grant) const {
    if (text("grant_type") != grant) throw Refusal{WrongGrant};
  }
  bool isGranted(std::string_view grant) const { return text("grant_type") == grant; }
};

void createAccount(Call& call) {
  auto id = call.text("id"), password = call.text("pass");
  call.text("referrer");
  if (!StringExtension::IsValidID(id, 6, 20)) throw Refusal{BadID};
  if (!StringExtension::IsValidPassword(password, 8, 10, 20)) throw Refusal{BadPassword};
  if (call.withID(id)) throw Refusal{IDTaken};
  auto& account = call.all().emplace_back();
  account.isDev = call.isDev;
  account.id = id;
  account.password = digestOf(account, password);
}

void tellState(Call& call) {
  call.hasGrant("password");
  auto& account = call.withPassword(NoSuchID);
  Json data = Json::Object{
      {"step", account.step}
  };
  if (account.step == 1) {
    data["id"] = account.id;
    data["user_id"] = account.id;
    data["email"] = account.email;
    data["birth_year"] = account.birthYear;
    data["gender"] = account.gender;
    data["mailing"] = account.mailing;
  }
  call.reply["data"] = std::move(data);
}

void storeInfo(Call& call) {
  auto store = [&call](QuarvAccount& account) {
    account.birthYear = call.text("birthday");
    account.gender = int32_t(call.value<int64_t>("gender"));
    account.mailing = call.value<bool>("isMailing");
  };
  if (call.isGranted("access_token")) return store(call.withToken("access_token", false));

  call.hasGrant("password");
  auto& account = call.withPassword();
  auto address = lowered(call.text("email"));
  call.text("region");
  if (account.step == 2) throw Refusal{SignedUpAlready};
  if (!StringExtension::IsValidEmail(address, StringExtension::EmailType::Quarv)) throw Refusal{BadEmail};
  if (call.find([&](auto& each) { return &each != &account && each.email == address; })) throw Refusal{EmailTaken};
  store(account);
  account.email = address;
  account.step = 1;
  call.mailCode(account);
}

void verify(Call& call) {
  auto& account = call.withEmail();
  auto code = call.text("code");
  if (account.step == 2) throw Refusal{NotSigningUp};
  if (account.code != digestOf(account, lowered(code))) throw Refusal{WrongCode};
  if (account.codeEndsAt <= call.world.now()) throw Refusal{CodeExpired};
  account.step = 2;
  account.code.clear();
}

void mailNewCode(Call& call) {
  call.hasGrant("password");
  auto& account = call.withPassword();
  call.text("region");
  if (account.step != 1) throw Refusal{NotSigningUp};
  call.mailCode(account);
}

void giveTokens(Call& call, QuarvAccount& account, int64_t signIn) {
  auto make = [&](bool renews, int64_t lasts) {
    auto text = randomText(24);
    account.tokens.push_back({digestOf(text), renews, call.world.now() + lasts, signIn});
    if (account.tokens.size() > keptTokens) account.tokens.erase(account.tokens.begin());
    return text;
  };
  call.reply["info"] = Json::Object{
      {"access_token", make(false, accessSeconds * second)},
      {"token_type", "bearer"},
      {"expires_in", accessSeconds},
      {"refresh_token", make(true, refreshLasts)}
  };
}

void signIn(Call& call) {
  if (!call.isGranted("refresh_token")) {
    call.hasGrant("password");
    auto& account = call.withPassword(NoSuchAccount);
    if (account.step < 2) throw Refusal{NotConfirmed};
    return giveTokens(call, account, call.world.players.nextNumber());
  }
  auto& account = call.withToken("refresh_token", true);
  auto used = std::ranges::find(account.tokens, digestOf(call.text("refresh_token")), &QuarvAccount::Token::digest);
  auto signIn = used->signIn;
  // Older ones end only now: whoever lost an answer could still use the one before.
  account.tokens.erase(
      std::remove_if(account.tokens.begin(), used, [=](auto& each) { return each.renews && each.signIn == signIn; }),
      used);
  giveTokens(call, account, signIn);
}

void tellUser(Call& call) {
  auto& account = call.withToken("access_token", false);
  auto player = playerOf(call.world, makersOwn, account.id);
  call.reply["info"] = Json::Object{
      {"id",            account.id                               },
      {"user_id",       account.id                               },
      {"email",         account.email                            },
      {"birth_year",    account.birthYear                        },
      {"gender",        account.gender                           },
      {"mailing",       account.mailing                          },
      {"is_linked",     player != nullptr                        },
      {"enable_reward", !player || hasLinkReward(*player) ? 1 : 0}
  };
}

void findID(Call& call) {
  auto& account = call.withEmail();
  call.text("region");
  call.mail(account, {"아이디 안내", "Your ID"}, {"이 아이디로 로그인하세요:", "You sign in with this ID:"},
            account.id);
}

void findPassword(Call& call) {
  auto& account = call.withEmail();
  call.text("region");
  auto code = randomText(16);
  account.resetCode = digestOf(code);
  call.mail(account, {"비밀번호 안내", "Your password"}, {"여기에서 새 비밀번호를 받으세요:", "Get a new one here:"},
            fmt::format("{}{}{}?code={}", homeAddress, call.home(), passwordPage, code));
}

struct Route {
  std::string_view method, path;
  void (*carryOut)(Call&);
};
constexpr Route routes[] = {
    {"POST", "/v1/account",                createAccount},
    {"POST", "/v1/account/state",          tellState    },
    {"POST", "/v1/account/info",           storeInfo    },
    {"POST", "/v1/account/verify",         verify       },
    {"POST", "/v1/account/verify/refresh", mailNewCode  },
    {"POST", "/v1/token",                  signIn       },
    {"GET",  "/v1/user",                   tellUser     },
    {"GET",  "/v1/find/id",                findID       },
    {"GET",  "/v1/find/pwd",               findPassword },
};

Json fromQuery(std::string_view query) {
  Json all = Json::Object{};
  for (auto part : StringExtension::Split(query, "&")) {
    auto equals = std::min(part.find('='), part.size());
    all[engine::decodeUrl(part.substr(0, equals))] = engine::decodeUrl(part.substr(std::min(equals + 1, part.size())));
  }
  return all;
}

HttpReply page(std::string text) {
  return {.headers = {{"Content-Type", "text/html; charset=utf-8"}}, .body = std::move(text)};
}

std::string tellGames(Call& call) {
  auto& account = call.withToken("access_token", false);
  auto player = playerOf(call.world, makersOwn, account.id);
  Words title{"내 게임", "My games"}, plays{"{}님이 Vimbrel을 플레이하고 있습니다.", "{} plays Vimbrel."},
      doesNot{"아직 이 계정으로 플레이하는 게임이 없습니다.", "You don't play with this account yet."};
  return fmt::format("<title>{0}</title><h1>{0}</h1><p>{1}</p>", title.in(call.language),
                     player ? fmt::format(fmt::runtime(plays.in(call.language)), forPage(player->nickname))
                            : doesNot.in(call.language));
}

std::string giveNewPassword(Call& call) {
  auto account = call.find([code = digestOf(call.text("code"))](auto& each) { return each.resetCode == code; });
  Words title{"비밀번호", "Password"}, isNew{"새 비밀번호", "Your new password"},
      wasUsed{"이미 사용한 링크입니다.", "This link has been used already."};
  if (!account) return fmt::format("<title>{}</title><h1>{}</h1>", title.in(call.language), wasUsed.in(call.language));
  auto password = randomText(5);
  account->password = digestOf(*account, password);
  account->resetCode.clear();
  return fmt::format("<title>{}</title><h1>{}</h1><p><b>{}</b></p>", title.in(call.language), isNew.in(call.language),
                     password);
}

// Whose access token that is, for the game server.
Identity identityOf(World& world, const std::string& accessToken) {
  for (auto& account : world.players.quarvAccounts)
    for (auto& token : account.tokens)
      if (!token.renews && token.digest == digestOf(accessToken))
        return {token.endsAt > world.now() ? Identity::Good : Identity::Expired, account.id};
  return {};
}

Handlers identities{[](World& world) {
  world.makerIdentity = [&world](const std::string& accessToken) { return identityOf(world, accessToken); };
}};

}  // namespace

const JsonFields& QuarvAccount::Token::Fields() {
  static const JsonFields list = jsonFields<Token>({
      {"digest", &Token::digest},
      {"renews", &Token::renews},
      {"endsAt", &Token::endsAt},
      {"signIn", &Token::signIn}
  });
  return list;
}

const JsonFields& QuarvAccount::Fields() {
  static const JsonFields list = jsonFields<QuarvAccount>({
      {"isDev",      &QuarvAccount::isDev     },
      {"id",         &QuarvAccount::id        },
      {"password",   &QuarvAccount::password  },
      {"step",       &QuarvAccount::step      },
      {"email",      &QuarvAccount::email     },
      {"code",       &QuarvAccount::code      },
      {"codeEndsAt", &QuarvAccount::codeEndsAt},
      {"resetCode",  &QuarvAccount::resetCode },
      {"birthYear",  &QuarvAccount::birthYear },
      {"gender",     &QuarvAccount::gender    },
      {"mailing",    &QuarvAccount::mailing   },
      {"tokens",     &QuarvAccount::tokens    }
  });
  return list;
}

HttpReply QuarvService::answer(World& world, const HttpRequest& request) {
  bool isDev = request.path.starts_with(devHome);
  auto path = std::string_view(request.path).substr(isDev ? devHome.size() : home.size());
  Call call{world, mails_, isDev, languageOf(request), {}};
  Refusal outcome{Ok};
  try {
    if (path == gamesPage || path == passwordPage) {
      call.given = fromQuery(request.query);
      return page(path == gamesPage ? tellGames(call) : giveNewPassword(call));
    }
    auto route =
        std::ranges::find_if(routes, [&](auto& each) { return each.path == path && each.method == request.method; });
    if (route == std::end(routes)) return {.status = 404};
    auto header = request.header("authorization");
    if (route->carryOut != createAccount && (!header || *header != authorization_)) throw Refusal{WrongHeader};
    call.given = request.method == "GET" ? fromQuery(request.query) : Json::parse(request.body);
    route->carryOut(call);
  } catch (const Refusal& refusal) {
    outcome = refusal;
    call.reply = Json::Object{};
  } catch (const JsonError& error) {
    outcome = {InvalidRequest, error.what()};
  }
  world.players.save();
  call.reply["code"] = int64_t(outcome.code);
  call.reply["message"] = outcome.what;
  return {.headers = {{"Content-Type", "application/json"}}, .body = call.reply.text()};
}

void QuarvService::endTokens(World& world, const HttpRequest& request) {
  for (auto& account : world.players.quarvAccounts)
    for (auto& token : account.tokens)
      if (token.renews == request.path.ends_with("/v1/token")) token.endsAt = 0;
}

std::string QuarvService::mailPage(Language language) const {
  Words title{"메일", "Mail"}, to{"받는 사람:", "To"}, none{"아직 메일이 없습니다.", "There is none yet."};
  auto text = fmt::format("<title>{0}</title><h1>{0}</h1>", title.in(language));
  for (auto& mail : mails_)
    text += fmt::format("<h1>{}</h1><p>{} {}</p><p>{}</p><p><b>{}</b></p>", mail.subject.in(language), to.in(language),
                        forPage(mail.to), mail.text.in(language), mail.code);
  if (mails_.empty()) text += fmt::format("<p>{}</p>", none.in(language));
  return text;
}

void addFirstAccounts(World& world) {
  constexpr std::string_view password = "stage2024", member = "member@example.com";
  constexpr std::string_view ids[] = {"stage0", "stage1", "stage2"};
  auto& all = world.players.quarvAccounts;
  for (int step = 0; step < 3; ++step) {
    if (std::ranges::find(all, ids[step], &QuarvAccount::id) != all.end()) continue;
    auto& account = all.emplace_back();
    account.id = ids[step];
    account.password = digestOf(account, password);
    account.step = step;
    account.birthYear = "1900";
    if (step) account.email = fmt::format("{}@example.com", account.id);
  }

  constexpr int64_t objectID = 500;
  if (world.players.find(objectID)) return;
  auto& player = world.players.add(objectID);
  player.nickname = "Old fan";
  player.signIns = {
      {SignIn::password, std::string(member), digest(password, member)}
  };
  player.createdAt = world.now();
  player.user["language"] = 1;
  player.user["channel"] = 1;
  world.begin(player);
  fillBook(world, player);
}

}  // namespace standin
