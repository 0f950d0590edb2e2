#include "services/Compressor.h"

#include "engine/Clock.h"
#include "services/BitArrayStream.h"
#include "services/Config.h"
#include "services/EncodeUtil.h"
#include "services/Log.h"

#include <array>
#include <vector>

namespace lumistra {

namespace {

constexpr int HEADER_BITS = 32;         // the bit count stands before the bits
constexpr int DEEPEST = 255;            // 256 different bytes cannot lie deeper
constexpr std::size_t MOST_NODES = 511; // 256 leaves, and 255 nodes that join them
constexpr int NONE = -1;

struct Node {
    int left = NONE, right = NONE, parent = NONE;
    int weight = 0;
    std::uint8_t value = 0;

    bool IsLeaf() const { return left == NONE; }
};

// The code tree. Nodes refer to each other by their places.
struct Tree {
    std::vector<Node> nodes;
    int root = NONE;

    int Add(const Node& node) {
        nodes.push_back(node);
        return static_cast<int>(nodes.size()) - 1;
    }
    Node& At(int place) { return nodes[place]; }
    const Node& At(int place) const { return nodes[place]; }
};

// The place in the list of the lightest node; of equal ones the last. One place may be left out.
std::size_t Lightest(const Tree& tree, const std::vector<int>& list, std::size_t without = SIZE_MAX) {
    std::size_t best = SIZE_MAX;
    for (std::size_t i = 0; i < list.size(); ++i) {
        if (i == without) continue;
        if (best == SIZE_MAX || tree.At(list[i]).weight <= tree.At(list[best]).weight) best = i;
    }
    return best;
}

Tree BuildTree(std::span<const std::uint8_t> data) {
    std::array<int, 256> weights{};
    for (const std::uint8_t byte : data) ++weights[byte];
    Tree tree;
    std::vector<int> list;
    for (int value = 0; value < 256; ++value) {
        if (weights[value] == 0) continue;
        Node leaf;
        leaf.weight = weights[value];
        leaf.value = static_cast<std::uint8_t>(value);
        list.push_back(tree.Add(leaf));
    }
    if (list.size() == 1) { // one value alone needs a bit, too
        Node root;
        root.left = root.right = list[0];
        tree.root = tree.Add(root);
        tree.At(list[0]).parent = tree.root;
        return tree;
    }
    while (list.size() > 1) {
        const std::size_t first = Lightest(tree, list), second = Lightest(tree, list, first);
        Node inner;
        inner.left = list[second];
        inner.right = list[first];
        inner.weight = tree.At(inner.left).weight + tree.At(inner.right).weight;
        const int place = tree.Add(inner);
        tree.At(inner.left).parent = tree.At(inner.right).parent = place;
        list.push_back(place);
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(std::max(first, second)));
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(std::min(first, second)));
    }
    tree.root = list[0];
    return tree;
}

// A leaf is a 1 and its byte; an inner node a 0 and its left part, and a 0 and its right one.
void WriteTree(const Tree& tree, int place, BitArrayOutputStream& bits) {
    const Node& node = tree.At(place);
    if (node.IsLeaf()) {
        bits.Write(1);
        for (int i = 0; i < 8; ++i) bits.Write(node.value >> i);
        return;
    }
    for (const int child : {node.left, node.right}) {
        bits.Write(0);
        WriteTree(tree, child, bits);
    }
}

// The path from the root to each byte value: false left, true right.
std::array<std::vector<bool>, 256> MakeCodes(const Tree& tree) {
    std::array<std::vector<bool>, 256> codes;
    for (int leaf = 0; leaf < static_cast<int>(tree.nodes.size()); ++leaf) {
        if (!tree.At(leaf).IsLeaf()) continue;
        std::vector<bool>& code = codes[tree.At(leaf).value];
        for (int place = leaf; tree.At(place).parent != NONE; place = tree.At(place).parent) {
            const Node& parent = tree.At(tree.At(place).parent);
            code.insert(code.begin(), parent.right == place && parent.left != place);
        }
    }
    return codes;
}

class BitReader {
public:
    explicit BitReader(std::span<const std::uint8_t> data) : bits_(data, HEADER_BITS / 8) {}

    int Read() {
        const int bit = bits_.Read();
        if (bit < 0) throw EOFException("the compressed data ends early");
        ++position_;
        return bit;
    }
    long long Position() const { return position_; }

private:
    BitArrayInputStream bits_;
    long long position_ = HEADER_BITS;
};

[[noreturn]] void FailDamaged() {
    throw FormatException("the compressed data is damaged");
}

int ReadTree(BitReader& reader, Tree& tree, int depth) {
    if (depth > DEEPEST || tree.nodes.size() > MOST_NODES) FailDamaged();
    Node node;
    if (reader.Read() == 1) {
        for (int i = 0; i < 8; ++i) node.value = static_cast<std::uint8_t>(node.value | reader.Read() << i);
        return tree.Add(node);
    }
    node.left = ReadTree(reader, tree, depth + 1);
    if (reader.Read() == 0) node.right = ReadTree(reader, tree, depth + 1); // else there is none, and no code may lead there
    return tree.Add(node);
}

void LogTime(const char* label, long long since) {
    if (Config::PRINT && Config::LOG_COMPRESS)
        Log::Info(label + std::to_string((engine::Clock::SteadyNanos() - since) / 1'000'000));
}

} // namespace

// "aab" becomes the count of the bits that follow, the tree 0 1a 0 1b, and the codes 0, 0 and 1.
Bytes Compressor::Compress(std::span<const std::uint8_t> data) {
    if (data.empty()) return {};
    long long start = engine::Clock::SteadyNanos();
    const Tree tree = BuildTree(data);
    LogTime("符号化時間=", start);
    start = engine::Clock::SteadyNanos();
    BitArrayOutputStream bits;
    for (int i = 0; i < HEADER_BITS; ++i) bits.Write(0);
    WriteTree(tree, tree.root, bits);
    const std::array<std::vector<bool>, 256> codes = MakeCodes(tree);
    for (const std::uint8_t byte : data) {
        for (const bool bit : codes[byte]) bits.Write(bit);
    }
    const int count = bits.BitCount() - HEADER_BITS;
    Bytes result = bits.ToByteArray();
    EncodeUtil::IntToByteAry(count, result, true);
    LogTime("圧縮時間=", start);
    return result;
}

Bytes Compressor::Expand(std::span<const std::uint8_t> data) {
    if (data.empty()) return {};
    const long long start = engine::Clock::SteadyNanos();
    const long long end = static_cast<long long>(EncodeUtil::ByteAryToInt(data, true)) + HEADER_BITS;
    if (end > static_cast<long long>(data.size()) * 8) throw EOFException("the compressed data ends early");
    BitReader reader(data);
    Tree tree;
    tree.root = ReadTree(reader, tree, 0);
    if (tree.At(tree.root).IsLeaf()) FailDamaged(); // its code would have no bits, and the data no end
    std::vector<std::uint8_t> result;
    while (reader.Position() < end) {
        int place = tree.root;
        while (!tree.At(place).IsLeaf()) {
            place = reader.Read() == 1 ? tree.At(place).right : tree.At(place).left;
            if (place == NONE) FailDamaged();
        }
        result.push_back(tree.At(place).value);
    }
    if (result.empty() || reader.Position() != end) FailDamaged(); // the bit count is wrong
    LogTime("解凍時間=", start);
    return Bytes(std::span<const std::uint8_t>(result));
}

} // namespace lumistra
