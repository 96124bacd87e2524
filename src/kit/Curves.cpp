#include "kit/Curves.h"
#include "core/Text.h"
#include "stage/Shape.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

static Color colorOfLine(std::size_t i) {
    static constexpr const char* names[] = {"seal", "jade", "gold", "ink"};
    return Theme::current().color(names[i % 4]);
}

/// The lines, and the first and last year below them.
class Curves::Chart : public Box {
  public:
    Chart() {
        fixedHeight = 260;
        setSkin("page");
        lines = &add<Placed<Shape>>();
        lines->byHand = true;
        for (auto* edge : {&first, &last}) {
            *edge = &add<Placed<TextField>>("", Theme::current().text("note"));
            (*edge)->byHand = true;
        }
    }
    void show(const std::vector<std::string>& years, std::vector<Curve> all, bool oneScale) {
        curves = std::move(all);
        greatest.clear();
        for (auto& curve : curves)
            greatest.push_back(curve.drawn && !curve.values.empty() ? std::ranges::max(curve.values) : 0);
        if (oneScale && !greatest.empty()) std::ranges::fill(greatest, double(std::ranges::max(greatest)));
        first->setText(years.empty() ? "" : years.front());
        last->setText(years.size() < 2 ? "" : years.back());
        setSize(size());
    }
    void setSize(Point size) override {
        Box::setSize(size);
        lines->clear();
        const double left = 30, top = 24, width = size.x - 2 * left, height = size.y - top - 58;
        if (width <= 0 || height <= 0) return;
        lines
            ->rect({0, 0, size.x, size.y}, {}) // so that it begins in the corner
            .line({{left, top + height}, {left + width, top + height}},
                  {.line = Theme::current().color("faint"), .lineWidth = 2});
        for (std::size_t i = 0; i < curves.size(); ++i) {
            auto& values = curves[i].values;
            if (values.empty() || !curves[i].drawn) continue;
            const double step = width / std::max(1.0, double(values.size()) - 1);
            std::vector<Point> points;
            for (std::size_t k = 0; k < values.size(); ++k)
                points.push_back(
                    {left + step * double(k),
                     top + height * (1 - std::max(0.0, values[k]) / std::max(1.0, greatest[i]))});
            const Color color = colorOfLine(i);
            if (points.size() > 1) lines->line(points, {.line = color, .lineWidth = 4});
            if (points.size() < 40)
                for (Point p : points) lines->ellipse({p.x - 6, p.y - 6, 12, 12}, {.fill = color});
        }
        first->moveTo(left, size.y - 44);
        last->moveTo(size.x - left - last->textSize().x, size.y - 44);
    }

  private:
    std::vector<Curve> curves;
    std::vector<double> greatest; // what reaches the top, for each curve
    Placed<Shape>* lines;
    Placed<TextField>*first, *last;
};

Curves::Curves() {
    flow = Flow::Column;
    gap = Theme::current().size("gap");
    grow = 1;
    legend = &add<Box>();
    legend->flow = Flow::Row, legend->gap = Theme::current().size("wide");
    chart = &add<Chart>();
    table = &add<SortedList>();
}

void Curves::show(std::vector<std::string> years, std::vector<Curve> curves) {
    legend->clear();
    for (std::size_t i = 0; i < curves.size(); ++i) {
        if (!curves[i].drawn) continue;
        TextFormat format = Theme::current().text("caption");
        format.color = colorOfLine(i);
        legend->add<Placed<TextField>>("— " + curves[i].caption, format).multiline = false;
    }
    legend->visible = chart->visible = !years.empty();

    std::vector<Column<Year>> columns = {
        {"年份", 0, [](const Year& year) { return Cell(year.caption, year.index); }}};
    for (std::size_t i = 0; i < curves.size(); ++i)
        columns.push_back(
            {curves[i].caption, 260, [i](const Year& year) { return Cell(year.values[i]); }, nullptr, true});
    std::vector<Year> rows;
    for (std::size_t k = years.size(); k-- > 0;) {
        Year year{int(k), years[k], {}};
        for (auto& curve : curves) year.values.push_back(curve.values[k]);
        rows.push_back(std::move(year));
    }
    table->setColumns(columns);
    table->setRows(rows);
    chart->show(years, std::move(curves), oneScale);
}

void Curves::onYear(std::function<void(int)> action) {
    table->onRow<Year>([action = std::move(action)](Year& year) { action(year.index); });
}
