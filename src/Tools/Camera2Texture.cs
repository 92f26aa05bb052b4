using Ostrel.Engine.Graphics.Pictures;
using Ostrel.Game.Battle.Figures;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Tools;

/// <summary>Films what a camera sees: every frame becomes a picture, and the game waits for each.</summary>
public sealed class Camera2Texture : Component
{
    private readonly List<RenderTexture> renderTextures = [];
    private int savedCaptureFramerate;
    private string folder = "";

    public int FrameRate { get; set; } = 25;

    /// <summary>Where F9 begins and ends a film of the battlefield or the map; empty: the key does nothing.</summary>
    public string KeyFolder { get; set; } = "";

    public Camera? Camera { get; private set; }

    public bool Capturing { get; private set; }

    /// <param name="folder">Where the pictures go.</param>
    /// <param name="camera">What it sees is filmed, until it goes.</param>
    /// <param name="saveInterval">Seconds after which finished pictures leave the memory.</param>
    /// <param name="onSave">Hears of each picture: its number and how many there are.</param>
    public void Capture(string folder, Camera camera, float saveInterval = 1, Action<int, int>? onSave = null)
    {
        if (Capturing) return;
        Directory.CreateDirectory(folder);
        (this.folder, Camera, Capturing) = (folder, camera, true);
        (savedCaptureFramerate, Clock.CaptureRate) = (Clock.CaptureRate, FrameRate);
        StartTask(Save(saveInterval, onSave));
    }

    public void Stop()
    {
        if (!Capturing) return;
        (Clock.CaptureRate, Capturing) = (savedCaptureFramerate, false);
        SaveTextureData(null);
    }

    protected override void OnLateUpdate()
    {
        if (KeyFolder.Length > 0 && Stage.Controls.WasPressed(KeyboardKey.F9))
        {
            if (Capturing) Stop();
            else if (Stage.FindWithTag("MainCamera")?.Get<Camera>() is { } camera) Capture(KeyFolder, camera);
        }

        if (!Capturing) return;
        if (Camera.Alive()) renderTextures.Add(Utils.MakeRenderTexture(Camera));
        else Stop();
    }

    protected override void OnQuit() => Stop();

    private IEnumerator<Wait> Save(float interval, Action<int, int>? onSave)
    {
        while (Capturing)
        {
            yield return Wait.Seconds(interval);
            SaveTextureData(onSave);
        }
    }

    private void SaveTextureData(Action<int, int>? onSave)
    {
        var count = renderTextures.Count;
        Utils.NewTextures(renderTextures, (picture, i) =>
        {
            onSave?.Invoke(i, count);
            File.WriteAllBytes(Path.Combine(folder, $"{Clock.Frame}_{i} shot.png"), AnimatedPng.Encode(picture));
        });
    }
}
