using System.Text.Json;
using Ostrel.Logic.Core;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>What the session keeps on the device between two starts of the game.</summary>
public sealed class UserSerializer(IDataSaver saver)
{
    /// <summary>The version of the form in which the profile is kept.</summary>
    private const int Version = 3;

    private static readonly BaseLog Log = Logging.Get("net");
    private static readonly JsonSerializerOptions ProfileForm = new(Wire.Replies) { IgnoreReadOnlyProperties = true };

    public string ReadUserKey() => saver.GetString("userKey") is { Length: > 0 } key ? key : RequestBatch.NewUserKey;

    public void SaveUserKey(string key) => saver.Save("userKey", key);

    public string ReadSessionKey() => saver.GetString("sessionKey");

    public void SaveSessionKey(string key) => saver.Save("sessionKey", key);

    public string? ReadWorldVersion() => ReadString("worldVersion");

    public void SaveWorldVersion(string version) => saver.Save("worldVersion", version);

    /// <summary>The request id of the next batch.</summary>
    public int ReadLastResponseId() => saver.GetInt("lastResponseId");

    public void SaveLastResponseId(int id) => saver.Save("lastResponseId", id);

    /// <summary>Keeps the text of a batch until its reply is there, so that it can be sent again as it was.</summary>
    public void SaveLastRequest(string batch) => saver.Save("lastBatch", batch);

    /// <summary>The batch whose reply never came and the id it was sent under; null when there is none.</summary>
    public (string Text, int RequestId)? ReadLastRequest()
    {
        if (ReadString("lastBatch") is not { } text) return null;
        try
        {
            return (text, RequestBatch.FromJson(text).RequestId);
        }
        catch (JsonException error)
        {
            Log.Error($"What was on its way to the server cannot be read and is left: {error.Message}");
            return null;
        }
    }

    public void ClearLastRequest() => saver.DeleteKey("lastBatch");

    /// <summary>Keeps a copy of the profile.</summary>
    public void SaveToDeviceStore(UserProfile profile)
    {
        saver.Save("user", JsonSerializer.Serialize(profile, ProfileForm));
        saver.Save("userVersion", Version);
    }

    /// <summary>The copy that was kept; null when there is none, it is damaged, or another version of the game wrote it.</summary>
    public UserProfile? LoadFromDeviceStore()
    {
        if (ReadString("user") is not { } text) return null;
        if (saver.GetInt("userVersion") != Version)
        {
            saver.DeleteKey("user");
            saver.DeleteKey("userVersion");
            return null;
        }
        try
        {
            return JsonSerializer.Deserialize<UserProfile>(text, ProfileForm);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Forgets the player: the next start begins as a new one.</summary>
    public void Clean()
    {
        foreach (var key in (string[])["lastResponseId", "userKey", "lastBatch", "user", "userVersion"]) saver.DeleteKey(key);
    }

    private string? ReadString(string key) => saver.HasKey(key) ? saver.GetString(key) : null;
}
