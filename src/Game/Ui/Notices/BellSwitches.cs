namespace Ostrel.Game.Ui.Notices;

/// <summary>Which bells may ring on this computer. Friends always may.</summary>
public static class BellSwitches
{
    private static IDataSaver Saver => Root.Instance.DataSaver;

    public static bool MayRing(string kind) => !Saver.HasKey(KeyOf(kind)) || Saver.GetBool(KeyOf(kind));

    public static void Set(string kind, bool mayRing) => Saver.Save(KeyOf(kind), mayRing);

    private static string KeyOf(string kind) => $"Bell_{kind}";
}
