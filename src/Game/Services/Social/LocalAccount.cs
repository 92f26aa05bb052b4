using System.Security.Cryptography;

namespace Ostrel.Game.Services.Social;

/// <summary>Takes the place of a social network, which a desktop does not have: an account that is made up and kept on this machine.</summary>
public sealed class LocalAccount(PlatformType type, IDataSaver saver) : ISocialAccount
{
    private readonly string key = $"SocialAccount_{type}";

    public PlatformType Type => type;

    public bool IsLoggedIn
    {
        get => saver.GetBool(key + "_in");
        private set => saver.Save(key + "_in", value);
    }

    public string UserId => Remember("_id");

    public string AccessToken => Remember("_token");

    public void Login(Action<bool> finished)
    {
        IsLoggedIn = true;
        finished(true);
    }

    public void Logout() => IsLoggedIn = false;

    private string Remember(string what)
    {
        if (!saver.HasKey(key + what)) saver.Save(key + what, RandomNumberGenerator.GetHexString(32, lowercase: true));
        return saver.GetString(key + what);
    }
}
