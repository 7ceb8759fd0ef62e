// Reads the screen as a proofreader would, for tests and scripts: layouts are drawn with one text on one screen, and
// then meet longer words and other proportions.
#pragma once
#include <string>
#include <vector>

class Node;

// One line for each visible text that is cut off, breaks inside a word, sticks out of its box or the screen, overlaps
// another, is too small to read, or is a key without its text. With `only`, just for the texts below that node.
std::vector<std::string> Proofread(const Node* only = nullptr);
