/*
 * Lets a person put figures on a battlefield through a small panel. Run checks the table that
 * describes the battlefield, starts the game's host and calls Open, which loads the scene, fills
 * the lists and sets the session going; then the window's loop runs until it ends. OnGui draws the
 * panel and handles its buttons in the same pass, with the current choices kept in fields between
 * calls. New figures go through the session, while removing and animating them goes straight to
 * its visual manager.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Figures.Prototypes;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Tools.Preview;

/// <summary>The window in which a battlefield is looked at: whoever is chosen from the list stands on it.</summary>
public sealed class BattlePreview : QuickUi
{
    /// <summary>
    /// Buttons are 4 lower than this, which leaves the gap between rows.
    /// </summary>
    private const float RowHeight = 34;
    private const string DefaultTable = "Env;Env_01_a_forest";

    private const string Shots = "shots";

    /// <summary>
    /// The field weapon is an index into this list. The first entry filters nothing, and the last
    /// is matched by projectile instead of by weapon type.
    /// </summary>
    private static readonly string[] Weapons = ["anything", .. PrototypeDefs.WeaponTypeList(), Shots];

    private static readonly AnimationStates[] Doings = [AnimationStates.ToIdle, AnimationStates.ToRunning, AnimationStates.ToAttacking, AnimationStates.ToStunned, AnimationStates.ToDying];

    private BattlePreviewSession session = null!;
    private string[] units = [];
    private string[] leaders = [];

    /// <summary>Those who strike with it are on the list; 0 is whoever there is.</summary>
    private int weapon;

    private IReadOnlyList<string> listed = [];
    private CombatSide side = CombatSide.Player;
    private byte stars = 1;
    private int doing;
    private float scroll;

    /// <param name="content">What came with the game.</param>
    /// <param name="asked">The battlefield, as in "Env;Env_02_a_frost;Length;24", or the address of such a text.</param>
    public static int Run(ContentFolder content, ToolOptions asked)
    {
        var table = asked.Given.FirstOrDefault();
        // Text with "://" is loaded, other text is parsed as it stands. The load runs on the
        // thread pool while this thread blocks on its result; a failure comes out as an
        // AggregateException.
        var cheat = table?.Contains("://", StringComparison.Ordinal) == true ? Task.Run(() => DataLoader.Load(table)).Result : DataLoader.Parse(table ?? DefaultTable);
        // Comparing with true also catches a null table, so the program ends with 1 before any
        // window opens.
        if (cheat?.ContainsKey("Env") != true)
        {
            Console.Error.WriteLine($"No battlefield is named; it takes a table such as \"{DefaultTable};Length;24\".");
            return 1;
        }

        var folder = Path.Combine(Path.GetTempPath(), "ostrel-preview");
        Directory.CreateDirectory(folder);
        // Has to exist before Open, which works on Root, and is disposed once the window's loop is
        // over.
        using var host = new GameHost(content, folder, title: $"Ostrel: {cheat["Env"]}", code: typeof(BattlePreview).Assembly);
        Open(cheat);
        host.Window.Run();
        return 0;
    }

    /// <summary>Shows the battlefield with its list on the stage of the game.</summary>
    public static BattlePreview Open(IReadOnlyDictionary<string, string> cheat)
    {
        var data = JSONDataFactory.LoadFrom(Root.Setup.Content.Root);
        Root.Setup.Templates.LoadScene("Scenes/Preview");
        var panel = Create<BattlePreview>(Root.Instance.Stage);
        // The session is part of the scene, so the scene must be loaded before this search.
        panel.session = panel.Stage.Find<BattlePreviewSession>()!;
        panel.units = [.. data.Units.Values.Where(static unit => unit is { InTheGame: true, IsSpell: false }).Select(static unit => unit.Id).Order()];
        // The file name without its ending serves as the character's id.
        panel.leaders = [.. Root.Setup.Content.List(Paths.CharacterPrototypeDir.TrimEnd('/'), ".xml").Select(static path => Path.GetFileNameWithoutExtension(path)).Order()];
        panel.listed = [.. panel.units, .. panel.leaders];
        // Only starts the loading: the panel is returned before the battlefield is ready, and
        // OnGui draws nothing until then.
        panel.session.Init(BattleTrial.CreatePlayer(data, level: 1), cheat);
        return panel;
    }

    protected override void OnGui()
    {
        // The pattern also covers a session that is still null, as it is between Create and the
        // search in Open.
        if (session is not { IsReady: true }) return;
        var place = Window(new Box(new Vector2(10, 10), new Vector2(230, ScreenSize.Y - 20)), "Who stands there?");
        if (Button(Row(place, 0), side == CombatSide.Player ? "at the left" : "at the right")) side = side == CombatSide.Player ? CombatSide.Enemy : CombatSide.Player;
        // Runs from 1 to 5 and round again: 5 % 5 + 1 is 1.
        if (Button(Row(place, 1), $"stars: {stars}")) stars = (byte)(stars % 5 + 1);
        if (Button(Row(place, 2), "do something")) Act();
        if (Button(Row(place, 3), "all go")) session.BattleVisual.Manager.RemoveAll();
        if (Button(Row(place, 4), $"armed with: {Weapons[weapon]}")) ChooseWeapon((weapon + 1) % Weapons.Length);
        // The list begins below the five rows, 5 * 34 + 8 = 178 under the top. A change of weapon
        // above has already replaced it, so its height and its rows agree in this pass.
        var room = Box.Between(place.Min + new Vector2(0, 5 * RowHeight + 8), place.Max);
        var at = BeginList(room, listed.Count * RowHeight, ref scroll);
        foreach (var id in listed)
        {
            if (Button(new Box(at, new Vector2(room.Size.X - 30, RowHeight - 4)), id, 17)) Add(id);
            at.Y += RowHeight;
        }

        EndList();
    }

    private static Box Row(Box place, int row) => new(place.Min + new Vector2(0, 6 + row * RowHeight), new Vector2(place.Size.X, RowHeight - 4));

    /// <summary>
    /// Scrolls back to the top, since the new list may be shorter than the old position.
    /// </summary>
    private void ChooseWeapon(int chosen)
    {
        (weapon, scroll) = (chosen, 0);
        IEnumerable<string> all = [.. units, .. leaders];
        // Both searches are lazy, so with weapon 0 no prototype is loaded. Otherwise Intersect
        // keeps the order of units before leaders and drops repeated ids.
        var armed = Weapons[weapon] == Shots ? PrototypeUtils.FindProjectilePrototypes() : PrototypeUtils.FindPrototypesByCustomData("weaponType", Weapons[weapon]);
        listed = [.. weapon == 0 ? all : all.Intersect(armed.Select(static found => found.Id))];
    }

    private void Add(string id)
    {
        // An id found in both lists is added as a unit.
        if (leaders.Contains(id) && !units.Contains(id)) session.AddCharacter(id, side);
        else session.AddUnit(id, stars, side);
    }

    private void Act()
    {
        // Steps on before use: figures arrive idle, so the first press makes them run. Figures
        // added later stay idle until the next press.
        doing = (doing + 1) % Doings.Length;
        foreach (var figure in session.BattleVisual.Manager.VisualEntities) figure.SetAnimationState(Doings[doing]);
    }
}
