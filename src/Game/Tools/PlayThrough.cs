using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Tools;

/// <summary>
/// Lets the automatic player fight so many battles in the real window, from the menu and back to it, and takes a picture of
/// every step. A step that does not come ends it.
/// </summary>
public sealed class PlayThrough
{
    /// <summary>The longest a player may have nothing to press outside a battle, and the longest battle, in seconds.</summary>
    private const double LongestWait = 90;
    private const double LongestBattle = 400;

    private static readonly BaseLog Log = Logging.Get("default");

    private readonly NativeWindow window;
    private readonly AutoPlayer player;
    private readonly int battles;
    private readonly string pictures;
    private double lastStep;
    private int step;

    /// <param name="window">Where the game runs.</param>
    /// <param name="battles">How many to fight.</param>
    /// <param name="pictures">The folder for the pictures.</param>
    public PlayThrough(NativeWindow window, int battles, string pictures)
    {
        this.window = window;
        this.battles = battles;
        this.pictures = pictures;
        Directory.CreateDirectory(pictures);
        player = new AutoPlayer(window.Stage, Note);
        window.Stage.On(FramePhase.Draw, Follow);
    }

    public bool Succeeded { get; private set; }

    private void Note(string what)
    {
        lastStep = window.Stage.Clock.RealTime;
        Console.WriteLine($"{lastStep,7:0.0} s  {Environment.WorkingSet >> 20,4} MB  {what}");
        window.Stage.Painter.SavePicture(Path.Combine(pictures, $"{++step:000} {what}.png"));
    }

    private void Follow()
    {
        var waited = window.Stage.Clock.RealTime - lastStep;
        player.GoesHome = player.BattlesFought >= battles;
        if (player.GoesHome && player.IsHome)
        {
            Note("is home again");
            Succeeded = true;
            window.IsClosing = true;
        }
        else if (waited > (player.IsFighting ? LongestBattle : LongestWait))
        {
            Note("finds no way on");
            Log.Error($"the automatic player found no way on for {waited:0} s");
            window.IsClosing = true;
        }
    }
}
