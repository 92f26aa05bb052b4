/*
 * Answers requests about the player himself: session, flags, consents, tutorial, look, name,
 * recovery and cheats. The methods are static and keep nothing; they read and change the player
 * through the Visit, and take the Society where other players matter. Impossible input throws
 * ImpossibleRequestException, while a refused name or a failed recovery is an ordinary answer that
 * the game can show. Ids that a request brings to be stored pass IsId and a limit on their number
 * first, so that no player's data grows without end.
 */
using System.Text.Encodings.Web;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Handlers;

/// <summary>Sessions, consents, name and look.</summary>
internal static class AccountMethods
{
    private const int LongestName = 32;
    /// <summary>
    /// Bounds flags, services, tutorial parts, and the categories and options of a look.
    /// </summary>
    private const int LongestId = 100;

    public static EmptyResponse OpenSession(Visit visit, Society society, UserInfoRequest request)
    {
        // Whoever begins anew has left the last battle. He has not seen what that costs.
        if (visit.AbandonBattle() is > 0 and var lost)
            visit.Send(new LocalizedMessage { Text = "STR_ARENA_LEFT", Params = ["param1", $"{lost}"] });
        var analytics = visit.Analytics;
        // Adds the length of the session before, from its start to when the player was last seen:
        // start 1000 and last seen 4000 add 3000. It has to run before the start is overwritten
        // below. The first session has none before it, and a negative span counts as zero.
        if (analytics.SessionNumber > 0)
            analytics.TotalTimeInGameInPreviousSessions += Math.Max(0, visit.Memory.LastSeen - analytics.LastSessionStartTimestamp);
        analytics.LastSessionStartTimestamp = visit.Now;
        analytics.SessionNumber++;
        society.Friendships.CatchUp(visit);
        visit.WantsEverything = true;
        return new();
    }

    public static EmptyResponse Refresh(Visit visit, RefreshRequest request)
    {
        visit.WantsEverything = true;
        return new();
    }

    public static GetExperimentsResponse GetFlags(Visit visit, GetExperimentsRequest request)
    {
        const int mostFlags = 500;
        // Repeated names count towards the limit, since they are dropped only afterwards.
        if (request.Experiments.Count > mostFlags || request.Experiments.Any(static flag => flag.Length > LongestId))
            throw new ImpossibleRequestException("There are no such flags.");
        // Without Distinct a name asked for twice would make ToDictionary throw.
        return new() { Experiments = request.Experiments.Distinct().ToDictionary(flag => flag, visit.Passes) };
    }

    public static CheckAgreementResponse CheckAgreement(Visit visit, CheckAgreementRequest request) => new() { AgreementTimeStamp = visit.Content.Calendar.Terms.ToUnixTimeMilliseconds() };

    /// <summary>Services that the request leaves out keep their consent.</summary>
    public static EmptyResponse UpdateConsents(Visit visit, UpdatePrivacyPolicy request)
    {
        const int mostServices = 50;
        var services = visit.Profile.PrivacyPolicy!.Services;
        foreach (var (service, consent) in request.Services)
        {
            // At the limit a known service can still change its consent; only a new one is
            // refused.
            if (!IsId(service) || services.Count >= mostServices && !services.ContainsKey(service))
                throw new ImpossibleRequestException("There is no such service.");
            services[service] = consent;
        }
        return new();
    }

    public static EmptyResponse UpdateTutorial(Visit visit, UpdateTutorialRequest request)
    {
        const int mostParts = 500;
        foreach (var (part, done) in request.Tutorial)
        {
            // As with consents, a full list still takes changes to parts that it has.
            if (!IsId(part) || visit.Tutorial.Count >= mostParts && !visit.Tutorial.ContainsKey(part))
                throw new ImpossibleRequestException("This is no part of the tutorial.");
            visit.Tutorial[part] = done;
        }
        return new();
    }

