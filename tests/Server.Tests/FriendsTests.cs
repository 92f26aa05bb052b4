/*
 * Checks accounts, passwords, invitations and friendships against a running server. Logging in
 * takes two steps: the password is posted to the server, which answers with a proof, and a game
 * request then carries the proof and tells which profile the computer goes on with. Friendships
 * begin in two ways: the link of an invitation makes friends at once, while a word or a player's
 * key only knocks and waits for an answer. Several tests write rows straight into the database to
 * get crowds that would take too long to play.
 */
using System.Net;
using System.Text.Json;
using Dapper;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;
using static Ostrel.Server.Tests.TestAccounts;

namespace Ostrel.Server.Tests;

/// <summary>Accounts with a name and a password, and the friends that come with them.</summary>
public sealed class FriendsTests : IAsyncLifetime
{
    private TestServer server = null!;

    public async ValueTask InitializeAsync() => server = await TestServer.StartAsync();

    public ValueTask DisposeAsync() => server.DisposeAsync();

    [Fact]
    public async Task An_account_made_on_one_computer_brings_its_profile_to_another()
    {
        var (home, laptop) = (await BeginAsync(), await BeginAsync());
        // An empty UseKey tells the computer to stay with the profile it has.
        Assert.Equal("", (await server.JoinAsync(home, "Juniper")).UseKey);

        // Nobody would miss a profile that has hardly begun.
        var found = await LogInAsync(laptop, "juniper", Word);
        // The name was given with a capital letter and is found without it. The laptop's profile
        // has no victories, so the server leads it to the old one without asking for a decision.
        Assert.Equal((home.Key, "old", false), (found.UseKey, found.UserType, found.NeedsDecision));
        var taken = await FollowAsync(found);
        Assert.Equal(home.Profile.Info!.Id, taken.Profile.Info!.Id);
        // The list is there but empty, which means that the account is logged in and has no
        // friends yet.
        Assert.Empty((await taken.AskAsync(new FindFacebookFriendsRequest())).Friends!);
    }

    [Theory]
    [InlineData("True")]
    [InlineData("False")]
    public async Task Of_two_profiles_the_one_that_is_given_up_is_gone_from_rankings(string keepsCurrent)
    {
        // Three victories make both profiles worth keeping, so the server may not choose by itself
        // as it does for one that has hardly begun.
        var (home, laptop) = (await BeginAsync(victories: 3), await BeginAsync(victories: 3));
        await server.JoinAsync(home, "Juniper");
        await home.JoinClanAsync();

        // Since then a card has been taken out of the game.
        using (var store = server.OpenStore())
            store.Execute("UPDATE sections SET json = replace(json, 'Peasant1', 'Gone1') WHERE player = @Key", new { home.Key });
        // Without a choice the login only shows the other profile. The second login brings the
        // answer, and only then is one of the two given up.
        Assert.Equal(home.Profile.Info!.Id, (await LogInAsync(laptop, "Juniper", Word)).PreviousUserInfo!.Id);
        var chosen = await LogInAsync(laptop, "Juniper", Word, keepsCurrent);
        var (kept, gone) = keepsCurrent == "True" ? (laptop, home) : (home, laptop);
        // With "True" the laptop keeps its own profile and UseKey is empty. With "False" it is
        // sent to the profile from home.
        Assert.Equal(keepsCurrent == "True" ? "" : home.Key, chosen.UseKey);

        // A third player asks, because what counts is whether others can still find the profile
        // that was given up.
        var witness = await BeginAsync();
        Assert.NotNull((await witness.AskAsync(new GetUserDetailsRequest(kept.Key))).Info);
        Assert.Null((await witness.AskAsync(new GetUserDetailsRequest(gone.Key))).Info);

        // It was no mistake that cannot be mended: its address and key still lead there.
        Assert.Equal(gone.Key, (await witness.AskAsync(new RecoverAccountRequest(gone.Profile.Info!.Id!, gone.Session))).UseKey);
    }

