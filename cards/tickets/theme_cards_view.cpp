#include "cards/tickets/theme_cards_view.h"

#include "content/managed.h"

COMPONENT(ThemeCardsView)

void ThemeCardsView::Refresh(const Params& params) {
  artistName->text = params.name;
  themeName->object()->setActive(params.picture != nullptr);
  if (params.picture) WWWManaged::SetCdnTexture(themeName, params.picture, nullptr, {}, true);
  for (auto& card : params.cards) {
    auto view = cardTemplate->object()->clone(card.view.isPrism && prismCards ? prismCards : cards);
    view->setActive(true);
    view->name = std::to_string(card.code);
    view->get<CardSmallView>()->Refresh(card.view);
    view->get<Button>()->click.add([choose = params.clickAction, code = card.code] { choose(code); });
  }
  for (auto& group : {cards, prismCards})
    if (group) group->setActive(!group->children().empty());
}