    /// <summary>A look names only the shown body's categories: the others stay, an empty option clears its own.</summary>
    public static UpdateUserAvatarResponse UpdateLook(Visit visit, UpdateUserAvatarRequest request)
    {
        const int mostCategories = 50;
        // The two basic bodies need no unlocking. A missing or empty body passes, too, and keeps
        // the present one below.
        if (request.BodyId is { Length: > 0 } and not (Globals.OstrelMale or Globals.OstrelFemale) && !visit.Property.UnlockedOstrelGear.Contains(request.BodyId))
            throw new ImpossibleRequestException($"The player does not own the body \"{request.BodyId}\".");
        foreach (var option in request.SpriteOptions.Values.Where(option => option != ""))
        {
            var gear = visit.Data.OstrelGear.Find(gear => gear.ID == option);
            // Gear has to be unlocked if its SC or HC is above zero or if it is not in the shop;
            // other gear anyone may wear.
            if (gear is { SC: > 0 } or { HC: > 0 } or { InShop: false } && !visit.Property.UnlockedOstrelGear.Contains(option))
                throw new ImpossibleRequestException($"The player does not own \"{option}\".");
        }

        if (request.ProfilePhotoUrl is { Length: > 0 } photo && PhotoChoice.Parse(photo) is null)
            throw new ImpossibleRequestException("Nobody takes such a photo.");

        // Changes go into a copy, so a look that is refused further down leaves the present one
        // whole. With hat=a and coat=b worn, a request of hat="" and shoes=c gives coat=b and
        // shoes=c.
        var options = new Dictionary<string, string>(visit.Look.SpriteOptions);
        foreach (var (category, option) in request.SpriteOptions)
        {
            if (option == "")
                options.Remove(category);
            else
                options[category] = option;
        }
        // Everyone who meets the player gets the look.
        if (options.Count > mostCategories || options.Any(static part => !IsId(part.Key) || !IsId(part.Value)))
            throw new ImpossibleRequestException("There is no such look.");
        // For the photo, null and empty differ: null keeps the present one, empty removes it.
        visit.Look = new CustomizationConfig
        {
            BodyId = string.IsNullOrEmpty(request.BodyId) ? visit.Look.BodyId : request.BodyId,
            SpriteOptions = options,
            ProfilePhotoUrl = request.ProfilePhotoUrl is "" ? null : request.ProfilePhotoUrl ?? visit.Look.ProfilePhotoUrl,
        };
        visit.Awaited.Add(typeof(CustomizationConfig));
        visit.Count(QuestDefinition.TaskType.customizeOstrel);

        // A player without a name goes by the public id, which the client sends back as one.
        if (request.UserNick is not { Length: > 0 } nick || nick == visit.Info.Nick || nick == visit.Info.Id)
            return new() { UserNick = "OK" };
        // By now the look is saved and its quest counted, so a bad name loses only the name. It is
        // answered rather than thrown, and the old name stays.
        if (nick.Length > LongestName || !PlayerName.IsAllowed(nick))
            return new() { UserNick = "invalid" };
        visit.Info.Nick = nick;
        visit.Count(QuestDefinition.TaskType.setNick);
        return new() { UserNick = "OK" };
    }

    /// <summary>
    /// The player's own key is answered from the running visit, any other through the society.
    /// </summary>
    public static GetUserDetailsResponse GetUserDetails(Visit visit, Society society, GetUserDetailsRequest request) =>
        new() { Info = request.Key == visit.Key ? society.Portray(visit) : society.Find(request.Key) };

    /// <summary>Moves to the profile with this public id; the token is its session key, which only its own device knows.</summary>
    public static RecoverAccountResponse Recover(Visit visit, Society society, RecoverAccountRequest request) =>
        society.Recover(request.AccountId, request.RecoveryToken) is { } account
            ? new() { UseKey = account.Key, UseSessionKey = account.Session, LastResponseKey = (int)account.Request + 1 }
            : new() { Error = "unknown" };

    /// <summary>Hands everything to a developer.</summary>
    public static EmptyResponse Cheat(Visit visit, ApplyCheatRequest request)
    {
        // GameServer switches this flag on in the content when its options allow cheats.
        if (!visit.Passes(Experimentation.CheatEnabled))
            throw new ImpossibleRequestException("Cheating is off.");
        if (request.UnlockContent)
        {
            // Only units in the game that the player has no card of, one of each, so a second call
            // adds none of these again.
            var missing = visit.Data.Units.Values.Where(unit => unit.InTheGame && visit.FindCard(unit.Id) is null);
            visit.Receive(new Reward { Units = missing.ToDictionary(unit => unit.Id, _ => 1) });
            OpenMap(visit);
        }
        else
        {
            visit.Receive(new Reward { Soft = 100_000, Hard = 10_000 });
        }

        // Runs after the gifts, so that cards just received are raised as well. The same stars can
        // mean another level for another rarity; where the result is zero or less, the card keeps
        // its level.
        foreach (var card in visit.Units.All)
        {
            if (visit.Data.Utils.GetLevelFromStars(request.TestUnitStars, visit.Data.Units[card.TypeId].Rarity) is > 0 and var level)
                card.Level = level;
        }
        visit.WantsEverything = true;
        return new();
    }

    /// <summary>All regions are open, and only the last battle of all is left. The letters of the way there have been read.</summary>
    private static void OpenMap(Visit visit)
    {
        var (progress, chapters) = (visit.Progress, visit.Data.MapLeagueRewards);
        // Leagues count from 1: with 12 chapters the player lands in league 12, region 1, with 11
        // finished. Whoever is there already keeps his region.
        if (progress.MapLeague < chapters.Count)
            (progress.MapLeague, progress.MapRegion, progress.LeaguesFinished) = (chapters.Count, 1, chapters.Count - 1);
        // Relies on the league set just above. The last mission of the last chapter is left out,
        // and battles already won are not noted twice.
        foreach (var mission in visit.Data.Missions.Values.Where(mission => mission.League == progress.MapLeague && mission.Id != chapters[^1].LastMission && !visit.HasWon(mission.Id)))
            visit.NoteWin(mission);
        // Letters that hang on no mission stay as they are.
        foreach (var letter in visit.Content.Letters.Where(letter => letter.Mission is not null))
            visit.Memory.Letters.Add(letter.Key);
    }

    /// <summary>Whether games could name something so. Other letters would take six times the room, in every batch of the player.</summary>
    private static bool IsId(string text) => text.Length is > 0 and <= LongestId && JavaScriptEncoder.Default.Encode(text) == text;

    /// <summary>For requests that the server only has to take note of.</summary>
    public static EmptyResponse Acknowledge(Visit visit, ActionRequest request) => new();
}
