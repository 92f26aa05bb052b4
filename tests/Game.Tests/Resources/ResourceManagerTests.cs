/*
 * Checks how ResourceManager loads templates and how its object pool and template cache treat
 * them. The constructor writes one prefab, Card.xml, to a temporary folder and loads it as the
 * template that the tests share. Objects come from Instantiate and go back through
 * DestroySceneObject, which returns them to their pool or destroys them. TestCard, at the end, is
 * the component in that prefab and counts its resets.
 */
using Ostrel.Engine.Templates;
using Ostrel.Frame.Resources;

namespace Ostrel.Game.Tests.Resources;

public sealed class ResourceManagerTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Stage stage = TestStage.Create();
    private readonly ResourceManager resources;
    private readonly Template card;

    public ResourceManagerTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "Prefabs"));
        File.WriteAllText(Path.Combine(folder, "Prefabs", "Card.xml"), "<Object><TestCard/></Object>");
        var content = new ContentFolder(folder);
        resources = new ResourceManager(new TemplateLibrary(stage, content.Open, typeof(TestCard).Assembly), content, folder);
        new SceneObject(stage, "ResourceManager").Add(resources);
        resources.ObjectPool.PoolTransform = new SceneObject(stage, "ObjectPool").Transform;
        card = resources.LoadTemplate("Prefabs/Card")!;
    }

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Returned_objects_wait_in_their_pool_and_are_used_again()
    {
        var pool = resources.ObjectPool;
        // One object is made in advance and two are the limit. A second pool for the same template
        // is refused.
        Assert.True(pool.CreatePool(card, 1, 2));
        Assert.False(pool.CreatePool(card, 1, 2));

        var first = resources.Instantiate("Prefabs/Card");
        var second = resources.Instantiate("Prefabs/Card");
        var third = resources.Instantiate("Prefabs/Card");
        first.Name = "gems";
        Assert.True(first.IsActive && first.Parent is null);
        (first.Transform.LocalRotation, first.Transform.LocalScale) = (30, new Vector3(0.5f));
        // The pool was used up by the first two, so the third is an ordinary object and is
        // destroyed when given back.
        Assert.False(third.Get<TestCard>()!.UsingPoolSystem);

        // The first is given back twice on purpose: it must be reset only once, and not wait in
        // the pool twice.
        foreach (var thing in new[] { second, first, first, third }) resources.DestroySceneObject(thing);
        Assert.Equal(1, first.Get<TestCard>()!.Resets);
        Assert.Equal("ObjectPool", first.Parent!.Name);
        Assert.False(first.IsActive);
        Assert.True(third.IsDestroyed);

        // No waiting object is called "coins", so the one returned last is used. Its rotation of
        // 30 and scale of 0.5 must be gone by then.
        Assert.Same(first, resources.Instantiate(card, useObjectPool: true, "coins"));
        Assert.Equal((0, Vector3.One), (first.Transform.LocalRotation, first.Transform.LocalScale));
        Assert.Equal(new ObjectPool.Stats.MicroPoolRec("Card", 1, 2, 2), Assert.Single(pool.Data.PoolRecs));
    }

    [Fact]
    public void A_pool_hands_out_the_object_of_the_wanted_name_first()
    {
        // A limit of -1 means none, as the next test shows by taking five objects from a pool of
        // two.
        resources.ObjectPool.CreatePool(card, 3, -1);
        var named = stage.Find("ObjectPool")!.Children[2];
        named.Name = "gems";

        Assert.Same(named, resources.Instantiate(card, useObjectPool: true, "gems"));
        // The object called "gems" is in use now, so the same wish gets another one.
        Assert.NotSame(named, resources.Instantiate(card, useObjectPool: true, "gems"));
    }

    [Fact]
    public void Shrinking_keeps_the_first_number_and_whatever_is_in_use()
    {
        resources.ObjectPool.CreatePool(card, 2, -1);
        var pool = resources.ObjectPool.GetMicroPool(card)!;
        // ToList matters: without it each pass over the sequence would take five more objects from
        // the pool.
        var used = Enumerable.Range(0, 5).Select(_ => pool.GetObject()!).ToList();
        foreach (var free in used.Take(2)) resources.DestroySceneObject(free);
        // Destroyed behind the pool's back. The pool must notice, which leaves 4 of the 5, with 2
        // of them free.
        used[4].Destroy();

        Assert.Equal((4, 2), (pool.TotalCount, pool.FreeCount));
        pool.Shrink();
        // Both free objects go, which brings the total from 4 to the first number, 2. The two left
        // are in use.
        Assert.Equal((2, 0), (pool.TotalCount, pool.FreeCount));

        // The list names the pools to spare, regardless of case, so this one survives.
        resources.ObjectPool.ReleaseAll(["card"]);
        Assert.Equal(2, pool.TotalCount);
        Assert.True(resources.ObjectPool.Release("CARD"));
        Assert.Null(resources.ObjectPool.GetMicroPool(card));
        // Releasing the pool also destroys the objects that were still in use.
        Assert.All(used, static thing => Assert.True(thing.IsDestroyed));
    }

    [Fact]
    public void Templates_are_found_with_the_long_path_too_and_kept_under_any_name()
    {
        Assert.Same(card, resources.LoadTemplate("assets/resources/Prefabs/Card"));
        Assert.Null(resources.LoadTemplate("Prefabs/Missing"));
        // A missing template is null when loaded but an exception when an object of it is wanted.
        Assert.Throws<FileNotFoundException>(() => resources.Instantiate("Prefabs/Missing"));

        var cache = resources.TemplateCache;
        Assert.Same(card, cache.Cache("Prefabs/Card"));
        cache.Cache("Window", card);
        Assert.Same(card, resources.LoadTemplate("Window"));
        // Get heeds the case of a name and Clear does not, so the entry that was not found here is
        // removed by the next line.
        Assert.Null(cache.Get("window"));
        Assert.True(cache.Clear("window"));
        Assert.False(cache.Clear("window"));
        // The list holds beginnings of names to keep, again regardless of case. Only the call
        // without a list empties the cache.
        cache.Clear(["PREFABS/"]);
        Assert.Equal(["Prefabs/Card"], cache.GetKeys());
        cache.Clear();
        Assert.Empty(cache.GetKeys());
    }

    [Fact]
    public void Loading_in_the_background_answers_once_also_for_what_is_missing()
    {
        var answers = new List<string>();
        var runner = new SceneObject(stage, "Runner").Add<TestCard>();
        runner.StartTask(resources.LoadAsync<Template>("Assets/Resources/Prefabs/Card.xml", found => answers.Add(found?.Name ?? "none")));
        runner.StartTask(resources.LoadTemplate("Prefabs/Missing", found => answers.Add(found?.Name ?? "none"), localAsync: true));
        // The last callback receives the error text, which contains the file name; the check below
        // filters it out by that.
        runner.StartTask(resources.LoadFromPackagedDataPath("missing.txt", null, answers.Add));
        while (answers.Count < 3) stage.Step();

        Assert.Equal(["Card", "none"], answers.Where(static answer => !answer.Contains("missing.txt")));
        // The exception comes from the call itself, before anything steps through the result.
        Assert.Throws<ArgumentNullException>("path", () => resources.LoadAsync<Template>(null!, static _ => { }));
    }
}

/// <summary>
/// The template library looks in this assembly for the class named by the element in Card.xml, so
/// the two names must stay the same.
/// </summary>
public sealed class TestCard : PoolableSceneObject
{
    public int Resets { get; private set; }

    public override void Reset() => Resets++;
}
