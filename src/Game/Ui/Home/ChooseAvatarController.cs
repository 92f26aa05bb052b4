/*
 * Loads a figure for each place while the canvas is disabled, and reveals the window once the last
 * load has ended. A click then hides the buttons, sets the win trigger on the figures, sends the
 * matches to the chosen hand and requests the new avatar, without one waiting for the other. An
 * answered request leads to the callback in Param and closes the window; any other end brings the
 * buttons back. The view's Places tie each character id to its button, sprite and shine, and
 * loading, reveal and choice all go through them.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Panels;

namespace Ostrel.Game.Ui.Home;

/// <summary>A new player says who he is: the one or the other below the last two lanterns of the wood.</summary>
[WindowName(KXUiConfig.Window.ChooseAvatarWindow)]
public sealed class ChooseAvatarController : GameWindow<ChooseAvatarController, ChooseAvatarController.ChooseAvatarParam?, ChooseAvatarView>
{
    private const float FirstLight = 0.1f;
    private const float SecondLight = 0.6f;

    /// <summary>The chosen one is seen for so many seconds at least.</summary>
    private const float TimeToRejoice = 2;

    private const float TimeOfFlight = 0.6f;
    private const float FlareSize = 1.3f;

    private int ostrelLoadedCnt;

    /// <summary>With the staff that has just been lit.</summary>
    private Transform? hand;

    protected override void Show()
    {
        Get<Canvas>()!.Enabled = false;
        Context.SoundManager.PlayMusic("TalesMusic");
        foreach (var (id, place) in View.Places)
        {
            place.Set(shown: false);
            place.Button.Clicked += () => OnChooseClick(id, place);
            StartTask(CreateOstrel(id, place));
        }
    }

    /// <summary>Whoever rejoices waves his staff.</summary>
    protected override void OnUpdate()
    {
        // Follows the hand frame by frame, as the animation moves it. Before a choice there is
        // none, and once its object is gone the flare stays where it was.
        if (hand?.Object.Alive() == true) View.flare.Transform.Position = hand.Position;
    }

    private IEnumerator<Wait> CreateOstrel(string id, ChooseAvatarView.Place place)
    {
        yield return Wait.For(StartTask(Root.Instance.AsyncFactory.CreateCharacter(id, figure =>
        {
            if (figure is null) return;
            figure.Get<CustomVisualDataContainer>()?.SetCustomisations(Context.User.Customization.SpriteOptions, id);
            var canvas = Get<Canvas>()!;
            place.Area.InsertSprite(figure, destroyVisual: true, canvas.SortingOrder, sortingLayer: canvas.SortingLayer);
            place.Area.OnSpriteClick = AvatarFigure.OnHeroVisualClick;
        })));
        // Counted outside the callback, so a figure that came back null counts too; otherwise one
        // failed load would keep the canvas disabled. With two places, whichever ends second makes
        // it 2 and starts the reveal.
        if (++ostrelLoadedCnt == View.Places.Count) StartTask(ShowAvatars());
    }

    /// <summary>One light goes on after the other.</summary>
    private IEnumerator<Wait> ShowAvatars()
    {
        Get<Canvas>()!.Enabled = true;
        View.Animator?.SetTrigger(View.OpenAnim);
        // The first place appears 0.1 seconds after the trigger, the second 0.6 later, so at about
        // 0.7.
        var pause = FirstLight;
        foreach (var place in View.Places.Values)
        {
            yield return Wait.Seconds(pause);
            place.Set(shown: true);
            Context.SoundManager.PlaySfx("LanternLit");
            pause = SecondLight;
        }
    }

    private void OnChooseClick(string id, ChooseAvatarView.Place chosen)
    {
        // Goes before the request, so that no second click can send another while this one is
        // pending.
        ShowButtons(false);
        foreach (var place in View.Places.Values) place.Area.SpriteAnimator?.SetTrigger(Defs.Triggers.Win);

        // Without a figure, a visual or an attack point, the place itself serves as the target.
        // The matches fly to where it is now; only the flare follows it afterwards.
        hand = chosen.Area.SpriteObj?.Get<Visual>()?.Poi(Defs.Poi.Attack) ?? chosen.Area.Transform;
        View.matches.MoveTo(hand.Position, TimeOfFlight).Ease(Eases.InOutQuad).Then(() =>
        {
            View.matches.ActiveSelf = false;
            View.flare.ActiveSelf = true;
            chosen.Shine.SpringFrom(FlareSize, TimeOfFlight);
        });
        Context.SoundManager.StopMusic(useFade: true);
        Context.SoundManager.PlaySfx("Player_levelup");
        var clicked = Clock.Time;
        var user = Context.User;
        user.Actions.UpdateUserAvatar(user.Name, user.Customization.SpriteOptions, id).Covered(patient: true).Finally(end =>
        {
            // The wait counts from the click: an answer after 0.5 seconds leaves 1.5 to go, one
            // after 3 seconds leaves none.
            if (end == RequestEnd.Answered) After(MathF.Max(0, TimeToRejoice - (float)(Clock.Time - clicked)), OnAvatarUpdated);
            else ShowButtons(true);
        });
    }

    private void ShowButtons(bool shown)
    {
        // Leaves figures and shines as they are, unlike Place.Set, which switches all three.
        foreach (var place in View.Places.Values) place.Button.Object.ActiveSelf = shown;
    }

    private void OnAvatarUpdated()
    {
        Param?.OnOstrelChosen?.Invoke();
        Close();
    }

    /// <param name="OnOstrelChosen">What comes next.</param>
    public sealed record ChooseAvatarParam(Action? OnOstrelChosen);
}

public sealed class ChooseAvatarView : Window
{
    public CButton BtnChooseMale = null!;
    public CButton BtnChooseFemale = null!;
    public UiSprite SprMale = null!;
    public UiSprite SprFemale = null!;

    /// <summary>They fly to the chosen one.</summary>
    public SceneObject matches = null!;

    /// <summary>At the tip of the staff that has just been lit.</summary>
    public SceneObject flare = null!;

    /// <summary>The light below a lantern.</summary>
    public SceneObject MaleShineEffect = null!;

    public SceneObject FemaleShineEffect = null!;

    /// <summary>By body, in the order in which they are shown.</summary>
    public IReadOnlyDictionary<string, Place> Places => field ??= new Dictionary<string, Place>
    {
        [Globals.OstrelMale] = new(BtnChooseMale, SprMale, MaleShineEffect),
        [Globals.OstrelFemale] = new(BtnChooseFemale, SprFemale, FemaleShineEffect),
    };

    public sealed record Place(CButton Button, UiSprite Area, SceneObject Shine)
    {
        public void Set(bool shown) => Button.Object.ActiveSelf = Area.Object.ActiveSelf = Shine.ActiveSelf = shown;
    }
}
