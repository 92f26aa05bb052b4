using System.Text.Json;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>What the session keeps on the device between two starts of the game.</summary>
public sealed class UserSerializer(IDataSaver saver)
{
    private const string UserKey = "userKey";
    private const string SessionKey = "sessionKey";
    private const string WorldVersion = "worldVersion";
    private const string LastResponseId = "lastResponseId";
    private const string LastBatch = "lastBatch";
    private const string Profile = "user";
    private const string ProfileVersion = "userVersion";

    /// <summary>The version of the form in which the profile is kept.</summary>
    private const int Version = 3;

    private static readonly BaseLog Log = Logging.Get("net");
    private static readonly JsonSerializerOptions ProfileForm = new(Wire.Replies) { IgnoreReadOnlyProperties = true };

    public string ReadUserKey() => saver.GetString(UserKey) is { Length: > 0 } key ? key : RequestBatch.NewUserKey;

    public void SaveUserKey(string key) => saver.Save(UserKey, key);

    public string ReadSessionKey() => saver.GetString(SessionKey);

    public void SaveSessionKey(string key) => saver.Save(SessionKey, key);

    public string? ReadWorldVersion() => saver.FindString(WorldVersion);

    public void SaveWorldVersion(string version) => saver.Save(WorldVersion, version);

    /// <summary>The request id of the next batch.</summary>
    public int ReadLastResponseId() => saver.GetInt(LastResponseId);

    public void SaveLastResponseId(int id) => saver.Save(LastResponseId, id);

    /// <summary>Keeps the text of a batch until its reply is there, so that it can be sent again as it was.</summary>
    public void SaveLastRequest(string batch) => saver.Save(LastBatch, batch);

    /// <summary>The batch whose reply never came and the id it was sent under; null when there is none.</summary>
    public (string Text, int RequestId)? ReadLastRequest()
    {
        if (saver.FindString(LastBatch) is not { } text) return null;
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

    public void ClearLastRequest() => saver.DeleteKey(LastBatch);

    /// <summary>Keeps a copy of the profile.</summary>
    public void SaveToDeviceStore(UserProfile profile)
    {
        saver.Save(Profile, JsonSerializer.Serialize(profile, ProfileForm));
        saver.Save(ProfileVersion, Version);
    }

    /// <summary>The copy that was kept; null when there is none, it is damaged, or another version of the game wrote it.</summary>
    public UserProfile? LoadFromDeviceStore()
    {
        if (saver.FindString(Profile) is not { } text) return null;
        if (saver.GetInt(ProfileVersion) != Version)
        {
            saver.DeleteKey(Profile);
            saver.DeleteKey(ProfileVersion);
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
        foreach (var key in (string[])[LastResponseId, UserKey, LastBatch, Profile, ProfileVersion]) saver.DeleteKey(key);
    }
}
