using System.Diagnostics;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Ostrel.Frame.Core;
using Ostrel.Game.Lessons;
using Ostrel.Game.Tests.Ui;
using Ostrel.Game.Tools.Bot;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>What a player learns when he has come far, on the real screens: he does what the hand shows.</summary>
[Collection(TestGame.Collection)]
public sealed class LaterLessonsTests
{
    private static readonly string[] Lessons =
    [
        KXTutorial.ShopFreeItems, KXTutorial.LandingArena, KXTutorial.ChangeUnit, KXTutorial.NewQuests, KXTutorial.NewQuestsCompleted,
        KXTutorial.Customisation, KXTutorial.PortalIntroduction, KXTutorial.ClanUnlocked, KXTutorial.RateApp,
    ];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_screen_is_shown_to_whoever_has_come_that_far(bool isCurious) => Learn(Lessons, "Druid1", isCurious);

    /// <summary>He has not changed his looks yet, where he would have been asked for his name. One skill needs a place, the other finds it.</summary>
    [Theory]
    [InlineData("Druid1", false)]
    [InlineData("Druid1", true)]
    [InlineData("Besko1", false)]
    public void In_the_second_chapter_a_player_gets_a_name_and_fires_the_skill_of_a_unit(string unit, bool isCurious) =>
        Learn([KXTutorial.PlayerName, KXTutorial.ManualSkill], unit, isCurious);

    private static void Learn(string[] lessons, string unit, bool isCurious)
    {
        using var game = new TestGame();
        game.Play();
        game.ServerVanishes();
        GoFar(Path.Combine(game.DataFolder, "server", "game.db"), lessons, unit);
        game.ServerReturns();
        Root.Setup = Root.Setup with { SkipLessons = false };
        Root.Instance.Restart();

        var steps = new List<string>();
        var player = new TestManager(game.Stage, [TestScenario.Read("campaign:9")!], steps.Add);
        if (isCurious) game.Stage.Controls.Device = new CuriousHand(game.Stage.Controls.Device!, game.Stage);
        game.RunUntil(() => game.IsPlaying);
        for (var watch = Stopwatch.StartNew(); Array.Find(lessons, static lesson => !Tutorial.Running!.IsTutorialPartFinished(lesson)) is { } missing; Thread.Sleep(1))
        {
            game.Stage.Clock.Scale = player.IsFighting ? 4 : 1;
            game.Driver.Step(4);
            Assert.True(watch.Elapsed < TimeSpan.FromSeconds(90), $"{missing} is not learned, {Tutorial.Running!.GetActualTutorialStep()} goes on\n{string.Join('\n', steps.TakeLast(20).Concat(game.Log.Errors))}");
        }
    }

    private static void GoFar(string store, string[] lessons, string unit)
    {
        using var connection = new SqliteConnection($"Data Source={store};Pooling=False");
        connection.Open();
        Change("progress", progress =>
        {
            if (!lessons.Contains(KXTutorial.PortalIntroduction)) (progress["mapLeague"], progress["leaguesFinished"]) = (2, 1);
            progress["records"] = new JsonArray([.. TestPlayer.World.Missions.Keys.Where(static id => id.StartsWith("l01", StringComparison.Ordinal) || id is "l00_t00_tut1001" or "l02_t01_pvp01").Select(static id => new JsonObject { ["missionId"] = id })]);
            progress["pvpMissionsWon"] = 10;
        });
        Change("units", units =>
        {
            foreach (var id in (ReadOnlySpan<string>)[unit, "Priest1"]) units["all"]!.AsArray().Add(new JsonObject { ["typeId"] = id, ["count"] = 1, ["level"] = 1, ["perks"] = new JsonArray() });
            units["teams"]![0]![2]!["Id"] = unit;
        });
        Change("tutorialparts", parts =>
        {
            foreach (var lesson in lessons) parts["tutorialParts"]![lesson] = false;
        });

        void Change(string section, Action<JsonObject> change)
        {
            using var read = connection.CreateCommand();
            read.CommandText = "SELECT json FROM sections WHERE name = $name";
            read.Parameters.AddWithValue("$name", section);
            var json = JsonNode.Parse((string)read.ExecuteScalar()!)!.AsObject();
            change(json);
            read.CommandText = "UPDATE sections SET json = $json WHERE name = $name";
            read.Parameters.AddWithValue("$json", json.ToJsonString());
            read.ExecuteNonQuery();
        }
    }
}
