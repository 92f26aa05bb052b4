using Ostrel.Engine.Templates;
using Ostrel.Frame.Ui.MainFrame;

namespace Ostrel.Game.Ui.Clans;

/// <summary>The clans section: the clans that the player can join, or the place of his own one.</summary>
public sealed class ClansContentController : MainFrameMiddleController
{
    private ClanContentBase? content;

    /// <summary>Seen without a clan.</summary>
    public Template JoinContent { get; set; } = null!;

    /// <summary>Seen with one.</summary>
    public Template ActiveContent { get; set; } = null!;

    public SceneObject PnlClanContent = null!;

    /// <summary>What is made beforehand asks the server for nothing until it is seen.</summary>
    public override void Load()
    {
        base.Load();
        if (Root.Instance.UiManager.MainFrame?.GetMiddleContent() == this) Refresh();
        else ShowContent();
    }

    public override void Refresh() => ShowContent().Refresh();

    public override void Close() => content?.Close();

    /// <summary>Leads to the well where the player's clan pulls up its chest.</summary>
    public void ShowChest() => (ShowContent() as ActiveClanController)?.ShowChest();

    public override void LanguageChanged(string locale) => content?.ShowTexts();

    /// <summary>The content that belongs to the player, new when he has joined or left.</summary>
    private ClanContentBase ShowContent()
    {
        var clan = Context.User.ClanKey ?? "";
        if (content.Alive() && content.ClanKey == clan) return content;
        if (content.Alive())
        {
            content.Close();
            content.Object.Destroy();
        }

        content = (clan.Length > 0 ? ActiveContent : JoinContent).Make(PnlClanContent).Get<ClanContentBase>()!;
        content.ClanKey = clan;
        return content;
    }
}

/// <summary>What the clans section shows.</summary>
public abstract class ClanContentBase : UiComponent
{
    /// <summary>Whose place it is; empty without a clan.</summary>
    public string ClanKey { get; set; } = "";

    /// <summary>It is seen, for the first time or again.</summary>
    public abstract void Refresh();

    /// <summary>The texts are those of another language.</summary>
    public virtual void ShowTexts()
    {
    }

    /// <summary>The player goes elsewhere.</summary>
    public virtual void Close()
    {
    }
}
