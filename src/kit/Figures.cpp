#include "kit/Figures.h"
#include "stage/Widgets.h"

using namespace stage;

void showFigures(Box& row, const std::vector<Figure>& figures, int across, int room) {
    row.clear();
    std::vector<Box*> columns;
    for (int i = 0; i < across; ++i) {
        Box& column = row.add<Box>();
        column.flow = Box::Flow::Column;
        column.grow = 1;
        columns.push_back(&column);
    }
    int next = 0;
    for (const Figure& figure : figures) {
        int column = next++ % across;
        auto& value = columns[column]->add<ValueField>();
        value.setCaption(figure.caption);
        value.roomForChange = column < room;
        value.set(figure.text, figure.change, figure.good);
        if (figure.full > 0) value.setBar(figure.bar, figure.full, figure.good);
    }
}