    [Fact]
    public async Task Two_who_share_a_computer_have_a_profile_each()
    {
        var brother = await BeginAsync(victories: 1);
        await server.JoinAsync(brother, "Bram");
        // After this the computer still plays the brother's profile, but without his account, so
        // the question about friends is answered with the demand to log in.
        await brother.AskAsync(new ExternalAccountLogoutRequest("fb"));
        Assert.Equal(FindFacebookFriendsResponse.RESPONSE_CODE_FACEBOOK_LOGIN_REQUIRED, (await brother.AskAsync(new FindFacebookFriendsRequest())).ResponseCode);

        // A new account on a computer whose profile already belongs to another account must not
        // take that profile over. It gets one of its own.
        var sister = await server.JoinAsync(brother, "Odette");
        Assert.Equal("new", sister.UserType);
        Assert.NotEqual(brother.Key, sister.UseKey);
        var hers = await FollowAsync(sister);
        Assert.Equal(0, hers.Profile.Progress!.PveMissionsWon);

        // And back: nobody is asked to choose, since neither can be given up here.
        Assert.Equal(brother.Key, (await LogInAsync(hers, "Bram", Word)).UseKey);
    }

    [Fact]
    public async Task Whoever_guesses_passwords_gets_nowhere()
    {
        await server.JoinAsync(await BeginAsync(), "Juniper");
        var thief = await BeginAsync();
        // A wrong password, an unknown name and an empty password all get the same answer, so that
        // nobody can learn from it which names exist.
        foreach (var (name, word) in new[] { ("Juniper", "password"), ("Nobody", "password"), ("Juniper", "") })
            Assert.Equal("STR_ACCOUNT_WRONG", (await server.PostAsync(thief, "login", new { name, password = word })).Error);
        // Names that differ only in their capitals are the same name, and "1234567" shows that
        // seven characters are too few.
        Assert.Equal("STR_ACCOUNT_NAME_TAKEN", (await server.PostAsync(thief, "new", new { name = "JUNIPER", password = Word })).Error);
        Assert.Equal("STR_ACCOUNT_WORD_SHORT", (await server.PostAsync(thief, "new", new { name = "Thief", password = "1234567" })).Error);
        // A proof that the server has not given out is refused, even with the right name.
        await thief.RefusedAsync(new FacebookLoginRequest("Juniper", new string('0', 32), ""));

        HttpStatusCode answer;
        var tries = 0;
        // A wrong guess is still answered with OK and tells of the error in its text. Only the
        // limit changes the status, so the loop counts the guesses that were looked at.
        while ((answer = (await server.SendAsync(thief, "login", new { name = "Juniper", password = $"guess number {tries}" })).StatusCode) == HttpStatusCode.OK)
            tries++;
        Assert.Equal(HttpStatusCode.TooManyRequests, answer);
        Assert.InRange(tries, 1, 10);

        // Not even the right one helps now; later it does.
        Assert.Equal(HttpStatusCode.TooManyRequests, (await server.SendAsync(thief, "login", new { name = "Juniper", password = Word })).StatusCode);
        // The lock ends by itself. After eleven minutes the right password works again without any
        // other step.
        server.Clock.Advance(TimeSpan.FromMinutes(11));
        Assert.NotNull((await server.PostAsync(thief, "login", new { name = "Juniper", password = Word })).Proof);

        // The password must appear neither in the log nor in the database's write-ahead file,
        // where the rows written last would be found.
        Assert.DoesNotContain(server.Log.Lines, line => line.Contains(Word));
        Assert.DoesNotContain(Word, File.ReadAllText(Path.Combine(server.Folder, "game.db-wal")));
    }

