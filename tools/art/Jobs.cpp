#include "Jobs.h"
#include "InParallel.h"
#include "Ink.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>
#include <stdexcept>

namespace fs = std::filesystem;

namespace art {

std::string readFile(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    if (!in) throw std::runtime_error("can't read " + path);
    return {std::istreambuf_iterator<char>(in), {}};
}

static std::string digest(std::string_view text) {
    std::uint64_t h = 0xcbf29ce484222325u;
    for (unsigned char c : text) h = (h ^ c) * 0x100000001b3u;
    char out[17];
    std::snprintf(out, sizeof out, "%016llx", static_cast<unsigned long long>(h));
    return out;
}

void Jobs::drawnBy(const std::vector<std::string>& files) {
    std::string all = readFile(sources + "/tools/art/Ink.cpp");
    for (const std::string& file : files) all += readFile(sources + "/tools/art/" + file);
    painters = digest(all);
}

void Jobs::picture(const std::string& path, int width, int height, const std::string& words,
                   std::function<void(Canvas&)> draw) {
    std::string key = digest(painters + words + " " + std::to_string(width) + "x" + std::to_string(height));
    jobs.push_back({path, key,
                    [=](const std::string& file) {
                        Canvas canvas(width, height);
                        draw(canvas);
                        canvas.save(file);
                    },
                    width, height, draw});
}

void Jobs::text(const std::string& path, std::string content) {
    jobs.push_back({path, digest(content), [=](const std::string& file) { std::ofstream(file) << content; }});
}

int Jobs::run() {
    std::string memory = target + "/.art";
    std::map<std::string, std::string> done;
    if (std::ifstream in(memory); in)
        for (std::string key, path; in >> key && std::getline(in >> std::ws, path);) done[path] = key;

    std::set<std::string> wanted;
    std::vector<const Job*> open;
    for (const Job& job : jobs) {
        if (!wanted.insert(job.path).second) throw std::runtime_error("two pictures are called " + job.path);
        if (auto old = done.find(job.path);
            old == done.end() || old->second != job.key || !fs::exists(target + "/" + job.path))
            open.push_back(&job);
    }
    for (const auto& [path, key] : done)
        if (!wanted.contains(path)) fs::remove(target + "/" + path);
    for (const Job* job : open) fs::create_directories(fs::path(target + "/" + job->path).parent_path());

    std::mutex guard;
    std::string failure;
    std::set<std::string> failed;
    inParallel(open.size(), [&](size_t i) {
        std::string file = target + "/" + open[i]->path,
                    fresh = file + ".new" + fs::path(file).extension().string();
        try {
            open[i]->make(fresh);
            fs::rename(fresh, file);
        } catch (const std::exception& error) {
            std::lock_guard lock(guard);
            failed.insert(open[i]->path);
            failure += open[i]->path + ": " + error.what() + "\n";
        }
    });

    fs::create_directories(target);
    std::ofstream out(memory);
    for (const Job& job : jobs)
        if (!failed.contains(job.path)) out << job.key << ' ' << job.path << '\n';
    if (!failure.empty()) throw std::runtime_error(failure);
    return int(open.size());
}

void Jobs::sheets(const std::string& folder, const std::string& part) const {
    fs::create_directories(folder);
    std::map<std::string, std::vector<const Job*>> groups;
    for (const Job& job : jobs)
        if (job.draw && job.path.find(part) != std::string::npos)
            groups[fs::path(job.path).parent_path().string()].push_back(&job);
    std::vector<std::function<void()>> pages;
    for (auto& [name, list] : groups) {
        int width = 0, height = 0;
        for (const Job* job : list)
            width = std::max(width, job->width), height = std::max(height, job->height);
        double cell = list.size() == 1 ? 1600
                      : width > 600    ? 380
                                       : 240,
               scale = std::min(1.0, cell / std::max(width, height));
        int w = int(width * scale) + 8, h = int(height * scale) + 26, columns = std::max(1, 1920 / w),
            rows = std::max(1, 1400 / h);
        std::string title = name;
        std::replace(title.begin(), title.end(), '/', '-');
        for (size_t from = 0, sheet = 1; from < list.size(); from += size_t(columns * rows), ++sheet)
            pages.push_back([=, &list = list] {
                int count = std::min(columns * rows, int(list.size() - from));
                Canvas page(columns * w, (count + columns - 1) / columns * h);
                page.fill(box(0, 0, page.width(), page.height()), Color(0xd9cda6));
                for (int i = 0; i < count; ++i) {
                    const Job& job = *list[from + size_t(i)];
                    Canvas picture(job.width, job.height);
                    job.draw(picture);
                    page.draw(picture, i % columns * w + 4, i / columns * h + 4, scale);
                    page.text(fs::path(job.path).stem().string(), i % columns * w + w / 2.0,
                              i / columns * h + h - 10, 13, Ink);
                }
                page.save(folder + "/" + title + "-" + std::to_string(sheet) + ".png");
            });
    }
    inParallel(pages.size(), [&](size_t i) { pages[i](); });
}

std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, separator);) parts.push_back(part);
    return parts;
}

std::vector<std::string> numbered(const std::string& pattern) {
    size_t open = pattern.find('{'), close = pattern.find('}');
    if (open == std::string::npos || close == std::string::npos) return {pattern};
    int from = 0, to = 0;
    if (std::sscanf(pattern.c_str() + open, "{%d-%d}", &from, &to) != 2 || to < from)
        throw std::runtime_error("no range of numbers in " + pattern);
    std::vector<std::string> result;
    for (int i = from; i <= to; ++i)
        result.push_back(pattern.substr(0, open) + std::to_string(i) + pattern.substr(close + 1));
    return result;
}

std::string Row::get(std::string_view column) const {
    for (size_t i = 0; i < columns->size() && i < cells.size(); ++i)
        if ((*columns)[i] == column) return cells[i];
    return {};
}

Table::Table(const std::string& path) {
    std::istringstream in(readFile(path));
    for (std::string line; std::getline(in, line);) {
        if (line.empty() || line[0] == '#') continue;
        if (columns.empty()) columns = split(line, '\t');
        else rows.push_back({&columns, split(line, '\t')});
    }
}

} // namespace art
