namespace Ostrel.Logic.Definitions;

/// <summary>The formulas of the game: every rule that turns definitions and a level, a player or a battle into a value.</summary>
public sealed class DBUtils(Data data)
{
    private readonly Data data = data;

    public CustomSettings DefaultSettings => data.CustomSettings[CustomSettings.Default];
}
