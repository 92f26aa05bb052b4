/*
 * Checks the extension methods for texts, lists and scene objects with small fixed inputs,
 * including inputs that must throw. The three tests share nothing; the last one builds a tree of
 * named objects on a stage of its own and searches it by name, parent and path.
 */
namespace Ostrel.Game.Tests.Core;

public class ExtensionsTests
{
    [Fact]
    public void Texts_and_paths()
    {
        Assert.Equal("a/b/c", Extensions.Combine("a/", "/b", "c"));
        Assert.Equal("a/b", Extensions.Combine("a//", "//b"));
        // A single part keeps its slashes, since they are dropped only where two parts meet.
        Assert.Equal("/x/", Extensions.Combine("/x/"));
        Assert.Equal("b.png", "a/b.png".GetFilename());
        Assert.Equal("a/b", "a/b.png".RemoveExtension());
        // A text without a dot is refused, not returned as it is.
        Assert.Throws<ArgumentOutOfRangeException>(() => "plain".RemoveExtension());
        Assert.Equal("Unit_", "Unit_12".RemoveDigits());
        Assert.Equal(12, "slot[12]".GetIndexInBracket());
        Assert.Throws<FormatException>(() => "slot[]".GetIndexInBracket());
        // A null leaves an empty place between the separators and is not skipped.
        Assert.Equal("1,,3", new int?[] { 1, null, 3 }.JoinToString(","));
    }

    [Fact]
    public void Lists()
    {
        List<int> numbers = [3, 1, 3, 2, 1];
        Assert.Equal([3, 1, 2], numbers.RemoveDuplicates<List<int>, int>());
        // RemoveDuplicates hands back its result and leaves the source with its five numbers.
        Assert.Equal(5, numbers.Count);
        List<int?> blanked = [1, 2, 1, null, 2];
        // This one works in place and keeps the length: the second 1 and the second 2 become null,
        // so 1, 2, 1, null, 2 ends as 1, 2 and three nulls.
        blanked.RemoveDuplicity();
        Assert.Equal([1, 2, null, null, null], blanked);
        int[][] lists = [[1, 2, 3], [2, 3, 4], [4, 1]];
        // Each of these values is in two of the lists. The order matters too: 2 and 3 from the
        // first pair, then 1, then 4.
        Assert.Equal([2, 3, 1, 4], lists.SharedValues());
        numbers.Shuffle();
        // The order after a shuffle is random, so the sorted numbers show that none was lost or
        // doubled.
        Assert.Equal([1, 1, 2, 3, 3], numbers.Order());
        Assert.Throws<ArgumentOutOfRangeException>(() => new List<int>().Random());
    }

    [Fact]
    public void Searches_and_paths_of_objects()
    {
        var stage = TestStage.Create();
        var root = new SceneObject(stage, "R");
        // Two objects bear the name L, one below A and one below C, so that a search must choose
        // between them.
        var first = new SceneObject(stage, "L", new SceneObject(stage, "A", root));
        var child = new SceneObject(stage, "C", root);
        var leaf = new SceneObject(stage, "L", child);
        // An empty parent name sets no condition, so the first L is found; "C" in the next search
        // picks the other.
        Assert.Same(first, root.FindDeep("L", ""));
        Assert.Same(leaf, root.FindDeep("L", "C"));
        // The name that matches nothing is left out and adds no null.
        Assert.Equal([leaf], root.FindDeep(["none", "L"], "C"));
        var all = new List<SceneObject>();
        root.FindAllDeep("L", ref all);
        Assert.Equal([first, leaf], all);
        Assert.Same(leaf.Transform, root.Transform.FindChild("C/L"));
        Assert.Equal("/C/L", leaf.Transform.GetTransformPathExceptRoot());
        // The root is left out of the paths of its descendants, but its own path still names it.
        Assert.Equal("/R", root.Transform.GetTransformPathExceptRoot());
        Assert.Same(root.Transform, leaf.Transform.GetSuperParent());
        Assert.Null(leaf.Add<Plain>().FindParent("nobody"));
        Assert.Same(child, leaf.Get<Plain>()!.FindParent("C"));
    }

    private sealed class Plain : BehaviourBase;
}
