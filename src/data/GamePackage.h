#pragma once
#include "core/Json.h"
#include <string>
#include <vector>

/// A package of portraits that a server offers. Its pictures bear the names of the program's own.
struct PackageRow {
    std::string ID; ///< also of its folder, so letters, digits, "-" and "_" only
    std::string Name;
    std::string ThumbPath, JsonPath; ///< its picture and its description, below the writable root
    std::string ZipURL;
    std::string ZipSize; ///< as it is shown
    std::string Author;
    std::string Date; ///< "2026-1-31"
    std::string Description;
    int Done = 0; ///< 1: its pictures are here
};

/// The packages that this machine knows, a small database in the data folder. Every question reads it anew.
class GamePackage {
  public:
    explicit GamePackage(std::string path = ""); ///< without a path the one in the data folder

    std::vector<PackageRow> getPackageList() const; ///< by id
    /// What a server's list brings: packages that are new, or of a later date than the known ones, which then
    /// have to be fetched again. Answers those; `error` says when they could not be kept.
    struct Offered {
        PackageRow package;
        std::string thumbnail, json; ///< addresses
    };
    std::vector<Offered> merge(const Json& packages, std::string& error);
    bool setPackageDone(const std::string& id, bool done);
    bool deletePackage(const std::string& id);

    static std::string folder(const std::string& id); ///< where its pictures lie; "" for what is no id

  private:
    bool write(const std::vector<PackageRow>& packages, std::string& error);
    std::string path;
};
