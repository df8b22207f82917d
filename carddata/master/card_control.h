#pragma once
#include "carddata/master/group_control.h"
#include "carddata/master/prism_control.h"
#include "carddata/master/theme_control.h"
#include "carddata/master/theme_type_control.h"

// All cards that there are. Material cards enhance others; they have neither group nor artist nor theme.
class CardControl {
 public:
  class Data {
   public:
    explicit Data(Shared<CardData> row);
    Shared<CardData> model;
    Shared<GroupControl::Data> Group;          // null for material
    Shared<ArtistControl::Data> Artist;        // null for material
    Shared<ThemeControl::Data> Theme;          // null for material, and for an unknown theme
    Shared<ThemeTypeControl::Data> ThemeType;  // null without a theme
    Shared<PrismControl::Data> PrismData;      // null without a prism
    std::string GroupName;
    int32_t GroupIndex = 0;
    bool IsGetCard = false;   // can be had
    bool IsViewCard = false;  // is shown

    int32_t Code() const { return model->code32; }
    int32_t GroupCode() const { return model->group; }
    int32_t ArtistCode() const { return model->artist; }
    int32_t ThemeCode() const { return model->theme; }
    CardDataType Type() const { return model->type; }
    bool IsPrism() const { return model->type == CardDataType::PRISM; }
    std::optional<int16_t> Prism() const { return model->prism; }
    bool IsMaterial() const;  // serves to enhance others
    std::optional<int16_t> IntensifyPercentage() const { return model->intensifyPercentage; }
    double Percentage() const { return model->percentage; }  // of the packs; 0: in none
    bool IsSelectCard() const { return model->isSelect; }    // can be chosen with a ticket

    // --- What the artist's type allows. Material cards have none.
    bool IsEquipCard() const;
    bool IsCardUseType() const;
    ArtistCardBookScoreType GetCardBookScoreType() const;

    // --- When it is sold; 0: no such time.
    int64_t StartAt() const { return model->timeStartAt.value_or(0); }
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    int64_t OpeningTime() const { return model->openingTime.value_or(0); }  // from then on it can be chosen
    Term DisplayTerm() const { return TypeUtility::ToTerm(*model, 5, -5); }
    bool WithinPeriod() const;

    const Shared<DownloadPath>& SmallImagePath() const;
    const Shared<DownloadPath>& LargeImagePath() const;

    // --- The portrait over the whole screen. Null: there is none.
    const Shared<DownloadPath>& ZoomUpCardImagePath() const;
    const Shared<DownloadPath>& ZoomUpCardVideoPath() const;
    const Shared<DownloadPath>& ZoomUpCardVideoPreviewPath() const;  // shown before the video
    bool ZoomUpImageOn() const { return ZoomUpCardImagePath() != nullptr; }
    bool ZoomUpVideoOn() const { return ZoomUpCardVideoPath() != nullptr; }
    bool ZoomUpVideoPreviewOn() const { return ZoomUpCardVideoPreviewPath() != nullptr; }
    bool ZoomUpDataIsInstalled() const;  // what it needs is on the device
    bool ZoomUpCardVideoSound() const { return model->zoomUpCardVideoSound.value_or(true); }
    CardGrade ZoomUpCardVideoUnlock() const;  // the grade from which the video is shown
    int32_t ZoomUpCardVideoDes() const { return model->zoomUpCardVideoDes.value_or(-1); }  // text code until then

    // --- The cut-out artist of special themes.
    struct ArtistTransform {
      Vec3 position, scale{1, 1, 1};
    };
    const Shared<DownloadPath>& RemoveImagePath() const;
    bool IsExistRemoveImageFile() const;  // on the device
    ArtistTransform ArtistTrans() const;  // throws JsonError for a faulty row

    int32_t CompareTo(const Data* other) const;  // by artist, then by theme

   private:
    mutable Shared<DownloadPath> small_, large_, zoomImage_, zoomVideo_, zoomPreview_, remove_;
  };
  using DataList = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static Shared<Data> Find(int32_t code);  // null: there is no such card
  static const OrderedMap<int32_t, Shared<Data>>& Map();

  // --- Cards in the order of the table. These two walk through all of them.
  static DataList FindToCardList(int32_t groupCode);
  static DataList FindThemeToCardList(int32_t themeCode);
  // Without material; empty when there are none.
  static const DataList& GetCardCount(int32_t groupCode);
  static const DataList& GetCardCount(int32_t groupCode, int32_t themeCode);
  static const std::vector<int32_t>& RehearsalList(int32_t groupCode);  // codes of the cards for rehearsals

  static const std::vector<int32_t>& GetUnExposeArtistList(int32_t groupCode);  // artists who aren't shown
  static bool IsUnExposeGroup(int32_t groupCode);                               // none of its members is
  static bool IsEnableTheme(int32_t themeCode);                                 // counts for the bonus of a deck
  static bool IsEnableCardbookTheme(int32_t themeCode);                         // counts in the card book
};
