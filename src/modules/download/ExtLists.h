#pragma once
// For building the extension packs: the folders and files that the tables put into each.

#include <map>
#include <string>
#include <vector>

namespace Common {

std::map<std::string, std::vector<std::string>> extLists(const std::string& root);  // "res_android/"

}
