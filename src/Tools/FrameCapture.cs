using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Tools;

/// <summary>Films the whole screen, also windows and the display of a battle: every frame becomes a picture, and the game waits for each.</summary>
public sealed class FrameCapture : Component
{
    private int savedCaptureFramerate;
    private string folder = "";
    private int superSize;

    public int FrameRate { get; set; } = 25;

    /// <summary>Where F10 begins and ends a film; empty: the key does nothing.</summary>
    public string KeyFolder { get; set; } = "";

    public bool Capturing { get; private set; }

    /// <param name="folder">Where the pictures go.</param>
    /// <param name="superSize">So many times as large as the screen.</param>
    public void Capture(string folder, int superSize = 1)
    {
        if (Capturing) return;
        Directory.CreateDirectory(folder);
        (this.folder, this.superSize, Capturing) = (folder, superSize, true);
        (savedCaptureFramerate, Clock.CaptureRate) = (Clock.CaptureRate, FrameRate);
    }

    public void Stop()
    {
        if (Capturing) (Clock.CaptureRate, Capturing) = (savedCaptureFramerate, false);
    }

    protected override void OnUpdate()
    {
        if (KeyFolder.Length > 0 && Stage.Controls.WasPressed(KeyboardKey.F10))
        {
            if (Capturing) Stop();
            else Capture(KeyFolder);
        }

        if (Capturing) Stage.Painter.SavePicture(Path.Combine(folder, $"{Clock.Frame:D4} shot.png"), superSize);
    }
}