    [Fact]
    public async Task Whoever_guesses_passwords_keeps_nobody_else_out()
    {
        const string home = "198.51.100.1", house = "203.0.113.1";
        var (owner, laptop, neighbour, thief) = (await BeginAsync(), await BeginAsync(), await BeginAsync(), await BeginAsync());
        await server.JoinAsync(owner, "Juniper");
        await server.JoinAsync(neighbour, "Bo");
        // Ten guesses are let through from one place. The two logins that follow show that neither
        // another name from there nor the same name from elsewhere is held up by them.
        Assert.Equal(10, await GuessAsync(house));
        Assert.Equal(HttpStatusCode.OK, await TryAsync(laptop, "login", new { name = "Bo", password = Word }, house));
        Assert.Equal(HttpStatusCode.OK, await TryAsync(laptop, "login", new { name = "Juniper", password = Word }, home));

        // From many places there are hardly more tries than from one, but not where the owner plays.
        Assert.InRange(await GuessAsync("203.0.113.2") + await GuessAsync("203.0.113.3"), 5, 10);
        // Guesses from several places together close the name everywhere, even at home, as long as
        // the owner has not been seen there.
        Assert.Equal(HttpStatusCode.TooManyRequests, await TryAsync(laptop, "login", new { name = "Juniper", password = Word }, home));
        // The owner's game asks for its bells from home. From then on the name is open from that
        // place again, although it stays closed to the guesses from others.
        using (await server.SendAsync(owner, "bells", null, home))
            Assert.Equal(HttpStatusCode.OK, await TryAsync(laptop, "login", new { name = "Juniper", password = Word }, home));

        // Nor does it help to try many names.
        for (var i = 0; i < 60; i++)
            await TryAsync(thief, "new", new { name = "", password = "" }, home);
        // Sixty failed attempts hold up whoever made them, even for a name he had not tried since.
        // The owner at the same place is not touched by it and can still log in and change her
        // password.
        Assert.Equal(HttpStatusCode.TooManyRequests, await TryAsync(thief, "login", new { name = "Bo", password = "password" }, home));
        Assert.Equal(HttpStatusCode.OK, await TryAsync(owner, "login", new { name = "Juniper", password = Word }, home));
        Assert.Equal(HttpStatusCode.OK, await TryAsync(owner, "password", new { password = Word, next = "battery staple" }, home));

        // Returns how many guesses were answered before the first refusal, without the refused
        // one.
        async Task<int> GuessAsync(string from)
        {
            var tries = 0;
            while (await TryAsync(thief, "login", new { name = "Juniper", password = "password" }, from) == HttpStatusCode.OK)
                tries++;
            return tries;
        }

        // Only the status is of interest, so the reply is closed at once.
        async Task<HttpStatusCode> TryAsync(TestPlayer player, string path, object question, string from)
        {
            using var answer = await server.SendAsync(player, path, question, from);
            return answer.StatusCode;
        }
    }

    [Fact]
    public async Task Many_passwords_from_one_place_keep_nobody_elsewhere_waiting()
    {
        var player = await TestPlayer.BeginAsync(server);
        // ToArray starts the thirty logins together. Without it they would only begin one by one
        // when somebody walks through them.
        var crowd = Enumerable.Range(0, 30).Select(guess => Try($"Nobody{guess}", "192.0.2.1")).ToArray();
        // Once the first is done the others are under way or waiting, which is the moment to come
        // from another place.
        await Task.WhenAny(crowd);
        await Try("Juniper", "192.0.2.2");
        // At most 20 of the 30 may be finished when the single login is, so it has not had to wait
        // behind the whole crowd.
        Assert.InRange(crowd.Count(static guess => guess.IsCompleted), 1, 20);
        // The rest must be awaited too, or a failed check in one of them would go unnoticed and
        // requests would still run while the server closes.
        await Task.WhenAll(crowd);

        async Task Try(string name, string from)
        {
            using var answer = await server.SendAsync(player, "login", new { name, password = TestAccounts.Word }, from);
            Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        }
    }

