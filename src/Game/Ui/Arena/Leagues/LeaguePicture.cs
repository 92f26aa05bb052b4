namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>The emblem of a league, made anew only when it is another one.</summary>
public static class LeaguePicture
{
    /// <param name="container">Holds nothing else.</param>
    /// <param name="league">From 0. Leagues without a picture of their own have that of the first.</param>
    public static void Show(SceneObject container, int league)
    {
        var name = $"League_{league}";
        if (container.Children is [var shown, ..])
        {
            if (shown.Name == name) return;
            container.Transform.ClearNow();
        }

        var res = Root.Instance.Res;
        var template = res.LoadTemplate(Paths.ArenaImageDir + name) ?? res.LoadTemplate(Paths.ArenaImageDir + "League_0")!;
        template.Make(container).Name = name;
    }
}
