using Microsoft.Extensions.Time.Testing;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Input;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Net;
using Ostrel.Frame.Resources;
using Ostrel.Game.Tests.Ui;
using Ostrel.Tools;

namespace Ostrel.Game.Tests;

/// <summary>
/// The user interface of a new player, without a window or a server, and someone who taps on it. Templates given here stand
/// beside those of the game. Its tests belong to the collection <see cref="TestGame.Collection"/>.
/// </summary>
internal sealed class TestUi : IDisposable
{
    private readonly TestFolder data = new();
    private readonly SoundLibrary sounds;

    public TestUi(params (string Path, string Text)[] templates)
    {
        Stage = TestStage.Create(Time);
        var content = ContentFolder.OfProgram;
        sounds = new SoundLibrary(content, Path.Combine(data, "sounds"), Stage.Log, silent: true);
        Templates = new TemplateLibrary(Stage, Open, [.. Features.Code, typeof(CommandWord).Assembly, typeof(TestUi).Assembly]);
        Templates.Read(sounds.Load);
        Root.Setup = new GameSetup
        {
            Templates = Templates,
            Content = content,
            Language = DeviceLanguage.English,
            DataFolder = data,
            Server = new ServerController(new Uri("http://127.0.0.1:1"), "key"),
            Features = new Features(),
            Quit = () => HasQuit = true,
        };
        Root.Instance.Experimentation.Data = new() { [Experimentation.LandingScreen] = true };
        Driver = new Driver(Stage);
        Manager = Root.Instance.UiManager;
        Manager.OnBootFinished(TestPlayer.Create(null!, ("Knight1", 1, 0)));

        Stream? Open(string file) =>
            Array.Find(templates, template => template.Path + ".xml" == file) is { Text: { } text }
                ? new MemoryStream(System.Text.Encoding.UTF8.GetBytes(text))
                : content.Open(file);
    }

    /// <summary>What the wall clock shows; game time runs with the frames.</summary>
    public FakeTimeProvider Time { get; } = new();

    public Stage Stage { get; }

    public TemplateLibrary Templates { get; }

    public Driver Driver { get; }

    public UiManager Manager { get; }

    public bool HasQuit { get; private set; }

    /// <summary>Somebody with these cards enters the game; what he asks goes over that line.</summary>
    public User Enter(IRequestQueue line, params (string Id, int Level, int Count)[] cards)
    {
        var user = TestPlayer.Create(new NetActions(line, Root.Instance.DataSaver), cards);
        Manager.OnBootFinished(user);
        return user;
    }

    public void Dispose()
    {
        if (!Root.IsQuitting) Root.Instance.Object.DestroyNow();
        sounds.Dispose();
        data.Dispose();
    }
}