    [Fact]
    public async Task A_changed_password_locks_out_whoever_came_in_with_the_old_one()
    {
        var owner = await BeginAsync(victories: 1);
        await server.JoinAsync(owner, "Juniper");
        // He knows the right password and so plays the same profile as the owner, under the same
        // key.
        var thief = await FollowAsync(await LogInAsync(await BeginAsync(), "Juniper", Word));
        await owner.BootAsync();

        Assert.Equal("STR_ACCOUNT_WRONG", (await server.PostAsync(owner, "password", new { password = "guess", next = "battery staple" })).Error);
        // The new password does not count yet. The answer holds a proof, and the change takes
        // effect when the game sends that proof in a login.
        var changed = await server.PostAsync(owner, "password", new { password = Word, next = "battery staple" });
        // The batch is built by hand so that the very same request can be sent twice further down.
        var request = owner.Batch(new FacebookLoginRequest("Juniper", changed.Proof!, ""));
        var reply = await server.SendAsync(request);
        var secret = reply.Updates!.SessionKey;
        Assert.NotNull(secret);

        // The reply that tells the new secret may be lost on its way.
        Assert.Equal(secret, (await server.SendAsync(request)).Updates!.SessionKey);
        (owner.Session, owner.RequestId) = (secret, reply.LastResponseId);
        // The owner goes on with the new secret and the number of the last reply, and is still
        // logged in to her account.
        Assert.Empty((await owner.AskAsync(new FindFacebookFriendsRequest())).Friends!);

        var key = thief.Key;
        // His old secret no longer opens the profile, so starting the game leaves him with a
        // different key.
        await thief.BootAsync();
        Assert.NotEqual(key, thief.Key);
        Assert.Equal("STR_ACCOUNT_WRONG", (await server.PostAsync(thief, "login", new { name = "Juniper", password = Word })).Error);
        Assert.NotNull((await server.PostAsync(thief, "login", new { name = "Juniper", password = "battery staple" })).Proof);
    }

    /// <summary>The old word is looked at before the new one counts, and found right after it.</summary>
    [Fact]
    public async Task A_changed_password_locks_out_whoever_is_coming_in_with_the_old_one()
    {
        var owner = await BeginAsync(victories: 1);
        await server.JoinAsync(owner, "Juniper");
        // The change is prepared but not in force, since its proof is only used after the others
        // have begun to log in.
        var changed = await server.PostAsync(owner, "password", new { password = Word, next = "battery staple" });
        TestPlayer[] thieves = [await BeginAsync(), await BeginAsync(), await BeginAsync(), await BeginAsync(), await BeginAsync(), await BeginAsync()];

        // Six logins with the old password run side by side, so that some are likely to be in the
        // middle of their check when the password changes.
        var answers = Array.ConvertAll(thieves, thief => server.PostAsync(thief, "login", new { name = "Juniper", password = Word }));
        // Gives the logins time to begin. Without the pause the change could come before them, and
        // they would merely meet a password that is already wrong.
        await Task.Delay(50, TestContext.Current.CancellationToken);
        await owner.AskAsync(new FacebookLoginRequest("Juniper", changed.Proof!, ""));

        // Whether a login still got a proof or came too late, it must not lead into the account
        // any more. A missing proof is sent as an empty one.
        foreach (var (thief, answer) in thieves.Zip(await Task.WhenAll(answers)))
            await thief.RefusedAsync(new FacebookLoginRequest("Juniper", answer.Proof ?? "", ""));
    }

