using System.Text.Json;
using Ostrel.Logic.Core;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Net;

/// <summary>What the session keeps on the device between two starts of the game.</summary>
public sealed class UserSerializer(IDataSaver saver)
{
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
        catch (JsonException)
        {
            return null;
        }
    }

    public void ClearLastRequest() => saver.DeleteKey("lastBatch");

    /// <summary>Forgets the player: the next start begins as a new one.</summary>
    public void Clean()
    {
        foreach (var key in (string[])["lastResponseId", "userKey", "lastBatch", "user", "userVersion"]) saver.DeleteKey(key);
    }

    private string? ReadString(string key) => saver.HasKey(key) ? saver.GetString(key) : null;
}
