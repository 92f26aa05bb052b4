/*
 * Guards the object names that code elsewhere relies on, by looking them up in the real templates.
 * Each case gives a template path and the names it must hold; the test loads the template and
 * searches its object tree without making an instance. Renaming or moving such an object in a
 * template fails here instead of at the lookup that needs it.
 */
namespace Ostrel.Game.Tests.Ui;

/// <summary>What others find by name is there. A screen that bears such names adds its template here.</summary>
[Collection(TestGame.Collection)]
public sealed class ObjectNameTests
{
    private const string Sections = "Prefabs/Ui/Components/Menu/MainFrame";
    private const string Windows = "Prefabs/Ui/Windows";

    [Theory]
    [InlineData($"{Sections}/MainFrame", "Buttons/Battle", "Buttons/Cards", "Buttons/Clans", "Buttons/Landing", "Buttons/Options", "Buttons/Profile", "Buttons/Shop", "Buttons/YVArena", ObjectNames.MainFrame.BtnHudXpIcon)]
    [InlineData($"{Sections}/PveContentLanding", ObjectNames.Home.BackToLanding, ObjectNames.MainFrame.BtnNewQuests)]
    [InlineData($"{Sections}/YVArenaContent", $"{ObjectNames.Home.ArenaContainer}/{ObjectNames.Home.FightButton}")]
    [InlineData($"{Windows}/MessageWindow", ObjectNames.Windows.BtnMessageOk)]
    [InlineData($"{Windows}/ArenaMessageWindow", ObjectNames.Windows.BtnMessageOk)]
    [InlineData($"{Windows}/ClanLockedWindow", ObjectNames.Windows.BtnMessageOk)]
    [InlineData($"{Windows}/PlayerProfileWindow", ObjectNames.Home.BtnCustomize)]
    [InlineData($"{Windows}/CardInfoWindow", $"Panel/{ObjectNames.Cards.BtnUpgrade}")]
    [InlineData($"{Windows}/VersusWindow 3x2", "ButtonPanel/BattleButton", ObjectNames.Versus.ElectricityContainer, ObjectNames.Versus.BtnTeamManagement, ObjectNames.Versus.BtnBack)]
    [InlineData($"{Windows}/ChestRewardWindow", ObjectNames.Rewards.ChestButton, ObjectNames.Rewards.TakeAllButton, ObjectNames.Rewards.NextButton)]
    [InlineData($"{Windows}/LoseWindow", ObjectNames.Rewards.BtnContinue)]
    [InlineData("Prefabs/Ui/UiScene/UiSceneGame", ObjectNames.Battle.NewEnergyBar, ObjectNames.Battle.EnergyBarPointer, ObjectNames.Battle.LblEnergy)]
    [InlineData("Prefabs/Ui/Components/Game/Unit", ObjectNames.Battle.Center)]
    [InlineData("Prefabs/Ui/Components/Game/UnitSkill", ObjectNames.Battle.Center)]
    public void Templates_hold_the_objects_that_others_look_for(string path, params string[] names)
    {
        using var game = new TestUi();
        // The TestUi comes first because it supplies the template store.
        var template = game.Templates.Load(path)!.Original;
        Assert.All(names, name => Assert.NotNull(Find(template, name)));

        // With exactly one slash the second name must be a direct child of the first, which may
        // lie at any depth: "Buttons/Shop" is not satisfied by a Shop elsewhere. A plain name may
        // lie anywhere below the top.
        static SceneObject? Find(SceneObject top, string path) =>
            path.Split('/') is [var parent, var child] ? top.FindDeep(parent)?.Child(child) : top.FindDeep(path);
    }
}
