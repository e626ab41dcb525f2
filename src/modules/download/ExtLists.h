#pragma once
// The folders and files of each extension pack.

#include <map>
#include <string>
#include <vector>

namespace Common {

std::map<std::string, std::vector<std::string>> extLists(const std::string& root);  // root: a prefix for each path

}
