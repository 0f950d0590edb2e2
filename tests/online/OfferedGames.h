#pragma once
// A lineup of the maker's games for a test: of three in the list, only the first one is released and has a banner.

#include "core/Array.h"
#include "engine/PictureCodec.h"
#include "services/Compressor.h"
#include "tests/online/GameServer.h"
#include "tests/support/DataFolder.h"
#include "tests/support/Samples.h"

#include <string>

namespace lumistra::test {

inline void OfferGames(const DataFolder& folder, GameServer& server) {
    const std::string list = "\uFEFF7\tみなと町@jp.harbour@_a@1@0,50\tHarbour@com.harbour@_a@1@0,50\n"
                             "8\t山の宿@jp.inn@_a@0@0,50\n"
                             "99999\tx@y@_a@0@0,50";
    const Bytes banner = engine::EncodePng({2, 1, Array<engine::Pixel>(2), true});
    folder.AddResource("lineup.dat", samples::Archive({{"list.bin", std::string(AsText(Compressor::Compress(AsBytes(list))))},
                                                       {"gm7_a.png", std::string(AsText(banner))}}));
    const std::string released = "0,1,2,10,11,12\n7,,Harbour,jp.harbour,0,5\n8,,Inn,jp.inn,0,5";
    server.On("appli.php", Good(Int32(1) + Int32(static_cast<int>(released.size())) + released));
}

} // namespace lumistra::test
