/*
 * Lists the events that AnalyticsManager can send, and gives each both its reported name and its
 * place in a bit mask. Track sends the member's name as text, so renaming one renames the event in
 * the reports. IsEssential shifts the mask by the member's number, so a changed number takes over
 * another event's bit, and a new event is not essential until its bit is set.
 */
using System.Diagnostics.CodeAnalysis;

namespace Ostrel.Game.Services.Reports;

/// <summary>What is counted of how the game is played, by the names that stand in the reports. The numbers are fixed.</summary>
[SuppressMessage("Naming", "CA1707", Justification = "These names stand in the reports.")]
public enum AnalyticsEvent
{
    tutorial_step = 0,
    notification_open = 1,
    level_start = 2,
    level_start_unit = 3,
    zoom_data = 4,
    level_end_unit = 5,
    level_end = 6,
    pooling_load_time = 7,
    battle_load_time = 8,
    arena_load_time = 9,
    prebattle_load_time = 10,
    shop_load_time = 11,
    cards_load_time = 12,
    offer_show = 13,
    offer_interaction = 14,
    offer_buy = 15,
    asset_bundle_bg_download_started = 16,
    asset_bundle_bg_download_finished = 17,
    asset_bundle_fg_download_finished = 18,
    asset_bundle_fg_download_started = 19,
    ad_not_available = 20,
    ad_failed = 21,
    ad_skipped = 22,
    ad_watched = 23,
    like_game = 24,
    rate_game = 25,
    shop_opened = 26,
    facebook_invite = 27,
    shop_item_clicked = 28,
    sync_pvp_connect = 29,
    sync_pvp_opponent_found = 30,
    sync_pvp_start = 31,
    sync_pvp_finish = 32,
    sync_pvp_desync = 33,
    battle_performance = 34,
    menu_performance = 35,
    ar_opened = 36,
    game_event_url_click = 37,
}
