#include "kit/Window.h"
#include "model/world/Reports.h"
#include "stage/Picture.h"

using namespace stage;

/// A page of history: its picture, its title and what is told.
class CityAffairExploreEventWin : public Window {
  public:
    explicit CityAffairExploreEventWin(const EventPage& page);
};

template <>
const bool entered<CityAffairExploreEventWin> = enterWindow<CityAffairExploreEventWin, EventPage>({}, [] {
    return &openWindow<CityAffairExploreEventWin>(
        EventPage{"屯田", "", "流民得了耕牛和种子，在许下开荒。一年之后，仓里的粮食够三军吃到来年。"});
});

CityAffairExploreEventWin::CityAffairExploreEventWin(const EventPage& page)
    : Window("CityAffairExploreEventWin") {
    setText("mPanel", page.title);
    setText("txtContent", page.content);
    setShown("mPhoto", !page.image.empty());
    if (!page.image.empty()) part<Picture>("mPhoto").load(page.image);
}
