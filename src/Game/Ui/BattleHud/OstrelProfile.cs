using Ostrel.Engine.Animation;
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>An avatar's name, face and health. What a blow has taken stays visible for a moment.</summary>
public sealed class OstrelProfile : UiComponent
{
    private const float WaitBeforeTrail = 0.2f;

    /// <summary>Units of the bar's width in a second.</summary>
    private const float TrailSpeed = 200;

    /// <summary>With less of his health he is in danger.</summary>
    private const float Danger = 0.3f;

    private int maximum = 1;
    private int health = -1;
    private float trail = 1;
    private float wait;

    public SceneObject plate = null!;
    public Label playerName = null!;
    public RectTransform fillImgTr = null!;

    /// <summary>What has just been lost.</summary>
    public RectTransform fillYellowImgTr = null!;

    public Label healthText = null!;
    public SceneObject healthBar = null!;
    public SceneObject danger = null!;
    public SceneObject VipBagde = null!;
    public Image icon = null!;

    /// <summary>Stands on the bar where the opponent gets a crown.</summary>
    public Template SegmentMark { get; set; } = null!;

    /// <summary>The bar runs out towards the right.</summary>
    public bool Mirrored { get; set; }

    private float Share => Math.Clamp((float)health / maximum, 0, 1);

    public void Init(string name, CustomizationConfig look, bool isPlayer, bool isVip, int maxHealth)
    {
        playerName.Text = name;
        maximum = Math.Max(1, maxHealth);
        VipBagde.ActiveSelf = isVip;
        SetHealth(maxHealth);
        CustomOstrelIcon.ShowFace(icon, look, isPlayer);
    }

    public void SetHealth(int now)
    {
        if (now == health) return;
        if (trail <= Share) wait = WaitBeforeTrail;
        if (now < health && Get<Animator>() is { State: "Still" } animator) animator.SetTrigger("Hurt");
        health = now;
        healthText.Text = $"{now}";
        SetWidth(fillImgTr, Share);
        danger.ActiveSelf = healthBar.ActiveSelf && Share is > 0 and < Danger;
    }

    /// <param name="shares">Of the health.</param>
    public void MarkSegments(IEnumerable<float> shares)
    {
        foreach (var share in shares)
        {
            if (share is > 0 and < 1) SegmentMark.Make(healthBar).Rect.LocalPosition = new Vector3(healthBar.Rect.Size.X * (Mirrored ? 0.5f - share : share - 0.5f), 0, 0);
        }
    }

    /// <summary>In battles for points nobody's health counts; the name has its plate for itself.</summary>
    public void HideBar()
    {
        healthBar.ActiveSelf = false;
        playerName.Rect.LocalPosition = playerName.Rect.LocalPosition with { Y = plate.Rect.LocalPosition.Y };
    }

    protected override void OnUpdate()
    {
        if (trail <= Share) trail = Share;
        else if ((wait -= Clock.Delta) <= 0) trail = MathF.Max(Share, trail - TrailSpeed * Clock.Delta / healthBar.Rect.Size.X);
        SetWidth(fillYellowImgTr, trail);
    }

    private void SetWidth(RectTransform bar, float share)
    {
        if (Mirrored) bar.AnchorMin = new Vector2(1 - share, 0);
        else bar.AnchorMax = new Vector2(share, 1);
    }
}