    [Fact]
    public async Task The_link_of_an_invitation_makes_friends_and_both_have_their_present_once()
    {
        var (host, guest) = (await BeginAsync(), await BeginAsync());
        await server.JoinAsync(host, "Juniper");
        var invitation = await server.ReadAsync(host, "invitation");
        // The code is the last part of the link, and the game sends only this part.
        var code = invitation.Link!.Split('/')[^1];
        var (status, page) = await server.GetAsync($"/come/{code}");
        Assert.Equal(HttpStatusCode.OK, status);
        Assert.Contains("Juniper", page);
        // With "game=1" the same address answers the game with data instead of a page, among it
        // the server's key.
        Assert.Equal(server.Key, JsonDocument.Parse((await server.GetAsync($"/come/{code}?game=1")).Text).RootElement.GetProperty("key").GetString());
        // A brace after the start of the main part would be a placeholder that nobody has filled
        // in.
        Assert.DoesNotContain("{", page[page.IndexOf("<main>", StringComparison.Ordinal)..]);
        // In the first row nl is wanted most but gets no page of its own; de-AT with 0.9 comes
        // before pt-BR with 0.4 and gives the German one. Where nothing fits, or the header cannot
        // be read, the page is English.
        foreach (var (browser, title) in new[] { ("nl, pt-BR;q=0.4, de-AT;q=0.9", "Juniper wartet in Ostrel auf dich"), ("nl", "Juniper waits for you in Ostrel"), (";;", "Juniper waits for you in Ostrel") })
        {
            using var visitor = new HttpClient();
            // Added without validation because ";;" is no proper header and would be rejected
            // before it is sent.
            visitor.DefaultRequestHeaders.TryAddWithoutValidation("Accept-Language", browser);
            Assert.Contains(title, await visitor.GetStringAsync(new Uri(server.Address, $"/come/{code}"), TestContext.Current.CancellationToken));
        }

        var (nobody, lost) = await server.GetAsync("/come/2222222222");
        Assert.Equal(HttpStatusCode.NotFound, nobody);
        Assert.Contains("This invitation got lost", lost);
        Assert.Equal(HttpStatusCode.NotFound, (await server.GetAsync("/come/2222222222?game=1")).Status);
        // The word of an invitation is no code. It only lets people knock, so it may not work as a
        // link.
        Assert.Equal(HttpStatusCode.NotFound, (await server.GetAsync($"/come/{invitation.Word}?game=1")).Status);

        // He follows it before he has an account.
        await guest.AskAsync(new AcceptInviteRequest(code));
        await server.JoinAsync(guest, "Pim");
        // He follows the same link a second time, now with an account. One friendship and one
        // present for each must come of both attempts.
        await guest.AskAsync(new AcceptInviteRequest(code));
        await guest.BootAsync();
        await host.BootAsync();
        Assert.Equal(host.Key, Assert.Single((await guest.AskAsync(new FindFacebookFriendsRequest())).Friends!).Key);
        Assert.Equal(guest.Key, Assert.Single((await host.AskAsync(new FindFacebookFriendsRequest())).Friends!).Key);
        foreach (var (player, friend) in new[] { (host, "Pim"), (guest, "Juniper") })
        {
            // Exactly one letter about the invitation for each side, which names the other one in
            // its second parameter.
            var present = Assert.Single(player.Profile.Inbox!.Messages.Values.OfType<LocalizedMessage>(), message => message.Text!.StartsWith("STR_INVITE", StringComparison.Ordinal));
            Assert.Equal(friend, present.Params[1]);
            Assert.True(present.Reward!.Hard > 0);
        }

        // What the friend reaches later is worth something for both, too.
        server.Change(guest.Key, "info", new InfoSection { Level = 5, Nick = "", Id = guest.Profile.Info!.Id });
        await guest.BootAsync();
        await host.BootAsync();
        // One letter for the invitation and one for the level that the guest has reached since
        // then, in both inboxes.
        Assert.All(new[] { host, guest }, player => Assert.Equal(2, player.Profile.Inbox!.Messages.Values.OfType<LocalizedMessage>().Count()));
    }

    [Fact]
    public async Task A_word_only_knocks_and_whoever_lives_there_decides()
    {
        var (host, friend, pest) = (await BeginAsync(), await BeginAsync(), await BeginAsync());
        await server.JoinAsync(host, "Juniper");
        await server.JoinAsync(friend, "Pim");
        await server.JoinAsync(pest, "Pest");
        var word = (await server.ReadAsync(host, "invitation")).Word!;
        // The word is sent in capitals and with spaces for hyphens, as somebody might type it:
        // "soup-hat-00" would become "SOUP HAT 00".
        foreach (var player in new[] { friend, pest })
            Assert.Equal(ConsumePromoCodeResponse.Results.Valid, (await player.AskAsync(new ConsumePromoCodeRequest(word.ToUpperInvariant().Replace('-', ' ')))).Result);
        Assert.Equal(2, (await host.AskAsync(new FindFacebookFriendsRequest())).Knocking.Count);

        // They are still at the door when the bell has long stopped ringing, until they were answered.
        await server.ReadAsync(host, "bells");
        // Asked for a second time: Knocking counts those who wait for an answer, not the news
        // since the last visit.
        Assert.Equal(2, (await server.ReadAsync(host, "bells")).Knocking);

        // Accepting the key of someone who knocks lets him in, while "away" sends the other one
        // off. When he knocks again with the host's key, he does not appear at the door any more.
        await host.AskAsync(new AcceptInviteRequest(friend.Key));
        await server.PostAsync(host, "away", new { key = pest.Key });
        await pest.AskAsync(new AcceptInviteRequest(host.Key));
        var house = await host.AskAsync(new FindFacebookFriendsRequest());
        Assert.Empty(house.Knocking);
        Assert.Equal(0, (await server.ReadAsync(host, "bells")).Knocking);
        Assert.Equal(friend.Key, Assert.Single(house.Friends!).Key);
        Assert.Equal(ConsumePromoCodeResponse.Results.Invalid, (await pest.AskAsync(new ConsumePromoCodeRequest("soup-hat-00"))).Result);
    }

