#pragma once
// For whoever makes the extension packs: which folders and files the tables put into each.

#include <map>
#include <string>
#include <vector>

namespace Common {

std::map<std::string, std::vector<std::string>> extLists(const std::string& root);  // "res_android/"

}
