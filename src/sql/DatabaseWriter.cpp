#include "sql/DatabaseWriter.h"
#include "sql/Database.h"
#include "stage/Clock.h"
#include "stage/Files.h"
#include <set>

/// One file on its way.
class Job {
  public:
    Job(std::vector<SqlTable> tables, const std::string& path, const std::string& key)
        : tables(std::move(tables)), path(path), key(key) {
        // What a killed save has left is written over by the next one; two at a time go side by side.
        auto slash = path.rfind('/') + 1; // 0 when there is none
        fresh = path.substr(0, slash) + "." + path.substr(slash) + ".new";
        while (!underWay().insert(fresh).second) fresh.insert(slash + 1, "+");
        for (auto& table : this->tables) total += table.rows();
    }
    ~Job() {
        insert.reset();
        database.reset();
        if (!finished) stage::files::remove(fresh);
        underWay().erase(fresh);
    }
    /// Writes up to `rows` rows; false when there is nothing left to do, or when it has failed.
    bool step(std::size_t rows) {
        if (!database && !begin()) return false;
        for (; rows && table < tables.size(); ) {
            SqlTable& now = tables[table];
            if (!insert) {
                if (database->executeSql(now.create); !database->lastError.empty()) return stop(database->lastError);
                insert = std::make_unique<Database::Statement>(*database, now.insert);
            }
            std::size_t until = std::min(now.rows(), row + rows);
            for (; row < until; ++row, ++written, --rows)
                if (const Value* values = &now.values[row * std::size_t(now.columns)]; !insert->insert(values, now.columns))
                    return stop(now.name + " " + values->text() + ": " + database->lastError);
            if (row == now.rows()) insert.reset(), row = 0, ++table;
        }
        return table < tables.size() || end();
    }
    double share() const { return total ? double(written) / double(total) : 1; }
    bool finished = false;
    std::string error;

  private:
    static std::set<std::string>& underWay() {
        static std::set<std::string> files;
        return files;
    }
    bool stop(const std::string& why) {
        error = why.empty() ? "存档保存失败。" : why;
        return false;
    }
    bool begin() {
        auto slash = path.rfind('/');
        if (slash != std::string::npos && slash) stage::files::makeFolder(path.substr(0, slash));
        stage::files::remove(fresh);
        database = Database::open(fresh, key, error, Database::Create);
        if (!database) return false;
        // Nobody else sees the file yet and a broken one is thrown away, so it needs no journal.
        for (const char* setting : {"PRAGMA journal_mode = OFF", "PRAGMA synchronous = FULL", "PRAGMA locking_mode = EXCLUSIVE", "BEGIN"})
            database->executeSql(setting);
        return database->lastError.empty() || stop(database->lastError);
    }
    /// Checks the new file and puts it in the old one's place.
    bool end() {
        database->executeSql("COMMIT");
        if (!database->lastError.empty()) return stop(database->lastError);
        database.reset();
        auto again = Database::open(fresh, key, error);
        if (!again) return false;
        for (auto& expected : tables)
            if (std::size_t(again->getRecordNum(expected.name, "*")) != expected.rows() || !again->lastError.empty())
                return stop("数据表" + expected.name + "不完整。");
        again.reset();
        if (!stage::files::move(fresh, path)) return stop("存档文件无法替换。");
        finished = true;
        return false;
    }

    std::vector<SqlTable> tables;
    std::string path, key, fresh;
    std::unique_ptr<Database> database;
    std::unique_ptr<Database::Statement> insert;
    std::size_t table = 0, row = 0, written = 0, total = 0;
};

void databasewriter::write(std::vector<SqlTable> tables, const std::string& path, const std::string& key, Pace pace,
                           std::function<void()> done, std::function<void(const std::string&)> failed,
                           std::function<void(double)> progress) {
    auto job = std::make_shared<Job>(std::move(tables), path, key);
    auto timer = std::make_shared<stage::TimerId>();
    *timer = stage::Clock::main().every(pace.every, [=] {
        if (job->step(std::size_t(pace.rows))) {
            if (progress) progress(job->share());
            return;
        }
        stage::Clock::main().cancel(*timer);
        if (job->finished) {
            if (done) done();
        } else if (failed) failed(job->error);
    });
}

bool databasewriter::writeNow(const std::vector<SqlTable>& tables, const std::string& path, const std::string& key,
                              std::string& error) {
    Job job(tables, path, key);
    while (job.step(1 << 20)) {}
    error = job.error;
    return job.finished;
}
