#pragma once
#include "kit/Choose.h"
#include "model/family/MatchOrder.h"
#include "model/family/VisitOrder.h"

/// The bride for an officer; who is nearest to him in affinity stands first.
class CityAffairHeroMarryListWin : public ChooseWin {
  public:
    CityAffairHeroMarryListWin(const MatchOrder& match, std::function<void(HeroId)> then);
};
/// Whom the ruler visits, and how far each stands from him.
class CityAffairHeroInformationListWin : public ChooseWin {
  public:
    CityAffairHeroInformationListWin(const VisitOrder& visit, std::function<void(HeroId)> then);
};
