using Ostrel.Engine.Templates;

namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>One message of the chat, whether it is seen or not.</summary>
public sealed class ChatLine : LongListLine
{
    private const float GuessedHeight = 82;

    private readonly ChatController chat;

    public ChatLine(ChatController chat, Template template, ClanChatMessage message)
    {
        (this.chat, Template, Message, Height) = (chat, template, message, GuessedHeight);
        Update(message);
    }

    public override Template Template { get; }

    public ClanChatMessage Message { get; private set; }

    /// <summary>The cards that it asks for.</summary>
    public CardRequest? Request { get; private set; }

    /// <summary>Copies that the player has given, but the message does not know of yet.</summary>
    public int JustGiven { get; set; }

    /// <summary>The message as the server has it now.</summary>
    public void Update(ClanChatMessage message)
    {
        Message = message;
        if (message.Type != ClanChatMessage.CardRequest) return;
        var before = Request is null ? 0 : chat.GivenByPlayer(Request);
        Request = CardRequest.Of(message);
        JustGiven = Math.Max(0, JustGiven - (chat.GivenByPlayer(Request) - before));
    }

    public override void Show(SceneObject row) => row.Get<Message>()!.Show(this, chat);
}
