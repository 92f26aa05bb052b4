/*
 * Lists the people at the door and the friends of the player, and keeps the list fresh while it is
 * open. Each request ends in OnAnswer, which either asks for a login or rebuilds the rows; a
 * successful login and most actions on a row lead back there through Refresh. The lines are kept
 * by the person's key between answers, and their Show writes the current person into a row. Clicks
 * are wired once, when a row is made.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Arena.Live;
using Ostrel.Game.Ui.Notices;
using Ostrel.Game.Ui.Players;
using static Ostrel.Game.Ui.Friends.SocialLoginFlow;

namespace Ostrel.Game.Ui.Friends;

/// <summary>
/// The house of friends. Who would like to move in stands on top, then come those who are here at this moment: they can be
/// fought. Whoever has no account is asked for one first.
/// </summary>
public sealed class FacebookFriendsWindow : GameWindow<FacebookFriendsWindow>
{
    /// <summary>In seconds; friends come and go.</summary>
    private const int Freshness = 10;

    /// <summary>
    /// Reused from one answer to the next; people who are gone from the list keep their entry here.
    /// </summary>
    private readonly Dictionary<string, Line> lines = [];
    /// <summary>
    /// Seconds counted while logged in. A refresh for another reason does not set it back.
    /// </summary>
    private int age;

    /// <summary>He is logged in.</summary>
    private bool isKnown;

    public LongList FriendsScrollView = null!;
    public SceneObject LblNoFriends = null!;
    public CButton BtnInvite = null!;
    public CButton BtnInviteFirst = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += Close;
        BtnInvite.Clicked += static () => InviteWindow.Open();
        BtnInviteFirst.Clicked += static () => InviteWindow.Open();
        LblNoFriends.ActiveSelf = false;
        FriendsScrollView.RowMade += OnRowMade;
        // Only this first request covers the screen; the repeated ones in Refresh run without
        // taking the player's touches.
        Context.User.Actions.FindFacebookFriends(OnAnswer).Covered();
        this.EverySecond(() =>
        {
            // The count stands still while he is not logged in, because the right side is then not
            // evaluated. Otherwise it asks again at 10, 20, 30 and so on.
            if (isKnown && ++age % Freshness == 0) Refresh();
        });
    }

    private void Refresh() => Context.User.Actions.FindFacebookFriends(OnAnswer);

    private void OnAnswer(FindFacebookFriendsResponse reply)
    {
        if (!this.Alive()) return;
        isKnown = reply.ResponseCode == FindFacebookFriendsResponse.RESPONSE_CODE_OK;
        if (!isKnown)
        {
            // Checked first so that a further answer without a login does not open a second login
            // window over the first.
            if (!Context.WindowManager.IsOpen(KXUiConfig.Window.FacebookLoginWindow)) FacebookLoginWindow.Open(new(OnLoginComplete: OnLogin, IsForFriends: true));
            return;
        }

        var friends = reply.Friends!;
        Root.Instance.Object.Get<Doorbell>()?.Knocking = reply.Knocking.Count;
        LblNoFriends.ActiveSelf = friends.Count + reply.Knocking.Count == 0;
        BtnInvite.Object.ActiveSelf = !LblNoFriends.ActiveSelf;
        // Guests come first, all with storey 0. Friends follow, those online before the others and
        // the latest seen first within each group; the index is taken after sorting, so the top
        // friend has storey 0 and the next one 1.
        FriendsScrollView.Show(
        [
            .. reply.Knocking.Select(guest => LineOf(guest, "Friends/Knock", 0)),
            .. friends.OrderByDescending(static friend => friend.IsOnline).ThenByDescending(Seen).Index().Select(friend => LineOf(friend.Item, "Home/Friend", friend.Index)),
        ]);
        FriendsScrollView.Refresh();

        // Somebody without an entry counts as 0 and so sorts behind those seen later.
        long Seen(UserInfo friend) => reply.Seen.GetValueOrDefault(friend.Key);

        // Whoever was there before keeps his row.
        Line LineOf(UserInfo person, string row, int storey)
        {
            var template = Context.ResourceManager.LoadTemplate("Prefabs/Ui/Components/" + row)!;
            // A line's template is fixed when it is made, so a guest who has become a friend needs
            // a new line for the other kind of row.
            if (!lines.TryGetValue(person.Key, out var line) || line.Template != template) lines[person.Key] = line = new Line(template);
            (line.Person, line.Seen, line.Storey) = (person, Seen(person), storey);
            return line;
        }
    }

    private void OnRowMade(SceneObject made)
    {
        // The handlers read Person at the moment of the click, so they act on whoever the row
        // shows then, not on the one it was made for.
        if (made.Get<FriendRow>() is { } friend)
        {
            friend.Clicked += () => LeaderboardUtils.ShowUserDetail(friend.Person.Key, () => AskToPart(friend.Person));
            friend.BtnFight.Clicked += () => PlayTogether.Start((friend.Person.Key, friend.Person.Name));
        }
        else if (made.Get<KnockRow>() is { } guest)
        {
            guest.BtnLetIn.Clicked += () => Context.User.Actions.AcceptInvite(guest.Person.Key, _ =>
            {
                Context.SoundManager.PlaySfx("Boots");
                Refresh();
            }).Covered();
            guest.BtnSendAway.Clicked += () => FriendsLine.Ask("away", new { key = guest.Person.Key }, _ => Refresh());
        }
    }

    private void AskToPart(UserInfo friend) => UiMessageBox.OpenYesNoMessage(
        Text("STR_FRIEND_PART_QUESTION", "name", TextUtils.GetPlayerName(friend)),
        () => FriendsLine.Ask("away", new { key = friend.Key }, _ =>
        {
            // The question comes from the details window, which would go on showing someone who is
            // no longer a friend.
            Context.WindowManager.CloseWindow(nameof(UserDetailsWindow));
            Refresh();
        }));

    private void OnLogin(LoginResult result)
    {
        // Success asks the server again, and that answer marks him as logged in. A failure
        // explains that a login is needed and then closes this window; other results change
        // nothing.
        if (result == LoginResult.OK) Refresh();
        else if (result == LoginResult.FAILED) UiMessageBox.OpenMessage("", Text("STR_FACEBOOK_LOGIN_REQUIRED"), Close);
    }

    private sealed class Line : LongListLine
    {
        private const float RowHeight = 108;

        /// <summary>
        /// The fixed height is given as already measured, the same for guests and friends.
        /// </summary>
        public Line(Template template) => (Template, Height, IsMeasured) = (template, RowHeight, true);

        public override Template Template { get; }

        public UserInfo Person { get; set; } = null!;

        public long Seen { get; set; }

        public int Storey { get; set; }

        public override void Show(SceneObject row)
        {
            row.Get<PersonRow>()!.Show(Person, Seen);
            // Only friend rows have a storey; for a guest's row this finds nothing.
            if (row.Get<FriendRow>() is { } friend) friend.Storey = Storey;
        }
    }
}
