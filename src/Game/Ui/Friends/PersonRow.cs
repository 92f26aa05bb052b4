using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Friends;

/// <summary>Somebody in the house of friends.</summary>
public abstract class PersonRow : UiComponent
{
    public Image portrait = null!;
    public Label playerName = null!;

    public UserInfo Person { get; private set; } = null!;

    /// <param name="person">Who it is.</param>
    /// <param name="seen">When he was here last, in Unix milliseconds.</param>
    public virtual void Show(UserInfo person, long seen)
    {
        Person = person;
        playerName.Text = TextUtils.GetPlayerName(person);
        CustomOstrelIcon.ShowFace(portrait, person.Customization, isPlayer: false);
    }
}

/// <summary>A storey. Whoever is here has a light on, and can be fought.</summary>
public sealed class FriendRow : PersonRow
{
    private static readonly Color Awake = Color.Parse("#FFFFFF", null);
    private static readonly Color Asleep = Color.Parse("#7C8AC8", null);

    public SceneObject here = null!;
    public Label detail = null!;
    public Label trophies = null!;
    public CButton BtnFight = null!;

    public event Action? Clicked;

    public override void Show(UserInfo person, long seen)
    {
        base.Show(person, seen);
        var user = Root.User;
        here.ActiveSelf = BtnFight.Object.ActiveSelf = person.IsOnline;
        portrait.Color = person.IsOnline ? Awake : Asleep;
        trophies.Text = TextUtils.GetNumberWithSpacing(person.LastKnownTrophies.GetValueOrDefault(user.MainArena));
        var texts = Root.Instance.Text;
        detail.Text = person.IsOnline
            ? texts.GetText("STR_FRIEND_HERE")
            : texts.GetText("STR_FRIEND_LAST_HERE", "time", TimeUtils.FormatTime(MathF.Max(60, (TimeUtils.UnixTimeNowMilliseconds - seen) / 1000f)));
    }

    protected override void OnCreated() => Get<CButton>()!.Clicked += () => Clicked?.Invoke();
}

/// <summary>Somebody at the door.</summary>
public sealed class KnockRow : PersonRow
{
    public CButton BtnLetIn = null!;
    public CButton BtnSendAway = null!;
}
