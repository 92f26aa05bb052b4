using Ostrel.Logic.Definitions;

namespace Ostrel.Frame.Resources;

/// <summary>Knows where the pictures and panels of the user interface lie. An image is hidden until its picture has come.</summary>
public sealed class UiAsyncLoader(AsyncResourceFactory baseLoader)
{
    /// <summary>Cards that look the same at every star level.</summary>
    private static readonly HashSet<string> BaseSpells = ["Lightning1", "FirePillar1", "Battlerage1", "Freeze1", "Healing1", "Slow1", "Hurricane1"];

    private const int MostStars = 5;

    /// <summary>The caller shows the image himself.</summary>
    public void GetEpisodeIntro(string episode, string imgName, Action<Sprite?> onFinished, Image? img)
    {
        baseLoader.EnableImageRenderer(img, false);
        baseLoader.LoadSprite($"{Paths.EpisodeIntroDir}{episode}Intro/{imgName}", onFinished);
    }

    public void GetItemIcon(string itemId, Action<Sprite?> onFinished, Image? img = null, SpriteRenderer? ren = null) =>
        Load(Paths.ItemSpriteDir + itemId, onFinished, img, ren);

    public void GetProfileIcon(string unitId, Action<Sprite?> onFinished, Image? img = null) => Load(Paths.ProfileSpriteDir + unitId, onFinished, img);

    public void GetLandingPortalImage(string portalName, Action<Sprite?> onFinished, Image? img = null) =>
        Load($"Sprites/Landing/ep_{portalName}", onFinished, img);

    public void GetShopItemIcon(string spritePath, Action<Sprite?> onFinished, Image? img = null) => Load(spritePath, onFinished, img);

    public void GetCustomisationIcon(string itemId, Action<Sprite?> onFinished, Image? img = null) => Load(Paths.CustomisationIconSpriteDir + itemId, onFinished, img);

    public void GetUnitSkillIcon(string skillId, Action<Sprite?> onFinished, Image? img = null) =>
        Load($"{Paths.UnitSkillsSpriteDir}img_{skillId}", onFinished, img);

    /// <summary>Fills a place with the layout that an offer names, or with the plain one if this version of the game does not have it.</summary>
    public T GetShopOffer<T>(string? offerId, SceneObject place) where T : class => LayOut<T>(Paths.ShopOffers, offerId, "Plain", place);

    /// <summary>The same for news and gifts, each with a plain one of their own.</summary>
    public T GetEventInfo<T>(string? eventId, string plain, SceneObject place) where T : class => LayOut<T>(Paths.EventInfo, eventId, plain, place);

    public Sprite? GetPlaceholderIcon() => baseLoader.Res.Load<Sprite>(Paths.ItemSpriteDir + "Placeholder/item_placeholder");

    /// <summary>Puts the portrait of an avatar into a rectangle: its own drawing for the two bodies, a picture for any other look.</summary>
    public void CreateOstrelPortrait(SceneObject parent, bool isPlayer, string? bodyId, Action<SceneObject?>? onFinished = null)
    {
        if (string.IsNullOrEmpty(bodyId)) bodyId = Globals.OstrelMale;
        const string folder = "Prefabs/Ui/Components/Menu/";
        if (bodyId is Globals.OstrelMale or Globals.OstrelFemale)
        {
            Make(folder + (bodyId == Globals.OstrelMale ? "OstrelPortrait" : "OstrelFemalePortrait"), portrait =>
            {
                Place(portrait);
                portrait?.Get<IOstrelIcon>()?.Init(bodyId, isPlayer);
                onFinished?.Invoke(portrait);
            });
            return;
        }

        Make(folder + "OstrelIcon", icon =>
        {
            Place(icon);
            if (icon?.Get<Image>() is { } img) GetProfileIcon(bodyId, picture => Show(img, picture), img);
            onFinished?.Invoke(icon);
        });

        void Place(SceneObject? portrait)
        {
            if (portrait is null) return;
            portrait.Name = bodyId;
            portrait.SetParent(parent, keepWorldPlace: false);
            portrait.Transform.LocalScale = Vector3.One;
            portrait.Transform.LocalPosition = Vector3.Zero;
            (portrait.Rect.OffsetMin, portrait.Rect.OffsetMax) = (Vector2.Zero, Vector2.Zero);
        }

        void Show(Image img, Sprite? picture)
        {
            if (!img.Alive()) return;
            img.Sprite = picture;
            if (picture is not null) return;
            img.Object.Destroy();
            CreateOstrelPortrait(parent, isPlayer, "", onFinished);
        }
    }

    /// <summary>
    /// The portrait of a card at its star level; when it has none there, that of the next level which has one, round from
    /// the highest to the first, else the face of its figure. The image stays hidden when there is no picture at all.
    /// </summary>
    public IEnumerator<Wait> GetCardPortrait(string id, int stars, Action<Sprite?> onFinished, Image? img, bool squared)
    {
        baseLoader.EnableImageRenderer(img, false);
        yield return Wait.NextFrame;
        stars = BaseSpells.Contains(id) ? 1 : Math.Clamp(stars, 1, MostStars);
        var suffix = squared ? "_square" : "";
        var sprite = Enumerable.Range(stars - 1, MostStars)
            .Select(level => Find($"{id}_{level % MostStars + 1}{suffix}"))
            .FirstOrDefault(static found => found is not null) ?? baseLoader.Stage.Painter.Animations.LoadPortrait($"Rigs/{id}") ?? Find($"Placeholder1{suffix}");
        onFinished(sprite);
        if (sprite is null) Logging.Get("default").Warning($"{id} has no portrait, nor is there one for cards without");
        else baseLoader.EnableImageRenderer(img, true);

        Sprite? Find(string name) => baseLoader.Res.Load<Sprite>($"{Paths.CardPortraitSpriteDir}img_{name}");
    }

    private T LayOut<T>(string folder, string? name, string plain, SceneObject place) where T : class
    {
        var own = !string.IsNullOrEmpty(name) && name.All(char.IsLetterOrDigit) ? baseLoader.Res.LoadTemplate(folder + name) : null;
        place.Transform.ClearNow();
        return (own?.Get<T>() is null ? baseLoader.Res.LoadTemplate(folder + plain)! : own).Make(place).InChildren<T>(includeInactive: true)!;
    }

    private void Load(string path, Action<Sprite?> onFinished, Image? img, SpriteRenderer? ren = null)
    {
        Show(false);
        baseLoader.LoadSprite(path, sprite =>
        {
            onFinished(sprite);
            Show(true);
        });

        void Show(bool shown)
        {
            baseLoader.EnableImageRenderer(img, shown);
            if (ren.Alive()) ren.Enabled = shown;
        }
    }

    private void Make(string path, Action<SceneObject?> onFinished) => baseLoader.StartTask(baseLoader.Res.LoadTemplate(
        path,
        template => onFinished(template is null ? null : baseLoader.Res.Instantiate(template, useObjectPool: true)),
        localAsync: false));
}

/// <summary>A portrait that shows the looks an avatar wears.</summary>
public interface IOstrelIcon
{
    void Init(string bodyId, bool isPlayer);
}
