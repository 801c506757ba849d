#pragma once

namespace client {

// Names of sounds in content/sounds.xml.
struct SoundKeys {
    static constexpr const char* CLICK_MARKER_SOUND = "Click Marker";
    static constexpr const char* TENANTS_PAGE_SOUND = "Tenants Page";
    static constexpr const char* COIN_X3_SOUND = "Coin X3";
    static constexpr const char* COLLECTED_ITEM_SOUND = "Collected Item";
    static constexpr const char* ACCEPT_MISSION_SOUND = "Accept Mission";
    static constexpr const char* CAMERA_ZOOM_SOUND = "Camera Zoom";
    static constexpr const char* CAR_CRASH_SOUND = "Car Crash";
    static constexpr const char* NEW_DISCOVERY_SOUND = "New Discovery";
    static constexpr const char* SHOP_EXIT_SOUND = "Shop Exit";
    static constexpr const char* STAMP_SOUND = "New Stamp";
    static constexpr const char* PIG_SOUND = "Pig";
    static constexpr const char* TAP_VAN_SOUND = "Tap Van";
    static constexpr const char* ERROR_SOUND = "Error";
    static constexpr const char* HELP_CLICK_SOUND = "Help Click";
    static constexpr const char* MISSION_REWARD_SOUND = "Mission Reward";
    static constexpr const char* LEAVE_SHOP_SOUND = "Leave Shop";
    static constexpr const char* SIGNATURE_COMPLETE_SOUND = "New Signature";
    static constexpr const char* COLLECT_NEWS_REWARD_SOUND = "Collect News Reward";
    static constexpr const char* GEM_STORE_SOUND = "Gem Store";
    static constexpr const char* SETTINGS_SOUND = "Settings";
    static constexpr const char* BUILDING_LIST_SOUND = "Building List";
    static constexpr const char* CONFIRM_TENANT_SOUND = "Confirm Tenant";
    static constexpr const char* ITEM_CLICK_SOUND = "Item Click";
    static constexpr const char* ENTER_TAXI_SOUND = "Enter Taxi";
    static constexpr const char* LEAVE_TAXI_SOUND = "Leave Taxi";
    static constexpr const char* SHOP_ENTRANCE_SOUND = "Shop Entrance";
    static constexpr const char* NEWS_SOUND = "News";
    static constexpr const char* BOOST_SOUND = "Boost";
    static constexpr const char* AFTER_BOOST_SOUND = "After Boost";
    static constexpr const char* COLLECT_COIN_SOUND = "Collect Coin";
    static constexpr const char* COLLECT_ITEM_SOUND = "Collect Item";
    static constexpr const char* CARD_SWIPE_SOUND = "Card Swipe";
    static constexpr const char* BACK_TAP_SOUND = "Back Tap";
    static constexpr const char* MAIN_TAP_SOUND = "Main Tap";
    static constexpr const char* CLAIM_SOUND = "Claim";
    static constexpr const char* RESEARCH_SOUND = "Research";
    static constexpr const char* BABY_BOY_SOUND = "Baby Boy";
    static constexpr const char* BABY_GIRL_SOUND = "Baby Girl";
    static constexpr const char* GRADUATION_SOUND = "Graduation";
    static constexpr const char* PHONE_RING_SOUND = "Phone Ring";
    static constexpr const char* LEVEL_UP_SOUND = "Level Up";
    static constexpr const char* DRONE_CRASH_SOUND = "Drone Crash";
    static constexpr const char* SELECT_EMPTY_PROPERTY_SOUND = "Select Empty Property";
    static constexpr const char* SELECT_OWNED_PROPERTY_SOUND = "Select Owned Property";
    static constexpr const char* EDIT_PROPERTY_SOUND = "Edit Property";
    static constexpr const char* UPGRADE_PROPERTY_SOUND = "Upgrade Property";
    static constexpr const char* COLLECT_RENT_SOUND = "Collect Rent";
    static constexpr const char* REGISTER_SOUND = "Register";
    static constexpr const char* MENU_OPEN_SOUND = "Menu Open";
    static constexpr const char* PHONE_MENU_SOUND = "Phone Menu";
    static constexpr const char* IN_MENU_TAP_SOUND = "In-Menu Tap";
    static constexpr const char* MENU_CLOSE_SOUND = "Menu Close";
    static constexpr const char* QUIET_CITY_ATMOS_LOOP_SOUND = "Quiet City Atmos LOOP";
    static constexpr const char* SPEECH_TEXT_LOOP_SOUND = "Speech Text LOOP";
    static constexpr const char* SIGNATURE_LOOP_SOUND = "Signature LOOP";
    static constexpr const char* CONTRACT_OPEN_SOUND = "Contract Open";
    static constexpr const char* BUILDING_ZOOM_SOUND = "Building Zoom";
    static constexpr const char* DRONE_LAUNCH_SOUND = "Drone Launch";
    static constexpr const char* DRONE_MISS_SOUND = "Drone Miss";
    static constexpr const char* FILTER_TAP_SOUND = "Filter Tap";
    static constexpr const char* MAJOR_BUILDING_UPGRADE_SOUND = "Major Building Upgrade";
    static constexpr const char* MINOR_BUILDING_UPGRADE_SOUND = "Minor Building Upgrade";
    static constexpr const char* QUICK_UPGRADE_SOUND = "Quick Upgrade";
    static constexpr const char* SEND_MSG_SOUND = "Send Msg";
    static constexpr const char* TAP_TREE_SOUND = "Tap Tree";
};

}  // namespace client
