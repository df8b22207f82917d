/*
 * Tests what the studio's pictures bring into the AR scene: which content stands on which picture,
 * the video call with its ways to end, the member videos with writing and sparks, and the spectrum
 * behind the sparks. Most tests hold a picture before the camera, wait until its component can be
 * found, and then act by taps and touches while game time passes. Content that has taken the
 * screen stays without its picture; content that hasn't is hidden when its picture is lost.
 */
#include "ar/korrimo/beat_particle_effect.h"
#include "ar/korrimo/quiz/quiz_manager.h"
#include "ar/korrimo/video_call_controller.h"
#include "ar/korrimo/video_play_controller.h"
#include "carddata/master/artist_control.h"
#include "tests/ar/studio_game.h"

using namespace korrimo;

TEST(StudioContents, oneStandsOnItsPicture) {
  StudioGame game;
  auto contents = ARPrefabControl::Instance();
  auto place = Object::create("picture", contents->object());
  // Reports the picture as tracked at x, so the place that shown prints tells whether the content
  // followed.
  auto see = [&](const char* picture, double x) {
    place->setPosition({x, 0, 2});
    return contents->UpdateContentObject({
        TrackState::Tracking, {picture, nullptr, 1},
         place
    });
  };
  auto lose = [&](const char* picture) {
    return contents->OffContentObject({
        TrackState::Limited, {picture, nullptr, 1},
         place
    });
  };
  auto shown = [&] {  // "Minigame_1 at 3"
    std::string all;
    for (auto& each : contents->object()->children())
      if (each->get<QuizManager>() && each->activeSelf())
        all += fmt::format("{} at {:.0f}", each->name, each->position().x);
    return all;
  };

  // The result tells whether the name belongs to the contents, not whether something appeared:
  // Minigame_2 gives true below while Minigame_1 keeps its place.
  EXPECT_FALSE(see("somebody else's", 1));
  EXPECT_FALSE(lose("Minigame_1"));
  EXPECT_TRUE(see("Minigame_1", 1));
  EXPECT_EQ(shown(), "Minigame_1 at 1");
  EXPECT_TRUE(see("Minigame_1", 3));
  EXPECT_EQ(shown(), "Minigame_1 at 3");
  EXPECT_TRUE(see("Minigame_2", 5));  // not while another one is there
  EXPECT_EQ(shown(), "Minigame_1 at 3");
  EXPECT_TRUE(lose("Minigame_1"));
  EXPECT_EQ(shown(), "");
  EXPECT_TRUE(see("Minigame_2", 5));
  EXPECT_EQ(shown(), "Minigame_2 at 5");
  EXPECT_EQ(QuizManager::instance()->returnMember(), 1);
  EXPECT_TRUE(lose("Minigame_2"));
  EXPECT_TRUE(see("Minigame_1", 7));  // the first one again: its own member asks
  EXPECT_EQ(shown(), "Minigame_1 at 7");
  EXPECT_EQ(contents->CurrentMemberCode(), 0);
  EXPECT_EQ(QuizManager::instance()->returnMember(), 0);

  contents->SetCurrentMainGO(QuizManager::instance()->object());  // it has the screen
  // With the screen taken, losing the picture hides nothing and another picture can't take over,
  // though both calls still return true.
  EXPECT_TRUE(lose("Minigame_1"));
  EXPECT_TRUE(see("Minigame_2", 9));
  EXPECT_EQ(shown(), "Minigame_1 at 7");
}

