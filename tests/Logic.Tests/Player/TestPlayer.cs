using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Logic.Tests.Player;

/// <summary>A player with cards Knight1 and Archer1 of the test world, the first of them in the only team, who asks the server for nothing.</summary>
internal sealed class TestPlayer
{
    public Experimentation Flags { get; } = new();
    public UserProfile Profile { get; } = new() { Id = "p1", Level = 1 };
    public User User { get; }
    public bool LoginForgotten { get; private set; }

    public TestPlayer(IData data)
    {
        foreach (var id in (string[])["Knight1", "Archer1"]) UserProfileFactory.AddNewUnit(Profile.Cards, id, id).SetUnitDefinition(data);
        Profile.Cards.Teams.Add(new() { [0] = "Knight1" });
        User = new(Profile, data, actions: null!, Flags, () => LoginForgotten = true);
    }
}
