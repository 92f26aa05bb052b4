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

    /// <summary>Storeys are told apart.</summary>
    private static readonly Color[] Walls = [Color.Parse("#D9604C", null), Color.Parse("#C9504A", null)];

    public Image wall = null!;
    public SceneObject here = null!;
    public Label detail = null!;
    public Label trophies = null!;
    public CButton BtnFight = null!;

    public event Action? Clicked;

    /// <summary>From the ground or from the roof, it is the same.</summary>
    public int Storey { set => wall.Color = Walls[value % Walls.Length]; }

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
            : texts.GetText("STR_FRIEND_LAST_HERE", "time", TimeUtils.FormatRoughly(TimeSpan.FromMilliseconds(TimeUtils.UnixTimeNowMilliseconds - seen)));
    }

    protected override void OnCreated() => Get<CButton>()!.Clicked += () => Clicked?.Invoke();
}

/// <summary>Somebody at the door.</summary>
public sealed class KnockRow : PersonRow
{
    public CButton BtnLetIn = null!;
    public CButton BtnSendAway = null!;
}
