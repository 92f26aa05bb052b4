namespace Ostrel.Frame.Ui.Widgets;

/// <summary>A badge with a number on the corner of its object; it is gone at 0.</summary>
public class NotificationIconBase : BehaviourBase
{
    private Label? lblCount;
    private Engine.Scenes.SceneObject? badge;

    public virtual void Show(int count)
    {
        if (badge is null || lblCount is null) return;
        lblCount.Text = $"{count}";
        badge.ActiveSelf = count > 0;
    }

    protected override void OnCreated()
    {
        if (Root.Instance.UiManager.Resources.GetSceneObjectRes("NotificationIcon") is not { } template) return;
        badge = template.Make(Object);
        lblCount = badge.InChildren<Label>(includeInactive: true);
        badge.ActiveSelf = false;
    }
}
