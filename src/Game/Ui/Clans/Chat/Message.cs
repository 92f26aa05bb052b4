/*
 * Fills a chat row with its sender's name, badges, portrait and presence, and with the words of
 * plain and localized messages. ChatLine.Show calls Show on the row it is given; derived rows call
 * base.Show first and then write their own part. The nullable fields are those a row may lack, and
 * each is tested before use. TextMessage takes its words from Read, which turns a payload into
 * text.
 */
using System.Text.Json;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>A row of the owner. It comes back for other messages, so it writes everything anew each time.</summary>
public abstract class Message : UiComponent
{
    /// <summary>Whoever has spoken so lately is still there.</summary>
    private static readonly TimeSpan JustNow = TimeSpan.FromMinutes(5);

    public Label? nickTxt;
    public Image? imgPortrait;
    public Image? imgOnline;
    public SceneObject? imgLeaderIco;
    public SceneObject? imgVipIco;

    public virtual void Show(ChatLine shown, ChatController owner)
    {
        var message = shown.Message;
        var isOwn = owner.IsOwn(message);
        // Null when the sender is not among the members or no clan is loaded. The name carried by
        // the message is then used and, for anybody but the player, a default face.
        var sender = owner.Clan?.Members.Find(member => member.Key == message.SenderKey);
        nickTxt?.Text = ClansUtils.GetName(message.SenderKey, sender is { Name.Length: > 0 } ? sender.Name : message.Name ?? "");
        // The test for empty matters: without a sender and without a loaded clan both sides would
        // be null and so equal.
        imgLeaderIco?.ActiveSelf = !string.IsNullOrEmpty(message.SenderKey) && message.SenderKey == owner.Clan?.Leader;
        imgVipIco?.ActiveSelf = sender is { Vip: true } && Root.Instance.Experimentation.Passes(Experimentation.VipSubscription);
        if (imgPortrait is not null) CustomOstrelIcon.ShowFace(imgPortrait, isOwn ? Root.User.Customization : sender?.Customization ?? new CustomizationConfig(), isOwn);
        if (imgOnline is null) return;
        imgOnline.Object.ActiveSelf = !isOwn;
        // A message 4 minutes old is enough for the online colour; at 6 minutes only IsOnline
        // decides.
        imgOnline.Color = sender is { IsOnline: true } || Clock.UnixTime - message.Created < JustNow ? ClansUtils.OnlineColor : ClansUtils.OfflineColor;
    }

    /// <summary>What was said, or what the server or a made-up player says in everybody's own language.</summary>
    protected static string Read(JsonElement payload)
    {
        if (Member("text") is { Length: > 0 } written) return written;
        var parameters = new Dictionary<string, string>();
        if (payload.ValueKind == JsonValueKind.Object && payload.TryGetProperty("params", out var given) && given.ValueKind == JsonValueKind.Object)
        {
            foreach (var parameter in given.EnumerateObject())
            {
                parameters[parameter.Name] = TextUtils.Translate(parameter.Name == "reason" ? TextUtils.GetKickReason($"{parameter.Value}") : $"{parameter.Value}");
            }
        }

        var isOwnArrival = Member("textId") == "STR_CLAN_CHAT_JOINED" && parameters.GetValueOrDefault(LocalizedText.Player) == Root.Instance.Session.UserKey;
        return Root.Instance.Text.GetText(isOwnArrival ? "STR_CLAN_CHAT_YOU_JOINED" : Member("textId"), parameters);

        // TryGetProperty throws on anything but an object, so the kind is tested first. A missing
        // property becomes an empty text.
        string Member(string name) => payload.ValueKind == JsonValueKind.Object && payload.TryGetProperty(name, out var value) ? $"{value}" : "";
    }
}

/// <summary>What somebody has said, or news of the clan.</summary>
public sealed class TextMessage : Message
{
    public Label messageTxt = null!;

    public override void Show(ChatLine shown, ChatController owner)
    {
        base.Show(shown, owner);
        messageTxt.Text = Read(shown.Message.Payload);
    }
}
