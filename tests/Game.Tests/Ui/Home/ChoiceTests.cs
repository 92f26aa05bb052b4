/*
 * Tests the window in which the player chooses one of two heroes: they are drawn within the
 * window, answer a tap with a gesture, and are chosen only by their button. SilentLine takes the
 * place of the server, so the test reads the request from it and answers it itself. The callback
 * given to Open tells when the game goes on.
 */
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Ui.Home;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class ChoiceTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Both_heroes_show_what_they_can_and_only_the_button_chooses_one()
    {
        var goesOn = false;
        ui.Enter(line, ("Knight1", 1, 0));
        var window = ChooseAvatarController.Open(new(() => goesOn = true), toFrontLayer: true)!;
        var (places, canvas) = (window.View.Places, window.Get<Canvas>()!);
        ui.Driver.WaitUntil(() => places.Values.All(static place => place.Button.Object.IsActive));

        foreach (var place in places.Values)
        {
            // They stand in the wood, not behind it, and a message stands in front of them.
            Assert.All(place.Area.SpriteObj!.AllInChildren<Renderer>(), part => Assert.Equal(canvas.SortingLayer, part.SortingLayer));
            Assert.Equal(canvas.SortingOrder, place.Area.SpriteObj!.Get<Visual>()!.SortingOrder);

            var animator = place.Area.SpriteAnimator!;
            // Waits for rest first, so that the gesture seen afterwards comes from the tap.
            ui.Driver.WaitUntil(() => animator.State == Defs.Triggers.Idle);
            ui.Driver.Tap(place.Area.Object.Name);
            ui.Driver.Step();
            Assert.Contains(animator.State, (string[])[Defs.Triggers.Cast, Defs.Triggers.Summon]);
        }

        // Tapping the heroes themselves must have sent nothing.
        Assert.True(line.IsEmpty);
        ui.Driver.Tap("BtnChooseFemale");
        Assert.Equal(Globals.OstrelFemale, line.Answer<UpdateUserAvatarRequest>(new UpdateUserAvatarResponse()).BodyId);

        // The chosen one is still seen for a moment.
        ui.Driver.Wait(1.5f);
        Assert.False(goesOn);
        ui.Driver.Wait(1);
        Assert.True(goesOn);
    }
}
