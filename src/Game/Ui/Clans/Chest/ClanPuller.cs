/*
 * Fills one row of chest helpers with face, name and victories, and paints both texts red when the
 * row is the player's own.
 */
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Clans.Chest;

/// <summary>One who helps with the chest.</summary>
public sealed class ClanPuller : UiComponent
{
    private static readonly Color Own = Color.Parse("#DB4B48", null);

    /// <summary>
    /// The name label's own colour, read in OnCreated before Show can tint it, so that a row reused
    /// for another member loses the red.
    /// </summary>
    private Color ink;

    public Image imgPortrait = null!;
    public Label lblName = null!;
    public Label lblVictories = null!;

    public void Show(UserInfo member, int victories, bool isOwn)
    {
        CustomOstrelIcon.ShowFace(imgPortrait, member.Customization, isOwn);
        lblName.Text = ClansUtils.GetName(member.Key, TextUtils.GetPlayerName(member));
        lblVictories.Text = $"{victories}";
        lblName.Color = lblVictories.Color = isOwn ? Own : ink;
    }

    protected override void OnCreated() => ink = lblName.Color;
}
