#pragma once
#include <string>
#include <vector>

/// Files below a base folder, as the lists of saved games handle them. A path that leaves the folder does
/// nothing; a failure is false or an empty list, and the caller says what he makes of it.
namespace FileOperation {
bool CopyFile(const std::string& base, const std::string& source,
              const std::string& target); ///< replaces the target
bool MoveFile(const std::string& base, const std::string& source,
              const std::string& target); ///< replaces the target
bool DeleteFile(const std::string& base, const std::string& source);
std::vector<std::string> getFileListing(const std::string& base,
                                        const std::string& folder); ///< without hidden entries
} // namespace FileOperation
