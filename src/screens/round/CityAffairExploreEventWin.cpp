#include "screens/round/CityAffairExploreEventWin.h"
#include "stage/Picture.h"

using namespace stage;

template <>
const bool entered<CityAffairExploreEventWin> = enterWindow<CityAffairExploreEventWin, EventPage>();

CityAffairExploreEventWin::CityAffairExploreEventWin(const EventPage& page)
    : Window("CityAffairExploreEventWin") {
    setText("mPanel", page.title);
    setText("txtContent", page.content);
    setShown("mPhoto", !page.image.empty());
    if (!page.image.empty()) part<Picture>("mPhoto").load(page.image);
    onClick("mConfirm", [this] { close(); });
}