    [Fact]
    public async Task Strangers_at_the_door_do_not_hide_a_friend()
    {
        var (host, friend) = (await BeginAsync(), await BeginAsync());
        await server.JoinAsync(host, "Juniper");
        await server.JoinAsync(friend, "Pim");
        // Twenty knocks fill the door. Their guest numbers are below zero and belong to no
        // account, so they take up room without being shown.
        using (var store = server.OpenStore())
            store.Execute("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 20) INSERT INTO friends_knocks (account, guest) SELECT id, -i FROM n, friends_accounts WHERE name = 'Juniper'");

        await friend.AskAsync(new AcceptInviteRequest(host.Key));
        // With the door full, a knock by key alone leaves nothing to see. The word, which comes
        // from the host, still gets him there.
        Assert.Empty((await host.AskAsync(new FindFacebookFriendsRequest())).Knocking);
        await friend.AskAsync(new AcceptInviteRequest((await server.ReadAsync(host, "invitation")).Word!));
        Assert.Equal(friend.Key, Assert.Single((await host.AskAsync(new FindFacebookFriendsRequest())).Knocking).Key);

        // The word has got about: whoever plays longest stands in front, and nobody who knocks is lost.
        using (var store = server.OpenStore())
        {
            store.Execute(
                """
                WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 30)
                INSERT INTO people (key, id, nick, level, trophies, power, seen, made_up, record) SELECT 'pest' || i, 'pest' || i, '', 1, 0, 1, 0, 0, json_set(record, '$.key', 'pest' || i) FROM n, people WHERE key = @Key;
                INSERT INTO friends_accounts (name, tag, salt, rounds, hash, player, code, word) SELECT key, key, '', 1, '', key, key, key FROM people WHERE key LIKE 'pest%';
                INSERT INTO friends_knocks (account, guest, told) SELECT host.id, pest.id, 1 FROM friends_accounts host, friends_accounts pest WHERE host.name = 'Juniper' AND pest.name LIKE 'pest%';
                UPDATE friends_knocks SET told = 0 WHERE guest IN (SELECT id FROM friends_accounts WHERE name = 'Pim');
                """, host);
        }
        var next = await BeginAsync();
        await server.JoinAsync(next, "Bo");
        // Level 5 puts this guest above the thirty, who are at level 1, so he must be among those
        // in front.
        server.Change(next.Key, "info", new InfoSection { Level = 5, Nick = "", Id = next.Profile.Info!.Id });
        await next.BootAsync();
        var word = (await server.ReadAsync(host, "invitation")).Word!;
        foreach (var guest in new[] { friend, next })
            await guest.AskAsync(new AcceptInviteRequest(word));
        var door = (await host.AskAsync(new FindFacebookFriendsRequest())).Knocking;
        // Thirty strangers, Pim and Bo make 32 at the door, of whom 20 are shown and counted by
        // the bells. Both real guests must be among them.
        Assert.Equal(20, door.Count);
        Assert.Equal(20, (await server.ReadAsync(host, "bells")).Knocking);
        Assert.Equal(new HashSet<string> { friend.Key, next.Key }, door.Select(static guest => guest.Key!).Where(static key => !key.StartsWith("pest", StringComparison.Ordinal)).ToHashSet());
        foreach (var pest in door)
            await server.PostAsync(host, "away", new { key = pest.Key });
        // Once the 20 were sent away the other 12 move up, so those who did not fit were kept and
        // not dropped.
        Assert.Equal(12, (await host.AskAsync(new FindFacebookFriendsRequest())).Knocking.Count);
    }