TEST(VideoCall, goesAsItIsAnswered) {
  StudioGame game;
  game.fetchFilm(48);
  // Sounds are timed from the clock set during the ringing, about three seconds before the answer,
  // but the length from the answer itself. "hung up" lasts 10: two seconds of film, then the same
  // eight as "declined". Of the vibrations, two belong to the ringing and one to each Message.
  struct Case {
    const char *what, *sounds;
    int32_t vibrations;
    double length;  // from the answer to its end
  } cases[] = {
      {"declined", "4.5 Message, 6.3 Message",              2 + 2, 8  },
      {"hung up",  "5.1 Sparkle, 6.6 Message, 8.3 Message", 2 + 2, 10 },
      {"left",     "",                                      2,     0.5},
      {"ended",    "",                                      2,     12 },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    // The counter is shared by the rounds and is cleared before the call appears, so that its
    // ringing counts from the first.
    Vibrations = 0;
    game.hold("VideoCall_1");
    ASSERT_TRUE(game.passUntil([] { return bool(findFirst<VideoCallController>()); }));
    game.setClock();
    PhoneCamera::TakeAway();  // it rings on without its picture
    auto call = findFirst<VideoCallController>();
    EXPECT_FALSE(game.hasCloseButton());
    EXPECT_EQ(call->membetNameText->text, ArtistControl::Find(10)->ArtistName()) << "whose face it has";
    game.pass(3);
    EXPECT_TRUE(game.isPlaying("Ringtone"));
    double answered = Time::now();
    std::string_view what = c.what;
    if (what == "declined" || what == "left") {
      game.tap("IntroUI/btnDenied");
    } else {
      game.tap("IntroUI/btnAccept");
      EXPECT_EQ(call->CallState(), VideoCallController::State::Playing);
      if (what == "hung up") game.pass(2), game.tap("enterButtons/btnHangUp");
    }
    EXPECT_FALSE(game.isPlaying("Ringtone"));
    // Leaves half a second after declining, before the first Message would come.
    if (what == "left") game.pass(0.5), game.tap("MessegeUI/btnExit");
    ASSERT_TRUE(game.passUntil([] { return !findFirst<VideoCallController>(); }));
    EXPECT_NEAR(Time::now() - answered, c.length, 0.5);
    EXPECT_EQ(game.sounds(), c.sounds);
    EXPECT_EQ(Vibrations, c.vibrations);
    EXPECT_TRUE(game.hasCloseButton());
    EXPECT_FALSE(ARPrefabControl::Instance()->CurrentMainGO());
  }
}

TEST(VideoCall, withAFilmThatCantBePlayed) {
  StudioGame game;
  game.damageFilm(48);
  game.hold("VideoCall_1");
  ASSERT_TRUE(game.passUntil([] { return bool(findFirst<VideoCallController>()); }));
  game.pass(1);
  game.tap("IntroUI/btnAccept");
  game.pass(0.5);
  EXPECT_EQ(findFirst<VideoView>()->picture->color.a, 0) << "without a picture it would be white";
  // The film never starts, so its end can't close the call; hanging up still has to.
  game.tap("enterButtons/btnHangUp");
  EXPECT_TRUE(game.passUntil([] { return !findFirst<VideoCallController>(); }));
}

TEST(VideoCall, noQuizBeginsBehindIt) {
  StudioGame game;
  auto quiz = [] { return bool(findFirst<ARMiniGameSubView_Info>()); };
  game.hold("VideoCall_1");
  ASSERT_TRUE(game.passUntil([] { return bool(findFirst<VideoCallController>()); }));
  // The quiz's picture stays before the camera during the call, so the quiz can begin once the
  // call is over, without being shown the picture again.
  game.hold("2");
  game.pass(2);
  EXPECT_FALSE(quiz());
  game.tap("IntroUI/btnDenied");
  EXPECT_TRUE(game.passUntil(quiz));
}

TEST(VideoCall, ringsInItsSceneAlone) {
  StudioGame game;
  game.hold("VideoCall_1");
  ASSERT_TRUE(game.passUntil([&] { return game.isPlaying("Ringtone"); }));
  // The id is kept because the sound is asked for again after its scene has closed.
  int32_t playId = SoundManager::Instance()->Sources().front().playId;
  game.setPaused(true);
  EXPECT_NE(MiniAudioCS::GetState(playId), MINA_STATE_PLAYING);
  game.setPaused(false);
  game.run(0.5);
  EXPECT_EQ(MiniAudioCS::GetState(playId), MINA_STATE_PLAYING);
  game.back();
  ASSERT_TRUE(game.isBack());
  EXPECT_NE(MiniAudioCS::GetState(playId), MINA_STATE_PLAYING);
}

