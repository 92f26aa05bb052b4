using System.Runtime.CompilerServices;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.Definitions;

public sealed class WorldTests
{
    [Fact]
    public void The_games_own_world_loads()
    {
        var data = JSONDataFactory.Load(WorldFolder.Join(ContentFolder()));
        Assert.NotEmpty(data.Units);
    }

    private static string ContentFolder([CallerFilePath] string here = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../../../content/Data/World"));
}
