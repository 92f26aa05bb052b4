namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>Asks every second whether something has happened in the clan, and only then what was said.</summary>
public sealed class ClanChat : BehaviourBase
{
    private const float Pause = 1;

    private string clan = "";
    private SceneTask? polling;
    private long version;

    public event Action<IReadOnlyList<ClanChatMessage>>? OnMessagesUpdate;

    /// <summary>Something was said, or somebody has won for the chest.</summary>
    public event Action? OnChange;

    /// <summary>Listens from now on.</summary>
    public void ConnectToClan(string key)
    {
        clan = key;
        RefreshChat();
        polling ??= StartTask(Polling());
    }

    public void StopPolling()
    {
        polling?.Stop();
        polling = null;
    }

    /// <summary>What is still on its way comes too late.</summary>
    public void DisconnectFromClan()
    {
        clan = "";
        StopPolling();
    }

    /// <summary>Asks for everything that was said.</summary>
    public void RefreshChat()
    {
        var asked = clan;
        Root.User.Actions.GetClanChat(reply =>
        {
            if (!this.Alive() || asked != clan) return;
            if (reply.Success)
            {
                version = reply.LastUpdateTimestamp;
                OnMessagesUpdate?.Invoke(reply.Messages);
            }
            else
            {
                ClansUtils.OnPlayerKickOutError();
            }
        }).Finally(end =>
        {
            // What was missed is asked for again.
            if (end != RequestEnd.Answered) version = 0;
        });
    }

    private IEnumerator<Wait> Polling()
    {
        while (true)
        {
            yield return Wait.Seconds(Pause);
            var answer = Root.Instance.Session.Connection.ReadChatVersion(clan);
            yield return Wait.Until(() => answer.IsCompleted);
            if (answer.Result is not { } now || now == version) continue;
            version = now;
            RefreshChat();
            OnChange?.Invoke();
        }
    }
}
