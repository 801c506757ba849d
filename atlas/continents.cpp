#include "atlas/continents.h"

#include <simdjson.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

namespace atlas {

namespace {

using Line = std::vector<glm::dvec2>;
using simdjson::dom::element;

// Each point is a step from the one before it, on a grid.
std::vector<Line> ReadLines(const element& root) {
    const auto pair = [&](const char* name) {
        return glm::dvec2(double(root["transform"][name].at(0)), double(root["transform"][name].at(1)));
    };
    const glm::dvec2 scale = pair("scale"), start = pair("translate");
    std::vector<Line> lines;
    for (const element points : root["arcs"].get_array()) {
        Line& line = lines.emplace_back();
        glm::dvec2 at(0);
        for (const element step : points.get_array()) {
            at += glm::dvec2(double(step.at(0)), double(step.at(1)));
            line.push_back(start + at * scale);
        }
    }
    return lines;
}

// An outline is a chain of lines; one that is named by its complement, ~i, runs backwards.
Outline Join(const std::vector<Line>& lines, const element& chain) {
    Outline outline;
    for (const element link : chain.get_array()) {
        const int64_t number = link.get_int64();
        Line line = lines.at(static_cast<std::size_t>(number < 0 ? ~number : number));
        if (number < 0) std::ranges::reverse(line);
        for (glm::dvec2 point : line) {
            if (!outline.empty()) point.x += 360 * std::round((outline.back().x - point.x) / 360);  // the short way
            outline.push_back(point);
        }
    }
    return outline;
}

// What has gone all round the Earth holds a pole.
void CloseAtPole(Outline& outline) {
    if (outline.empty() || std::abs(outline.back().x - outline.front().x) < 180) return;
    const double pole = outline.front().y < 0 ? -90 : 90;
    const double first = outline.front().x, last = outline.back().x;
    outline.push_back({last, pole});
    outline.push_back({first, pole});
}

void AddShapes(const std::vector<Line>& lines, const element& geometry, std::vector<Outline>& outlines) {
    const auto addPolygon = [&](const element& polygon) {
        for (const element chain : polygon.get_array()) CloseAtPole(outlines.emplace_back(Join(lines, chain)));
    };
    const std::string_view type = geometry["type"];
    if (type == "GeometryCollection")
        for (const element part : geometry["geometries"].get_array()) AddShapes(lines, part, outlines);
    else if (type == "Polygon") addPolygon(geometry["arcs"]);
    else if (type == "MultiPolygon")
        for (const element polygon : geometry["arcs"].get_array()) addPolygon(polygon);
}

// Sums up, row by row, how much lies to the right of the outlines' edges.
class Cover {
public:
    explicit Cover(int height) : width_(2 * height), height_(height), cells_((width_ + 2) * height) {}

    void Add(const Outline& outline) {
        const double scale = height_ / 180.;
        const auto [west, east] = std::ranges::minmax(outline, {}, &glm::dvec2::x);
        for (double turn = -360 * std::ceil((east.x - 180) / 360); west.x + turn < 180; turn += 360) {
            const auto place = [&](glm::dvec2 point) {
                return glm::dvec2((point.x + turn + 180) * scale, (90 - point.y) * scale);
            };
            glm::dvec2 from = place(outline.back());
            for (const glm::dvec2& point : outline) {
                const glm::dvec2 to = place(point);
                AddEdge(from, to);
                from = to;
            }
        }
    }

    std::vector<float> Result() const {
        std::vector<float> shares(width_ * height_);
        for (int y = 0; y < height_; ++y) {
            double sum = 0;
            for (int x = 0; x < width_; ++x) {
                sum += cells_[y * (width_ + 2) + x];
                shares[y * width_ + x] = static_cast<float>(std::min(std::abs(sum), 1.));
            }
        }
        return shares;
    }

private:
    void AddEdge(glm::dvec2 from, glm::dvec2 to) {
        const double way = from.y < to.y ? 1 : -1;
        if (way < 0) std::swap(from, to);
        const double slope = (to.x - from.x) / (to.y - from.y);
        const double last = std::min(to.y, double(height_));
        for (double y = std::max(from.y, 0.); y < last;) {
            const double next = std::min(std::floor(y) + 1, last);
            AddPiece(static_cast<int>(y), from.x + (y - from.y) * slope, from.x + (next - from.y) * slope,
                     way * (next - y));
            y = next;
        }
    }

    // Within a row. `height` is spread over the pixels that the piece crosses.
    void AddPiece(int row, double one, double other, double height) {
        const double from = std::clamp(std::min(one, other), 0., double(width_));
        const double to = std::clamp(std::max(one, other), 0., double(width_));
        double* cells = &cells_[row * (width_ + 2)];
        const int first = static_cast<int>(from), last = static_cast<int>(to);
        for (int x = first; x <= last; ++x) {
            const double left = std::max(from, double(x)), right = std::min(to, x + 1.);
            const double share = first == last ? height : height * (right - left) / (to - from);
            const double covers = share * (x + 1 - (left + right) / 2);
            cells[x] += covers;
            cells[x + 1] += share - covers;
        }
    }

    const int width_, height_;
    std::vector<double> cells_;
};

}  // namespace

std::vector<Outline> ReadContinents(std::string_view topology) {
    try {
        simdjson::dom::parser parser;
        const element root = parser.parse(topology.data(), topology.size());
        std::vector<Outline> outlines;
        AddShapes(ReadLines(root), root["objects"]["land"], outlines);
        return outlines;
    } catch (const std::exception& error) {
        throw std::runtime_error(std::string("the outlines of the continents are damaged: ") + error.what());
    }
}

std::vector<float> LandCover(const std::vector<Outline>& outlines, int height) {
    Cover cover(height);
    for (const Outline& outline : outlines)
        if (outline.size() > 2) cover.Add(outline);
    return cover.Result();
}

}  // namespace atlas
