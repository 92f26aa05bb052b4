namespace Ostrel.Game.Ui.Results;

/// <summary>One thing that a victory has brought.</summary>
public sealed class PostBattleRewardItem : UiComponent
{
    public Image image = null!;
    public Label label = null!;

    public void Show(Sprite? picture, string text)
    {
        image.Sprite = picture;
        label.Text = text;
    }
}
