namespace Ostrel.Game.Services.Core.Configuration;

/// <summary>
/// Changes the configuration without a new version of the game: keeps the server's last patch for the next start, and
/// what undoes it for the next patch. A patch only reaches the parts that are meant to be patched.
/// </summary>
/// <param name="config">The running configuration.</param>
/// <param name="configHash">Of the configuration that came with the game: a patch is made for one of them.</param>
/// <param name="folder">Where patches are kept.</param>
/// <param name="preferences">Remembers which patch it was.</param>
/// <param name="patchable">The parts that may be patched.</param>
public sealed class ConfigPatcher(Config config, string configHash, string folder, IDataSaver preferences, IReadOnlySet<string> patchable)
{
    private const string LastPatchId = "Core_LastPatchId";
    private const string PatchedConfigHash = "Core_PatchedConfigHash";

    private readonly string patchFile = Path.Combine(folder, "lastPatch.json");
    private readonly string counterPatchFile = Path.Combine(folder, "lastCounterPatch.json");

    private bool IsPatched => File.Exists(patchFile) && preferences.GetString(PatchedConfigHash) == configHash;

    /// <summary>Patches the configuration as it was at the end of the last run, unless the game has a new one since.</summary>
    public void ApplyLastPatch()
    {
        try
        {
            if (IsPatched) config.Update(Allowed(PropertyTree.FromJson(File.ReadAllText(patchFile))));
            else if (File.Exists(patchFile)) ForgetPatch();
        }
        catch (Exception error) when (error is InvalidJsonFormatException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"The last patch cannot be used: {error.Message}");
        }
    }

    /// <summary>Puts this patch in the place of the last one.</summary>
    public void ApplyPatch(string text)
    {
        var id = MD5.Md5Sum(text);
        if (IsPatched && preferences.GetString(LastPatchId) == id)
        {
            Log.Info("New patch is identical to currently applied one");
            return;
        }

        PropertyTree patch, changes;
        PropertyTree? undoing = null;
        try
        {
            patch = Allowed(PropertyTree.FromJson(text));
            if (IsPatched)
            {
                if (!File.Exists(counterPatchFile) || File.ReadAllText(counterPatchFile) is not { Length: > 0 } counterPatch)
                {
                    Log.Error("Can't load last patch's counter-patch. To prevent data corruption, merge won't happen!");
                    return;
                }

                undoing = PropertyTree.FromJson(counterPatch);
            }
        }
        catch (InvalidJsonFormatException error)
        {
            Log.Error($"Unable to apply patch. Invalid json format. Details in exception:\n{error.Message}");
            return;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Unable to apply patch: {error.Message}");
            return;
        }

        Keep(id, text, PropertyTree.ThreeWayMerge(patch, undoing ?? config.Tree, config.Tree));
        if (undoing is null)
        {
            changes = patch;
        }
        else
        {
            changes = undoing;
            changes.Update(patch);
        }

        config.Update(changes);
    }

    /// <summary>Without room on the disk the patch holds for this run only.</summary>
    private void Keep(string id, string text, PropertyTree counterPatch)
    {
        try
        {
            SafeFile.Write(counterPatchFile, counterPatch.ToJson());
            SafeFile.Write(patchFile, text);
            preferences.Save(PatchedConfigHash, configHash);
            preferences.Save(LastPatchId, id);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Could not save patch on the disk because of I/O Exception: {error.Message}");
        }
    }

    private void ForgetPatch()
    {
        preferences.Save(LastPatchId, "");
        preferences.Save(PatchedConfigHash, "");
        File.Delete(patchFile);
        File.Delete(counterPatchFile);
    }

    private PropertyTree Allowed(PropertyTree patch)
    {
        var allowed = new PropertyTree();
        foreach (var (key, node) in patch.Children)
        {
            if (patchable.Contains(key)) allowed[key] = node;
            else Log.Warning($"A patch may not change {key}; that part of it was left out.");
        }

        return allowed;
    }
}
