/*
 * Plays the lessons of an advanced player on the real screens. Learn starts a game, takes the
 * server away, rewrites the stored progress in its SQLite file through GoFar, brings the server
 * back and restarts with lessons switched on; a Pupil then works through the lessons asked for.
 * The order matters, because the store must exist before it is edited and the restart is what
 * loads the edited state.
 */
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Ostrel.Game.Lessons;
using Ostrel.Game.Tests.Ui;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>What a player learns when he has come far, on the real screens: he does what the hand shows.</summary>
[Collection(TestGame.Collection)]
public sealed class LaterLessonsTests
{
    private static readonly string[] Lessons =
    [
        KXTutorial.ShopFreeItems, KXTutorial.LandingArena, KXTutorial.ChangeUnit, KXTutorial.ChangeUnitReminder, KXTutorial.NewQuests, KXTutorial.NewQuestsCompleted,
        KXTutorial.Customisation, KXTutorial.PortalIntroduction, KXTutorial.ClanUnlocked, KXTutorial.RateApp,
    ];

    [Theory]
    [InlineData(0, 1280, 720)]
    [InlineData(1, 1024, 600)]
    [InlineData(2, 2560, 1080)]
    public void Every_screen_is_shown_to_whoever_has_come_that_far(int rudeness, int width, int height) => Learn(Lessons, "Druid1", rudeness, width, height);

    /// <summary>He has not changed his looks yet, where he would have been asked for his name. One skill needs a place, the other finds it.</summary>
    [Theory]
    [InlineData("Druid1", 0)]
    [InlineData("Druid1", 1)]
    [InlineData("Besko1", 0)]
    public void In_the_second_chapter_a_player_gets_a_name_and_fires_the_skill_of_a_unit(string unit, int rudeness) =>
        Learn([KXTutorial.PlayerName, KXTutorial.ManualSkill], unit, rudeness);

    /// <summary>
    /// The first Play runs with lessons skipped and only serves to create a player in the store;
    /// the lessons begin after the restart.
    /// </summary>
    private static void Learn(string[] lessons, string unit, int rudeness, int width = 1280, int height = 720)
    {
        using var game = new TestGame();
        game.Play();
        // The server must be gone while its file is changed from outside, or it could go on
        // working with the old state.
        game.ServerVanishes();
        GoFar(Path.Combine(game.DataFolder, "server", "game.db"), lessons, unit);
        game.ServerReturns();
        // Setup is read at the start, so it has to change before the restart.
        Root.Setup = Root.Setup with { SkipLessons = false };
        Root.Instance.Restart();
        // The pupil is there before the new game plays, so he is present from its first steps.
        var pupil = new Pupil(game, rudeness, width, height);
        game.RunUntil(() => game.IsPlaying);
        pupil.Learn(lessons);
    }

    private static void GoFar(string store, string[] lessons, string unit)
    {
        // Without pooling the file is released as soon as the connection is disposed, before the
        // server opens it again.
        using var connection = new SqliteConnection($"Data Source={store};Pooling=False");
        connection.Open();
        Change("progress", progress =>
        {
            // Only runs without the portal lesson are moved on to the second league, since that
            // lesson needs the player to be still before it.
            if (!lessons.Contains(KXTutorial.PortalIntroduction)) (progress["mapLeague"], progress["leaguesFinished"]) = (2, 1);
            // Replaces the records outright: every mission whose id begins with l01, and two named
            // ones from other places.
            progress["records"] = new JsonArray([.. TestPlayer.World.Missions.Keys.Where(static id => id.StartsWith("l01", StringComparison.Ordinal) || id is "l00_t00_tut1001" or "l02_t01_pvp01").Select(static id => new JsonObject { ["missionId"] = id })]);
            progress["pvpMissionsWon"] = 10;
        });
        Change("units", units =>
        {
            // JsonNode objects belong to one parent, so a new object is made for each unit.
            foreach (var id in (ReadOnlySpan<string>)[unit, "Priest1"]) units["all"]!.AsArray().Add(new JsonObject { ["typeId"] = id, ["count"] = 1, ["level"] = 1, ["perks"] = new JsonArray() });
            // Puts the unit into the third place of the first team, because a skill can be fired
            // only by a unit that is in the battle.
            units["teams"]![0]![2]!["Id"] = unit;
        });
        Change("tutorialparts", parts =>
        {
            // False marks a lesson as not learned, so exactly the lessons asked for are open
            // again.
            foreach (var lesson in lessons) parts["tutorialParts"]![lesson] = false;
        });

        // Reads one section as JSON, lets the caller change it in place and writes it back. A
        // section that is not in the table makes this throw, so a misspelt name does not pass
        // unnoticed.
        void Change(string section, Action<JsonObject> change)
        {
            using var read = connection.CreateCommand();
            read.CommandText = "SELECT json FROM sections WHERE name = $name";
            read.Parameters.AddWithValue("$name", section);
            var json = JsonNode.Parse((string)read.ExecuteScalar()!)!.AsObject();
            change(json);
            // The same command is used again, so $name is still bound and only $json is added.
            read.CommandText = "UPDATE sections SET json = $json WHERE name = $name";
            read.Parameters.AddWithValue("$json", json.ToJsonString());
            read.ExecuteNonQuery();
        }
    }
}