    [Fact]
    public async Task A_friendship_ends_and_no_old_link_brings_it_back()
    {
        var (host, guest) = await server.BefriendAsync("Juniper", "Pim");
        var (link, back) = ((await server.ReadAsync(host, "invitation")).Link!, (await server.ReadAsync(guest, "invitation")).Link!);
        // The guest calls the host to a battle just before the friendship ends. The bells are read
        // once after that, so a notice at the end could only come from his attempts to return.
        await guest.AskAsync(new StartSyncPvpMissionRequest(null, true) { Friend = host.Key });
        await server.PostAsync(host, "away", new { key = guest.Key });
        await server.ReadAsync(host, "bells");
        // Neither the host's link nor her key works for the one who was sent away. Splitting the
        // key changes nothing, as there is no slash in it.
        foreach (var way in new[] { link, host.Key })
            await guest.AskAsync(new AcceptInviteRequest(way.Split('/')[^1]));
        Assert.Empty((await host.AskAsync(new FindFacebookFriendsRequest())).Friends!);
        Assert.Empty((await guest.AskAsync(new FindFacebookFriendsRequest())).Friends!);
        Assert.Empty((await server.ReadAsync(host, "bells")).Notices!);

        // Whoever has ended it can begin anew, and the other one reads of it when he comes: once, however often.
        for (var time = 0; time < 3; time++)
        {
            await server.PostAsync(host, "away", new { key = guest.Key });
            await host.AskAsync(new AcceptInviteRequest(back.Split('/')[^1]));
        }
        Assert.Single((await guest.AskAsync(new FindFacebookFriendsRequest())).Friends!);
        await guest.BootAsync();
        // The friendship was renewed three times, but one letter is enough.
        Assert.Single(guest.Profile.Inbox!.Messages.Values.OfType<LocalizedMessage>(), static letter => letter.Text == "STR_FRIEND_SINCE");
    }

    [Fact]
    public async Task An_invitation_outlives_the_profile_of_whoever_has_sent_it()
    {
        var (host, guest) = (await BeginAsync(), await BeginAsync());
        await server.JoinAsync(host, "Juniper");
        await server.JoinAsync(guest, "Pim");
        var link = (await server.ReadAsync(host, "invitation")).Link!;
        // The profile goes but the account stays, so the link that belongs to the account is still
        // good.
        await host.AskAsync(new AbandonProfileRequest());
        await guest.AskAsync(new AcceptInviteRequest(link.Split('/')[^1]));
        // The friendship is made but has nobody to show yet, because the host's account has no
        // profile at this moment.
        Assert.Empty((await guest.AskAsync(new FindFacebookFriendsRequest())).Friends!);

        var returned = await BeginAsync();
        await LogInAsync(returned, "Juniper", Word);
        // The friend appears under the key of the new profile, since the friendship hangs on the
        // account and not on the profile.
        Assert.Equal(returned.Key, Assert.Single((await guest.AskAsync(new FindFacebookFriendsRequest())).Friends!).Key);
    }

    [Fact]
    public async Task Whoever_knocks_again_and_again_rings_once()
    {
        var (host, pest) = (await BeginAsync(), await BeginAsync());
        await server.JoinAsync(host, "Juniper");
        await server.JoinAsync(pest, "Pest");
        // Empties the bells first, so that the single notice after the knock can only come from
        // the knock.
        await server.ReadAsync(host, "bells");
        await pest.AskAsync(new AcceptInviteRequest(host.Key));
        Assert.Single((await server.ReadAsync(host, "bells")).Notices!);
        await pest.AskAsync(new AcceptInviteRequest(host.Key));
        await server.PostAsync(host, "away", new { key = pest.Key });
        await pest.AskAsync(new AcceptInviteRequest(host.Key));
        // Knocking again, whether before or after being sent away, brings no further notice.
        Assert.Empty((await server.ReadAsync(host, "bells")).Notices!);
    }

