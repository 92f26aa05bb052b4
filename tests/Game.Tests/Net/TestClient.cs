/*
 * Hosts a session for the tests and plays the parts of game loop, screen and player. Begin builds
 * a fresh scheduler, saver and session; the constructor, Kill and a due restart all go through it,
 * while the server, folder and road stay the same. Frame runs one step, and RunUntil repeats it
 * until a condition holds. Errors and messages gather in queues, and nothing confirms them until a
 * test takes one out and calls its action.
 */
using System.Diagnostics;
using Ostrel.Engine;
using Ostrel.Frame.Core;
using Ostrel.Frame.Net;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Game.Tests.Net;

/// <summary>The client's whole line without a game around it: a device folder, frames that the test runs, and a player who confirms messages.</summary>
public sealed class TestClient : ISessionHost, IDisposable
{
    /// <summary>How long anything may take on a slow machine that others use, too.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    private readonly ServerController server;
    private readonly string folder;
    private readonly Func<IDataSaver> openSaver;
    private readonly TimeProvider time;
    private readonly HttpMessageHandler? road;
    /// <summary>
    /// Set by Restart and carried out at the start of the next Frame, so the session is not
    /// replaced while it is still running the code that asked for it.
    /// </summary>
    private bool restart;

    public TestClient(ServerController server, string folder, TimeProvider? time = null, HttpMessageHandler? road = null, IDataSaver? saver = null)
    {
        this.server = server;
        this.folder = folder;
        this.time = time ?? TimeProvider.System;
        this.road = road;
        // A saver that was passed in is handed to every new session, so its values outlive a kill.
        // Otherwise a new one is opened on the same folder, as after a real start.
        openSaver = () => saver ?? new DeviceDataSaver(folder, server.Prefix);
        Begin();
    }

    public Session Session { get; private set; } = null!;
    public Scheduler Scheduler { get; private set; } = null!;
    public IDataSaver Saver { get; private set; } = null!;
    public Experimentation Experimentation { get; private set; } = null!;
    public bool BootFinished { get; private set; }
    public int Restarts { get; private set; }

    /// <summary>Errors of the line that the player has not confirmed yet.</summary>
    public Queue<NetError> Errors { get; } = new();

    public Queue<(string Message, Action Confirm)> Messages { get; } = new();

    /// <summary>Runs before a new session takes the place of the old one.</summary>
    public event Action? Ending;

    public void Boot()
    {
        Session.BootSequence.Boot();
        // Stops at the first error or message as well, so that a failed boot shows its texts in
        // the check below and does not wait until Patience runs out.
        RunUntil(() => BootFinished || Errors.Count > 0 || Messages.Count > 0);
        Assert.Empty(Errors.Select(error => error.Message).Concat(Messages.Select(message => message.Message)));
    }

    public void Frame()
    {
        if (restart) Begin();
        Scheduler.Update(1);
    }

    public void RunUntil(Func<bool> done)
    {
        // The condition is looked at before the first frame, so none runs if it already holds. The
        // stopwatch takes real time even when the client has a fake clock, and Sleep(0) gives the
        // transfers' threads a turn.
        for (var watch = Stopwatch.StartNew(); !done(); Thread.Sleep(0))
        {
            Assert.True(watch.Elapsed < Patience, "The line stands still");
            Frame();
        }
    }

    /// <summary>The program ends without warning and starts again on the same device.</summary>
    public void Kill()
    {
        // Clearing the flag makes Begin leave the old session undisposed and uncounted, as when a
        // program is cut off.
        restart = false;
        Begin();
    }

    /// <summary>
    /// Texts come back as their keys, so tests compare with "STR_NO_CONNECTION" and depend on no
    /// language.
    /// </summary>
    public string GetText(string key, params IReadOnlyList<string> tokens) => key;

    public void OpenMessage(string title, string message, Action onConfirm, string? answer = null) => Messages.Enqueue((message, onConfirm));

    public void Restart() => restart = true;

    public void OpenStorePage() => Messages.Enqueue(("store", () => { }));

    public void DeleteSavedData() => Saver.DeleteKey("SeenSomething");

    public void Dispose() => Session.Dispose();

    private void Begin()
    {
        // Comes first, while Session, Saver and the queues are still the old ones. The call from
        // the constructor reaches nobody, since no one can have subscribed yet.
        Ending?.Invoke();
        if (restart)
        {
            Session.Dispose();
            Restarts++;
        }
        restart = false;
        BootFinished = false;
        Errors.Clear();
        Messages.Clear();
        // Frame updates the newest scheduler alone, so what an old session left in its own no
        // longer runs.
        Scheduler = new Scheduler();
        Saver = openSaver();
        Experimentation = new Experimentation();
        Session = new Session(new SessionSetup
        {
            Server = server,
            Host = this,
            Scheduler = Scheduler,
            Saver = Saver,
            Experimentation = Experimentation,
            DataFolder = folder,
            BuiltInWorld = WorldFolder.In(ContentFolder.OfProgram.Root),
            Time = time,
            Road = road,
        });
        Session.OnNetError += Errors.Enqueue;
        // Until the boot has finished, a new world must not restart the client, because fetching
        // it is part of the boot itself.
        Session.OnNewWorldVersion += handling => handling.CancelRestart = !BootFinished;
        Session.OnUserDesync += Restart;
        Session.BootSequence.OnFinished += () => BootFinished = true;
    }
}
