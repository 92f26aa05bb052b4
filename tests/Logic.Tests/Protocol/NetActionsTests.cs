/*
 * Checks what each operation offered to the game sends to the server. The test class is itself the
 * request queue: NetActions builds a request and hands it over, and AcceptRequest keeps its JSON
 * and its wait flag instead of sending anything. A test calls an operation and then reads those
 * fields.
 */
using System.Text.Json;
using Ostrel.Logic.Core;
using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Tests.Protocol;

public sealed class NetActionsTests : IRequestQueue
{
    /// <summary>
    /// Holds the latest request only, as does the flag below; a further operation overwrites both.
    /// </summary>
    private string sent = "";
    private bool waited;
    private int flushes;

    /// <summary>
    /// Pairs a call with the exact JSON expected. The id stays 0 because this queue assigns none.
    /// Some arguments change on the way: an empty clan password becomes null, the overwrite flag
    /// false becomes the text False, and a team drops its empty places while the others keep their
    /// index, so A, null, B gives slots 0 and 2. A team of empty places stays as an empty list,
    /// whereas no teams at all are sent as null. The mission and stars of the cheat come from
    /// CheatSwitches.
    /// </summary>
    public static TheoryData<Func<INetActions, SentRequest>, string> Operations => new()
    {
        { a => a.BuyShopChest("Silver", 3, "ChestShop"), """{"chestId":"Silver","shopId":"ChestShop","amount":3,"id":0,"type":"buy_shop_chest"}""" },
        { a => a.ClaimFreeGems("FreeHCBundle", "desktop"), """{"platform":"desktop","packageType":"FreeHCBundle","id":0,"type":"claim_free_gems"}""" },
        { a => a.BuyCardsOffer("Knight1", 2), """{"slotId":2,"prototypeId":"Knight1","id":0,"type":"buy_cards_offer"}""" },
        { a => a.CreateClan("Owls", "We hoot", "owl", ""), """{"name":"Owls","icon":"owl","description":"We hoot","password":null,"country":null,"id":0,"type":"create_clan"}""" },
        { a => a.EditClan("We hoot", "owl", "uhu"), """{"icon":"owl","description":"We hoot","password":"uhu","id":0,"type":"edit_clan"}""" },
        { a => a.AssignClanRole("u2", Clan.Role.Leader), """{"memberKey":"u2","role":"Leader","id":0,"type":"assign_clan_role"}""" },
        { a => a.GetLeagueLeaderboard("arena", 4), """{"arena":"arena","leaderboard":2,"league":4,"event":null,"positionOnly":false,"id":0,"type":"get_leaderboard"}""" },
        { a => a.GetEventLeaderboard("hunt", LeaderboardTypes.LiveOps, true), """{"arena":null,"leaderboard":4,"league":0,"event":"hunt","positionOnly":true,"id":0,"type":"get_leaderboard"}""" },
        { a => a.StartFacebookSyncPvpMission(), """{"arena":null,"facebook":true,"id":0,"type":"start_sync_pvp_mission"}""" },
        { a => a.StartPvpMission("arena", 1), """{"arena":"arena","teamIndex":1,"enemyKey":null,"messageIndex":0,"id":0,"type":"start_pvp_mission"}""" },
        { a => a.FacebookLogin("fb1", "token"), """{"accountId":"fb1","accessToken":"token","overwrite":"","id":0,"type":"facebook_login"}""" },
        { a => a.SocialPlatformLogin(PlatformType.gamecenter, "gc1", false), """{"accountType":"gamecenter","accountId":"gc1","overwrite":"False","id":0,"type":"external_account_login"}""" },
        { a => a.UpdateUserAvatar("Wick", new Dictionary<string, string> { ["Hat"] = "h1" }, "OstrelMale"), """{"userNick":"Wick","bodyId":"OstrelMale","spriteOptions":{"Hat":"h1"},"userId":null,"id":0,"type":"update_profile"}""" },
        { a => a.UpdateTeam([["A", null, "B"], [null, null]], 1), """{"teams":[[{"id":"A","slot":0},{"id":"B","slot":2}],[]],"teamIndex":1,"id":0,"type":"update_team"}""" },
        { a => a.UpdateTeam(null, 2), """{"teams":null,"teamIndex":2,"id":0,"type":"update_team"}""" },
        { a => a.DeleteInboxMessages(null), """{"deleteIds":null,"id":0,"type":"inbox"}""" },
        { a => a.ApplyCheat(true), """{"unlockContent":true,"testMissionParty":null,"testMissionId":"m1","testUnitStars":3,"id":0,"type":"apply_cheat"}""" },
    };

    [Theory, MemberData(nameof(Operations))]
    public void An_operation_puts_its_arguments_where_the_server_looks_for_them(Func<INetActions, SentRequest> operation, string json)
    {
        operation(new NetActions(this, new CheatSwitches()));

        // Compared as text, so the order of members counts too.
        Assert.Equal(json, sent);
    }

    [Fact]
    public void Requests_wait_between_delay_and_flush()
    {
        var actions = new NetActions(this, new CheatSwitches());
        actions.DelayActions();
        // Delaying twice is deliberate: delays are not counted, and the single flush below has to
        // end both.
        actions.DelayActions();
        actions.Refresh();
        Assert.True(waited);

        actions.FlushActions();
        // The flush itself reaches the queue once and sends no request, so it takes another one to
        // show that waiting is over.
        actions.Refresh();
        Assert.Equal((false, 1), (waited, flushes));
    }

    /// <summary>
    /// Serializes at once with the settings for requests. The callback is never called, so nothing
    /// that depends on a reply runs in these tests.
    /// </summary>
    SentRequest IRequestQueue.AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait)
    {
        sent = JsonSerializer.Serialize<ActionRequest>(request, Wire.Requests);
        waited = wait;
        return new SentRequest();
    }

    void IRequestQueue.FlushRequests() => flushes++;

    /// <summary>
    /// A device store that ignores writes and knows two values, the mission m1 and 3 stars, which
    /// the cheat operation reads.
    /// </summary>
    private sealed class CheatSwitches : IDataSaver
    {
        public void DeleteAll() { }
        public void DeleteKey(string key) { }
        public void Save(string key, string value) { }
        public void Save(string key, float value) { }
        public void Save(string key, bool value) { }
        public void Save(string key, int value) { }
        public void Save(string key, Serializable record) { }
        /// <summary>
        /// Nothing is stored, so the caller gets back the record it passed in.
        /// </summary>
        public T GetSerializable<T>(string key, T record) where T : Serializable => record;
        public string GetString(string key) => key == "cheatMissionId" ? "m1" : "";
        public bool GetBool(string key) => false;
        public float GetFloat(string key) => 0;
        public int GetInt(string key) => key == "cheatUnitStars" ? 3 : 0;
        /// <summary>
        /// Must name the same keys that GetString and GetInt answer; a key added there belongs here
        /// too.
        /// </summary>
        public bool HasKey(string key) => key is "cheatMissionId" or "cheatUnitStars";
    }
}
