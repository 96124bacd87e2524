#include "sql/DatabaseWriter.h"
#include "core/DataFolder.h"
#include "sql/Database.h"
#include "stage/Background.h"
#include "stage/Files.h"
#include <atomic>

/// One file on its way.
struct Job {
    std::vector<SqlTable> tables;
    std::string path, key;
    std::atomic<double> share = 0;
    std::string error; // empty when the new file has taken its place

    void run() {
        auto slash = path.rfind('/') + 1; // 0 when there is none
        const std::string fresh = path.substr(0, slash) + "." + path.substr(slash) + ".new";
        if (slash > 1) stage::files::makeFolder(path.substr(0, slash - 1));
        stage::files::remove(fresh); // what a killed save has left
        if (write(fresh) && check(fresh) && !stage::files::move(fresh, path)) error = "存档文件无法替换。";
        if (!error.empty()) {
            stage::files::remove(fresh);
            Log(path + " was not written: " + error); // whole; the player reads what he can do about it
            error = error.find(DISK_FULL) != error.npos ? DISK_FULL : "无法写入。";
        }
        tables.clear();
    }

  private:
    bool stop(const std::string& why) {
        error = why.empty() ? "存档保存失败。" : why;
        return false;
    }
    bool write(const std::string& fresh) {
        auto database = Database::open(fresh, key, error, Database::Create);
        if (!database) return stop(error);
        auto run = [&](const std::string& sql) {
            database->executeSql(sql);
            return database->lastError.empty() || stop(database->lastError);
        };
        // Nobody else sees the file yet and a broken one is thrown away, so it needs no journal.
        for (const char* setting : {"PRAGMA journal_mode = OFF", "PRAGMA synchronous = FULL",
                                    "PRAGMA locking_mode = EXCLUSIVE", "BEGIN"})
            if (!run(setting)) return false;
        std::size_t total = 1, written = 0; // values: rows differ too much in length to tell how far it is
        for (auto& table : tables) total += table.values.size();
        for (auto& table : tables) {
            if (!run(table.create)) return false;
            Database::Statement insert(*database, table.insert);
            for (std::size_t row = 0; row < table.rows(); ++row) {
                const Value* values = &table.values[row * std::size_t(table.columns)];
                if (!insert.insert(values, table.columns))
                    return stop(table.name + " " + values->text() + ": " + database->lastError);
                share = double(written += std::size_t(table.columns)) / double(total);
            }
        }
        return run("COMMIT");
    }
    bool check(const std::string& fresh) {
        auto again = Database::open(fresh, key, error);
        if (!again) return stop(error);
        for (auto& expected : tables)
            if (std::size_t(again->getRecordNum(expected.name, "*")) != expected.rows() ||
                !again->lastError.empty())
                return stop("数据表" + expected.name + "不完整。");
        return true;
    }
};

/// The latest file. Each one waits for the one before it, so that what was asked for last stays; and the
/// program ends only when it is written.
static std::shared_future<void>& latest() {
    static std::shared_future<void> job;
    return job;
}

void databasewriter::write(std::vector<SqlTable> tables, const std::string& path, const std::string& key,
                           std::function<void()> done, std::function<void(const std::string&)> failed,
                           std::function<void(double)> progress) {
    auto job = std::make_shared<Job>(std::move(tables), path, key);
    std::shared_future<void> written = std::async(std::launch::async, [job, before = latest()] {
        if (before.valid()) before.wait();
        job->run();
    });
    latest() = written;
    auto end = [=] {
        if (job->error.empty()) {
            if (done) done();
        } else if (failed) failed(job->error);
    };
    stage::whenFinished(written, end, [=] {
        if (progress) progress(job->share);
    });
}

bool databasewriter::writeNow(std::vector<SqlTable> tables, const std::string& path, const std::string& key,
                              std::string& error) {
    if (latest().valid()) latest().wait();
    Job job{std::move(tables), path, key};
    job.run();
    error = job.error;
    return error.empty();
}