    [Fact]
    public async Task A_full_house_takes_nobody_in_and_says_so()
    {
        var (host, guest) = (await BeginAsync(), await BeginAsync());
        await server.JoinAsync(host, "Juniper");
        await server.JoinAsync(guest, "Pim");
        // A hundred friendships with made-up account numbers from 1001 to 1100 fill the host's
        // house.
        using (var store = server.OpenStore())
            store.Execute("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100) INSERT INTO friends_pairs SELECT id, 1000 + i FROM n, friends_accounts WHERE name = 'Juniper'");
        var link = (await server.ReadAsync(host, "invitation")).Link!;
        // Sent with SendAsync because the refusal itself is examined: its detail carries the text
        // that tells the guest why.
        var refusal = (await guest.SendAsync(new AcceptInviteRequest(link.Split('/')[^1]))).Reactions![0].Detail;
        Assert.Equal("STR_FRIENDS_FULL", refusal.GetProperty("excuse").GetString());
        Assert.Empty((await guest.AskAsync(new FindFacebookFriendsRequest())).Friends!);
    }

    /// <summary>Accounts are free, and a profile can be put from one into another.</summary>
    [Fact]
    public async Task Nobody_is_a_guest_twice()
    {
        var (host, guest) = await server.BefriendAsync("Juniper", "Pim");
        await guest.BootAsync();
        // The present for the first invitation, counted before he changes his account.
        Assert.Equal(1, Presents(guest));
        var link = (await server.ReadAsync(host, "invitation")).Link!;

        // Another profile takes his place at "Pim", and he comes back under a new name.
        await LogInAsync(await BeginAsync(), "Pim", Word, keepsCurrent: "True");
        // His profile has lost its account to the other one and joins again as a new one. To the
        // accounts he is a stranger, but the profile is the same.
        await server.JoinAsync(guest, "Pimpernel");
        await guest.AskAsync(new AcceptInviteRequest(link.Split('/')[^1]));
        await guest.BootAsync();
        Assert.Single((await guest.AskAsync(new FindFacebookFriendsRequest())).Friends!);
        // The friendship may begin anew, but the present was already given to this profile and
        // does not come a second time.
        Assert.Equal(1, Presents(guest));

        static int Presents(TestPlayer player) => player.Profile.Inbox!.Messages.Values.OfType<LocalizedMessage>().Count(static letter => letter.Text!.StartsWith("STR_INVITE", StringComparison.Ordinal));
    }

    /// <summary>
    /// Without victories the profile counts as hardly begun and is given up without a question.
    /// Tests that need a profile worth keeping ask for one or more.
    /// </summary>
    private async Task<TestPlayer> BeginAsync(int victories = 0)
    {
        var player = await TestPlayer.BeginAsync(server);
        for (var i = 0; i < victories; i++)
            await player.FightAsync(Records.Won());
        return player;
    }

    /// <summary>
    /// Does both steps of a login and expects the password to be right, since a wrong one brings no
    /// proof. An empty keepsCurrent leaves the choice between two profiles open, "True" keeps the
    /// one on this computer and "False" takes the one of the account.
    /// </summary>
    private async Task<ExternalAccountLoginResponse> LogInAsync(TestPlayer player, string name, string word, string keepsCurrent = "")
    {
        var answer = await server.PostAsync(player, "login", new { name, password = word });
        return await player.AskAsync(new FacebookLoginRequest(name, answer.Proof!, keepsCurrent));
    }

    /// <summary>The computer goes on with the profile that it was led to.</summary>
    private async Task<TestPlayer> FollowAsync(ExternalAccountLoginResponse found)
    {
        var player = new TestPlayer(server) { Key = found.UseKey, Session = found.UseSessionKey, RequestId = found.LastResponseKey };
        await player.BootAsync();
        // A secret that is not accepted would leave the player with another key after the start,
        // so the same key shows that he really is in this profile.
        Assert.Equal(found.UseKey, player.Key);
        return player;
    }
}
