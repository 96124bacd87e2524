#include "kit/Cards.h"
#include "stage/Theme.h"

using namespace stage;

void showCards(ListView& list, int count, int across, std::function<void(Box&, int)> make,
               std::function<void(int)> tapped) {
    list.makeRow = [=](Box& row, int line) {
        row.setSkin("");
        row.flow = Box::Flow::Row;
        row.valign = Box::Place::Stretch;
        row.gap = row.padBottom = Theme::current().size("gap");
        for (int index = line * across; index < (line + 1) * across; ++index) {
            Box& card = row.add<Box>();
            card.grow = 1;
            card.fixedWidth = 1; // all equally wide, whatever they hold
            if (index >= count) continue;
            card.name = "card" + std::to_string(index);
            card.setSkin("card");
            card.flow = Box::Flow::Column;
            make(card, index);
            if (!tapped) continue;
            card.buttonMode = true;
            card.onClick([tapped, index] {
                if (Button::clickSound) Button::clickSound();
                tapped(index);
            });
        }
    };
    list.setCount((count + across - 1) / across);
}
