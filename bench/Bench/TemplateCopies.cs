/*
 * Measures with BenchmarkDotNet what it costs to make one card and destroy it again, from a
 * template and through direct constructor and Add calls. Setup loads the template once, so loading
 * stays out of the figures. Both ways share one stage and build a root with 39 parts, and the one
 * by hand is the baseline for the ratio.
 */
using System.Text;
using BenchmarkDotNet.Attributes;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Bench;

/// <summary>A card of 40 objects, made from its template and by hand: both must stay below 100 µs and near each other.</summary>
[MemoryDiagnoser]
public class TemplateCopies
{
    private const int Copies = 100;

    private readonly Stage stage = new(new Silence());
    private Template template = null!;

    [GlobalSetup]
    public void Read()
    {
        var parts = string.Concat(Enumerable.Range(0, 39).Select(number =>
            $"""<Rect name="part{number}" left="3" width="{number}" top="3" height="4"><LayoutItem minWidth="4" preferredWidth="50"/><TouchArea/></Rect>"""));
        var file = $"<Rect width=\"100\" height=\"100\"><Button/><TouchArea/>{parts}</Rect>";
        // The opener ignores the name it is asked for and hands out a new stream over the text
        // above, so no file is needed.
        template = new TemplateLibrary(stage, _ => new MemoryStream(Encoding.UTF8.GetBytes(file))).Load("card")!;
    }

    [Benchmark(OperationsPerInvoke = Copies)]
    public void FromTemplate()
    {
        for (var i = 0; i < Copies; i++) template.Make().DestroyNow();
        // One step follows 100 cards, so a hundredth of its time falls on each.
        stage.Step();
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Copies)]
    public void ByHand()
    {
        for (var i = 0; i < Copies; i++) MakeByHand().DestroyNow();
        stage.Step();
    }

    private SceneObject MakeByHand()
    {
        var card = new SceneObject(stage, "card", isRect: true, assembling: true);
        card.Add<Button>();
        card.Add<TouchArea>();
        for (var i = 0; i < 39; i++)
        {
            // Repeats the template's numbers: 3 from the left and 3 down from the top become (3,
            // -3) at the upper left anchor (0, 1).
            var part = new SceneObject(stage, "part", card, isRect: true, assembling: true);
            (part.Rect.AnchorMin, part.Rect.AnchorMax) = (new(0, 1), new(0, 1));
            part.Rect.SizeDelta = new(i, 4);
            part.Rect.AnchoredPosition = new(3, -3);
            var item = part.Add<LayoutItem>();
            (item.MinWidth, item.PreferredWidth) = (4, 50);
            part.Add<TouchArea>();
        }

        card.Awaken();
        return card;
    }
}
