#pragma once
// The short notices that slide up from the lower edge of the map: money earned, things found, guests who like the shop better.
// Of the queue the first two move and show.

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class PopupMessages {
public:
    enum {
        PUPID_GUEST_LVUP,
        PUPID_GET_STOREINOCOME,
        PUPID_MAYOR_APPROVALRATING100,
        PUPID_GET_MONEY,
        PUPID_GET_HEART,
        PUPID_GET_COIN,
        PUPID_KEEPCOST,
        PUPID_GET_SHELF,
        PUPID_GET_TOWNTENANT,
        PUPID_GET_GOODS,
        PUPID_GET_ITEM,
        PUPID_GET_ITEM_MULTIPLE,
        PUPID_GET_MATERIAL,
        PUPID_GET_GUEST,
        PUPID_GET_CLERK,
        PUPID_GET_GOODSCOMBI,
        PUPID_GET_STOREFORM,
        PUPID_GET_LAYOUT,
        PUPID_GET_POLICY,
        PUPID_GET_STAFFBUDGE,
        PUPID_SUPPOLEMENTATION_MATERIAL,
        PUPID_TOWN_VACANT_GETCHANCE,
        PUPID_RECEIVE_SHOPGOODS,
        PUPID_GET_MENU,
        PUPID_GET_OPENHOUR,
        PUPID_TOWN_ADDTENANT,
        PUPID_TOWN_ADDTENANT_NEW,
        PUPID_APPEAR_RIVAL,
        PUPID_MAX,
    };
    static const std::array<const char*, PUPID_MAX> PUP_STR;
    static constexpr int PUP_WAIT = 1; // steps until a notice shows
    static constexpr int POPUP_BASETIME = 80, POPSPEED = 8;
    static constexpr int POPMEG_H1 = 18, POPMEG_H2 = 20; // full heights of the second and the first notice
    static constexpr int EN_POPUP_FONTSIZE = 12;         // unused: all texts begin with it
    enum { HELPMSG_MODE_MONEY, HELPMSG_MODE_HEART, HELPMSG_MODE_COIN };

    struct GuestLevelUp {
        int guest = 0, walletIncrease = 0;
    };
    struct PopupMessage {
        int id = 0;
        std::string text;
        int count = 0; // shown while above 0; below 0 it still waits
        int time = POPUP_BASETIME;
        std::int64_t value = 0; // of messages with an amount
        GuestLevelUp levelUp;
    };

    // The texts of the kind with their placeholders filled from args, which tabs separate.
    void AddPopupMessage(int id, std::string_view args, int wait = PUP_WAIT);
    void AddPopupMessage(int id, std::string msg, int count, int time, bool insert); // for the one above; insert: ahead of all
    void AddPopuupMessageSpObj(int id, std::string_view args, std::int64_t value);
    void AddPopuupMessageLvUp(int id, std::string_view args, const GuestLevelUp& levelUp);
    void RemovePopupMessages(int id);
    void ClearPopupMessages() { popupMessages_.clear(); }
    const std::vector<PopupMessage>& GetPopupMessages() const { return popupMessages_; }

    static constexpr int MOVING = 2; // of the queue
    static int HeightOf(const PopupMessage& message, int fullHeight);
    void UpdatePopupMessage();
    int GetPopupMessageTopY(int bottom) const; // where other things can stand above them

private:
    std::vector<PopupMessage> popupMessages_;
};

} // namespace lumistra