TEST(MemberVideo, isWrittenOn) {
  StudioGame game;
  game.fetchFilm(20);  // of the sixth
  game.hold("Video_6");
  ASSERT_TRUE(game.passUntil([] {
    auto card = findFirst<VideoPlayController>();
    return card && card->videoEventController->isPlaying();
  }));
  auto card = findFirst<VideoPlayController>();
  auto camera = findFirst<ARTouchManager>()->arCamera;
  Vec2 onCard = camera->toScreen(card->object()->position()), beside{40, 40};
  auto isWritten = [&] { return card->handWriteTF->object()->activeSelf(); };
  // A touch beside the card does nothing and doesn't start the waiting time, so the next one
  // counts after 0.1 seconds. After a touch that counted, 0.3 seconds is too early and the writing
  // stays. Each later touch that counts switches between writing and film.
  struct Touch {
    const char* what;
    double after;
    Vec2 at;
    bool isWritten;
  } touches[] = {
      {"beside",        1.1, beside, false},
      {"on it",         0.1, onCard, true },
      {"too early",     0.3, onCard, true },
      {"on it again",   1.1, onCard, false},
      {"and once more", 1.1, onCard, true },
  };
  for (auto& touch : touches) {
    SCOPED_TRACE(touch.what);
    game.pass(touch.after);
    game.touch(touch.at);
    EXPECT_EQ(isWritten(), touch.isWritten);
    // The film stands still exactly while the writing is shown.
    EXPECT_EQ(card->videoEventController->isPlaying(), !touch.isWritten);
    // The effects are in the order of the members from 0, so the sixth has index 5.
    EXPECT_EQ(card->m_fxRoot->children()[5]->activeSelf(), touch.isWritten);
  }

  PhoneCamera::TakeAway();  // while the writing is shown
  ASSERT_TRUE(game.passUntil([&] { return !card->active(); }));
  game.hold("Video_6");
  // The card was only hidden, so the same reference serves again. It must return with a running
  // film and its sound, not with the writing it was left with.
  ASSERT_TRUE(game.passUntil([&] { return card->videoEventController->isPlaying(); }));
  EXPECT_FALSE(card->videoEventController->muted);
}

TEST(Spectrum, showsTheToneOfASound) {
  // The sound has 2048 samples, and a pitch is its number of whole waves in them. A sine of 20
  // waves therefore falls on entry 20 alone, with its amplitude of 1.
  constexpr size_t pitches = 1024;
  Spectrum spectrum(pitches);
  std::vector<float> sound(2 * pitches);
  auto loudest = [&] { return std::ranges::max_element(spectrum.Of(sound)); };
  EXPECT_EQ(*loudest(), 0);
  for (size_t pitch : {20, 300, 1000}) {
    for (size_t i = 0; i < sound.size(); ++i)
      sound[i] = float(std::sin(2 * std::numbers::pi * double(pitch * i) / double(sound.size())));
    auto found = loudest();
    // The two iterators come from separate calls of Of, so it has to hand out the same storage
    // each time.
    EXPECT_EQ(found - spectrum.Of(sound).begin(), ptrdiff_t(pitch));
    EXPECT_NEAR(*found, 1, 0.01);
  }
}

TEST(BeatParticles, flyWhenItIsLoud) {
  StudioGame game;
  // The loudness from which each member's sparks fly. For the first, 6.6 must bring none; 8 lies
  // above all seven limits and must bring one.
  constexpr float limits[] = {6.7f, 5.7f, 6.5f, 6.3f, 5.9f, 6.5f, 6.5f};
  for (int member = 0; member < 7; ++member) {
    SCOPED_TRACE(member);
    game.hold(fmt::format("Video_{}", member + 1));
    Ref<BeatParticleEffect> beats;
    ASSERT_TRUE(game.passUntil([&] {
      // Members count from 0 here, but from 1 in the names of pictures and sparks.
      for (auto& each : findAll<BeatParticleEffect>())
        if (each->_videoPlayer->object()->get<VideoPlayController>()->MemberNum() == member) beats = each;
      return bool(beats);
    }));
    auto sparks = [&] {
      std::vector<Ref<Object>> flying;
      for (auto& each : beats->object()->children())
        if (each->activeSelf()) flying.push_back(each);
      return flying;
    };
    beats->Beat(limits[member] - 0.1f);
    EXPECT_EQ(sparks().size(), 0u);
    beats->Beat(8);
    ASSERT_EQ(sparks().size(), 1u);
    auto spark = sparks().front();
    EXPECT_NEAR(spark->localScale().x, 0.8, 1e-6);
    EXPECT_TRUE(std::abs(spark->localPosition().x) <= 0.3 && std::abs(spark->localPosition().y) <= 0.5);
    EXPECT_EQ(spark->getInChildren<SpriteRenderer>()->sprite->name, fmt::format("spark_{}", member + 1));
    // A spark lives for about two seconds: it is there after 1.9 and gone after 2.1.
    game.pass(1.9);
    EXPECT_EQ(sparks().size(), 1u);
    game.pass(0.2);
    EXPECT_EQ(sparks().size(), 0u);
    PhoneCamera::TakeAway();
    // Waits until this card is hidden, so that the next round begins with none on display.
    ASSERT_TRUE(game.passUntil([&] { return !beats->active(); }));
  }
}
