#pragma once
// For whoever looks for a fault on a running client.

#include <string>

class Value;
namespace engine {
class Node;
}

namespace Common {

// What a developer shall stumble over and a player shall not: thrown with Config::Debug, else a line in the log.
void debugError(const std::string& message);
bool debugAssert(bool condition, const std::string& message);  // gives the condition back

std::string valueTree(const Value& root);  // a line for each value, "+key [value]", after the keys above it
void print_r(const Value& root, const std::string& label = {});  // with Config::Debug only
void printTexInfo();                                             // what the pictures in memory take

std::string nodeTree(const engine::Node& root);  // a line for each node, "+" before those with children
void printNodeTree();                            // of the scene, into NodeTree.txt in the user's folder
void printRoleLayerChild();                      // of the world, into MapRoleLayer.txt

bool CheckText(std::string_view text);  // the interface's font has all of its characters

}
